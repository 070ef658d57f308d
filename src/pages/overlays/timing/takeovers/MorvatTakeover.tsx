/*
 * Draws an event's promotion over the tower while `usePromoPlay` returns a play. The outer
 * component waits for the session topic, and the inner one runs the hook and draws its play. One
 * `timeline` feeds both the hook and the style sheet, so their durations agree.
 */
import './morvatTakeover.css';
import type { CSSProperties } from 'react';
import { useTopicKnown } from '../../../core/live/topicHooks.ts';
import { pageAssetUrl } from '../../../core/server/serverAddress.ts';
import { coversBoard } from './coversBoard.ts';
import { playClasses, usePromoPlay } from './usePromoPlay.ts';

/** At the plateau everything stands still, as in the style sheet. */
const timeline = { durationMs: 6400, plateauMs: 3600 };

/** The league's event covers the tower for a moment: by hand, held, or every so often. */
export function MorvatTakeover() {
  return useTopicKnown('session') && <Promotion />;
}

/**
 * Apart from its parent because a hook cannot be called conditionally: this way it first runs when
 * the session is known.
 */
function Promotion() {
  const play = usePromoPlay(timeline);
  if (!play) return null;
  // The key gives each play a new element, which starts its CSS animations over. The ref is passed
  // only during an active play, so React detaches it when the play stops being active, even if the
  // element stays.
  return (
    <div
      key={play.playId}
      className={playClasses('morvat-takeover', play)}
      style={{ '--play': `${timeline.durationMs}ms` } as CSSProperties}
      ref={play.active ? coversBoard.rows : undefined}
      aria-hidden="true"
    >
      <div className="nz-flag-plane">
        <img
          className="nz-event-mark"
          src={pageAssetUrl('brand/morvat-event.svg')}
          alt=""
          draggable={false}
        />
        <i className="nz-flag-wave" />
        <i className="nz-flag-seam" />
        <div className="nz-southern-cross">
          <i className="nz-star nz-star--1" />
          <i className="nz-star nz-star--2" />
          <i className="nz-star nz-star--3" />
          <i className="nz-star nz-star--4" />
        </div>
        <div className="nz-event-badge">
          <span>Official Qualifier</span>
          <b>New Zealand</b>
        </div>
        <div className="nz-label">
          <span>Morvat Games</span>
          <b>New Zealand</b>
          <i />
          <span>NZ Qualifier</span>
        </div>
        <i className="nz-light-pass" />
      </div>
      <i className="nz-frame" />
    </div>
  );
}
