/*
 * Runs a flag's colour and word over the tower for as long as `usePylonFlagSequence` returns a
 * wipe. The outer component waits for a flag. `FlagWipe` then collects the scene's settings, the
 * operator's calls and the wish for less motion, hands them to the sequence, and draws the phase
 * and kind that come back.
 */
import { coversBoard } from './coversBoard.ts';
import './towerFlagTakeover.css';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';
import type { WipeState } from '../pylon/wipes/flagSequence.ts';
import { usePylonFlagSequence } from '../pylon/wipes/usePylonFlagSequence.ts';

interface Props {
  /** Follows the safety car and the green flag that the operator of this league calls by hand. */
  zeb?: boolean;
}

/** The colour of a new flag runs over the tower, with its words. */
export function TowerFlagTakeover({ zeb = false }: Props) {
  const flag = useTopic('liveData', (live) => live.flag);
  // Once the flag is known, so that one of before is no news.
  return flag && <FlagWipe flag={flag} zeb={zeb} />;
}

/**
 * The same takeover with the operator's calls switched on, as a component that needs no props.
 */
export function ZebFlagTakeover() {
  return <TowerFlagTakeover zeb />;
}

function FlagWipe({ flag, zeb }: { flag: SimFlag; zeb: boolean }) {
  const t = useTranslate();
  const nonRace = useIsNonRace();
  const { enabled, speed, holdSec, variant } = useSceneValue(
    ({ ovalPylon }) => ({
      enabled: ovalPylon.cautionTakeover,
      speed: ovalPylon.flagAnimationSec,
      holdSec: ovalPylon.flagHoldSec,
      variant: ovalPylon.takeoverStyle,
    }),
    equal,
  );
  const calls = useManualFlagCues(zeb);
  // Calls by hand count only with `zeb` and while `mirror` is set; otherwise the sequence gets
  // null for them.
  const isManual = zeb && calls.mirror;
  // `suppressSimGreen` follows `zeb` alone, so it holds even while `mirror` is off. Holding the
  // flag's edges also needs a call that is deployed.
  const wipe = usePylonFlagSequence({
    flag,
    enabled,
    reduced: motionReduced(),
    speed,
    holdSec,
    variant,
    nonRace,
    manual: isManual ? { yellow: calls.deployNonce, green: calls.greenNonce } : null,
    holdFlagEdges: isManual && calls.deployed,
    suppressSimGreen: zeb,
  });
  if (!wipe) return null;
  // A speed of 0 or none counts as 1, and 0.05 is raised to 0.1, so the style sheet never gets
  // zero or less.
  return (
    <div
      className={`lbf-takeover ${wipe.phase}`}
      style={{ '--flagAnim': String(Math.max(0.1, speed || 1)) } as CSSProperties}
      ref={coversBoard.rows}
      data-kind={wipe.red ? 'red' : wipe.kind}
      aria-hidden="true"
    >
      <i className="lbf-body" />
      <i className="lbf-wipe" />
      <b className="air-say lbf-strip">{t(wordKey(wipe))}</b>
    </div>
  );
}

/**
 * Red goes first because a red wipe still carries a `kind`, whose word would be wrong. `manual`
 * changes the word for yellow only, and a kind that is neither yellow nor green reads as the
 * finish.
 */
function wordKey({ kind, manual, red }: WipeState): string {
  if (red) return 'overlay.flags.red';
  if (kind === 'yellow') return manual ? 'overlay.flags.safetyCar' : 'overlay.flags.caution';
  return kind === 'green' ? 'overlay.banner.greenFlag' : 'overlay.flags.sub.finish';
}
