// What keeps an overlay that is on and ready from the viewers.
import { findOverlay, sampleOverlays } from '#common/domain/overlays/lookup.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type LivePicture, type NotOnAirReason, notOnAirReason } from '#common/domain/scene/visibility.ts';
import { areAlternatives, coverTable } from '../../core/frame/coverTable.ts';

interface Facts {
  readonly config: SceneConfig;
  readonly picture: LivePicture;
  /** The overlays that viewers see. */
  readonly seen: ReadonlySet<string>;
}

/** A setting or another overlay; null when nothing does, and for what is off. */
export function keptOff(key: string, { config, picture, seen }: Facts): NotOnAirReason | null {
  const reason = notOnAirReason(config, key, picture);
  if (reason?.reason === 'takeover') return { ...reason, by: shownTakeover(seen) ?? reason.by };
  if (reason) return reason.reason === 'off' ? null : reason;
  const by = coveredBy(key, seen);
  return by === null ? null : { reason: 'takeover', by };
}

/** Of two that are on, podium and results, only one is seen. */
function shownTakeover(seen: ReadonlySet<string>): string | undefined {
  return [...seen].find((key) => findOverlay(key)?.takeover);
}

const rows: Readonly<Record<string, readonly string[] | 'all'>> = coverTable;

/**
 * Which of the overlays that viewers see has taken the place of this one. None for those that come by themselves: they
 * may just have nothing to show.
 */
function coveredBy(key: string, seen: ReadonlySet<string>): string | null {
  if (seen.has(key) || sampleOverlays.has(key)) return null;
  const covers = (other: string) => rows[other] !== 'all' && rows[other]?.includes(key);
  const others = [...seen];
  return (
    others.find((other) => covers(other) || areAlternatives(other, key)) ??
    // Whatever lies below these gives way.
    others.find((other) => rows[other] === 'all') ??
    null
  );
}
