import './zebTakeover.css';
import type { CSSProperties } from 'react';
import { useTopicKnown } from '../../../core/live/topicHooks.ts';
import { pageAssetUrl } from '../../../core/server/serverAddress.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';
import { coversBoard } from './coversBoard.ts';
import { playClasses, usePromoPlay } from './usePromoPlay.ts';
import { useQuietAfter } from './useQuietAfter.ts';

/** At the plateau everything stands still, as in the style sheet. */
const timeline = { durationMs: 6000, plateauMs: 3000 };

/** The league's mark closes over the tower for a moment: by hand, held, or every so often. */
export function ZebTakeover() {
  return useTopicKnown('session') && <Promotion />;
}

function Promotion() {
  // The safety car and the green flag that the operator calls by hand.
  const { mirror, deployNonce, greenNonce } = useManualFlagCues();
  const play = usePromoPlay(
    timeline,
    useQuietAfter(deployNonce + greenNonce, () => mirror),
  );
  if (!play) return null;
  return (
    <div
      key={play.playId}
      className={playClasses('zeb-takeover', play)}
      style={{ '--play': `${timeline.durationMs}ms` } as CSSProperties}
      ref={play.active ? coversBoard.rows : undefined}
      aria-hidden="true"
    >
      <i className="zeb-tk-plane zeb-tk-plane--blue" />
      <i className="zeb-tk-plane zeb-tk-plane--red" />
      <i className="zeb-tk-seam" />
      <i className="zeb-tk-plate" />
      <img className="zeb-tk-lockup" src={pageAssetUrl('brand/zeb-lockup.svg')} alt="" draggable={false} />
      <i className="zeb-tk-sheen" />
      <i className="zeb-tk-frame" />
    </div>
  );
}
