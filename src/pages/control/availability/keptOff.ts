// What keeps an overlay that is on and ready from the viewers.
import { findOverlay, sampleOverlays } from '#common/domain/overlays/lookup.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type LivePicture, type NotOnAirReason, notOnAirReason } from '#common/domain/scene/visibility.ts';
import { areAlternatives, takeTurns } from '../../core/frame/coverTable.ts';
import { isBehindOther } from './boardOnAir.ts';
import type { BlockReason } from './reasons.ts';

interface Facts {
  readonly config: SceneConfig;
  readonly picture: LivePicture;
  /** The overlays that viewers see. */
  readonly seen: ReadonlySet<string>;
  /** Which overlay lies over each that viewers would see without it. */
  readonly covered: Readonly<Record<string, string>>;
  /** Must know the takeovers, too. */
  readonly blockOf: (key: string) => BlockReason | null;
}

/**
 * A setting or another overlay; null when nothing does, and for what is off. What has nothing to show (`isReady`) stands
 * in no other's shadow.
 */
export function keptOff(
  key: string,
  { config, picture, seen, covered, blockOf }: Facts,
  isReady = true,
): NotOnAirReason | null {
  const reason = notOnAirReason(config, key, picture);
  if (reason && reason.reason !== 'takeover') return reason.reason === 'off' ? null : reason;
  const told = blockOf(key) ? undefined : covered[key];
  if (reason && !told) {
    const by = shownTakeover(seen);
    if (by) return { ...reason, by };
    // One that is on may have nothing to show either: then viewers see the others.
    if (seen.size === 0 && !blockOf(reason.by)) return reason;
  }
  const by = told ?? (isReady ? rivalOf(key, seen) : null);
  if (by === null) return null;
  if (!takeTurns(key, by)) return { reason: 'takeover', by };
  return { reason: key === 'driver-card' ? 'nextDriver' : 'turns', by };
}

/** Of two that are on, podium and results, only one is seen. */
function shownTakeover(seen: ReadonlySet<string>): string | undefined {
  return [...seen].find((key) => findOverlay(key)?.takeover);
}

/**
 * Which of the overlays that viewers see keeps this one from being drawn. None for those that come by themselves: they may
 * just have nothing to show.
 */
function rivalOf(key: string, seen: ReadonlySet<string>): string | null {
  if ((key === 'podium' || key === 'results') && isBehindOther(key, seen))
    return key === 'podium' ? 'results' : 'podium';
  if (seen.has(key) || sampleOverlays.has(key)) return null;
  return [...seen].find((other) => areAlternatives(other, key) || takeTurns(other, key)) ?? null;
}
