/*
 * Draws the product's promotion over the tower, with translated words and, if there is one, a
 * download address. The outer component waits for the session topic before the inner one starts
 * `usePromoPlay`. The play that this returns decides whether anything is drawn, and with which
 * classes.
 */
import './qorPromo.css';
import type { CSSProperties } from 'react';
import { downloadAddress } from '#common/domain/deployment.ts';
import { useTopicKnown } from '../../../core/live/topicHooks.ts';
import { pageAssetUrl } from '../../../core/server/serverAddress.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { coversBoard } from './coversBoard.ts';
import texts from './texts.en.json' with { type: 'json' };
import { playClasses, usePromoPlay } from './usePromoPlay.ts';

// Runs on import, so the texts are registered before `t` first asks for them.
addTexts(texts);

/** At the plateau everything stands still, as in the style sheet. */
const timeline = { durationMs: 6400, plateauMs: 3600 };

/** The product's own moment over the tower: by hand, held, or every so often. */
export function QorPromoTakeover() {
  return useTopicKnown('session') && <Promotion />;
}

/**
 * Mounted only once the session is known, so the play hook does not run before that.
 */
function Promotion() {
  const t = useTranslate();
  const play = usePromoPlay(timeline, 0, 'qorPromo');
  if (!play) return null;
  // A new `playId` makes a new element and so restarts the animations. `--play` becomes 6400ms
  // from the same `timeline` that the hook gets; a separate number here could drift from it. The
  // board counts as covered only while the play is active.
  return (
    <div
      key={play.playId}
      className={playClasses('qor-promo', play)}
      style={{ '--play': `${timeline.durationMs}ms` } as CSSProperties}
      ref={play.active ? coversBoard.rows : undefined}
      aria-hidden="true"
    >
      <div className="qp-body">
        <div className="qp-plane">
          <img src={pageAssetUrl('brand/qor-dark.svg')} alt="" draggable={false} />
        </div>
        <div className="qp-lockup">
          <span className="qp-eyebrow">{t('overlay.qorPromo.eyebrow')}</span>
          <b>
            {t('overlay.qorPromo.headlineTop')}
            <br />
            {t('overlay.qorPromo.headlineBottom')}
          </b>
          <i className="qp-rule" />
          <span className="qp-blurb">{t('overlay.qorPromo.blurb')}</span>
        </div>
        {downloadAddress && (
          <div className="qp-cta">
            <span>{t('overlay.qorPromo.cta')}</span>
            <b>{downloadAddress}</b>
          </div>
        )}
        <i className="qp-light" />
        <i className="qp-frame" />
      </div>
    </div>
  );
}
