/*
 * Draws the operator's safety car or green flag call, in the 'zeb' theme only. `useZebCue`
 * supplies the shape, its key and whether it is leaving; the component turns these into words and
 * data attributes. The same cue decides whether the overlay is reported as covering something and
 * whether it is marked as empty.
 */
import './zebSafetyCar.css';
import './flagTexts.ts';
import { type CSSProperties, use } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useZebCue, type ZebCueShape } from './useZebCue.ts';

/**
 * Marked as instant and not leaving, so a forced show stands still as a full banner.
 */
const sample: ZebCueShape = { shape: 'banner', leaving: false, key: 0, instant: true };

/** The safety car and the green flag that the operator of this league calls by hand. */
export function ZebSafetyCar() {
  const t = useTranslate();
  const forced = useForcedShow();
  const isZeb = useOverlayThemeId('zeb-safety-car') === 'zeb';
  const called = useZebCue(isZeb);
  const cue = forced ? sample : called;
  useCoverReport('zeb-safety-car', use(FrameRootContext), isZeb && cue !== null);
  // Stands below the hooks, because React needs them called in the same order on each render.
  if (!isZeb) return null;

  const isGreen = cue?.shape === 'green';
  const word = t(isGreen ? 'overlay.banner.greenFlag' : 'overlay.flags.safetyCar');
  const isBug = cue?.shape === 'bug';
  // The outer element stays without a cue, so that the live region is already there when words
  // arrive. The inner one is keyed by the cue: a new key gives a new element.
  return (
    <div className="zeb-sc" aria-live="polite" {...{ [EMPTY_ATTRIBUTE]: cue ? undefined : '' }}>
      {cue && (
        <div
          key={cue.key}
          className="air-solid zeb-sc-shape"
          style={{ '--len': word.length } as CSSProperties}
          data-form={isBug ? 'bug' : 'banner'}
          data-call={isGreen ? 'green' : 'safety-car'}
          data-leaving={cue.leaving ? '' : undefined}
          data-instant={cue.instant || motionReduced() ? '' : undefined}
        >
          <i className="zeb-sc-chip" />
          <b className="air-say">{word}</b>
          {!isBug && <i className="zeb-sc-chip" />}
          {!isBug && <i className="zeb-sc-sheen" />}
        </div>
      )}
    </div>
  );
}
