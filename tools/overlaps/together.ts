// Which overlays viewers can see at the same time, but for those that the program itself takes off for each other.
import {
  fillsPicture,
  findOverlay,
  overlaysOfTheme,
  qualifyingGraphics,
} from '#common/domain/overlays/lookup.ts';
import { PROGRAM_ORDER } from '#common/domain/overlays/programOrder.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { areAlternatives, type CoverKey, coverTable } from '../../src/pages/core/frame/coverTable.ts';

/** A light of its own beside the picture. */
const apart: ReadonlySet<string> = new Set(['flag-board']);

/** There is none of it before a race. */
const ofRaces: ReadonlySet<string> = new Set([
  ...['battle', 'battle-card', 'caution-counter', 'free-pass', 'draft-packs', 'stage-counter', 'race-recap'],
  ...['laps-led', 'stayed-out', 'pit-popup', 'restart-grid', 'movers', 'position-chart'],
]);

/** From below. What fills the picture lets nothing through. */
export function overlaysOn(themeId: ThemeId): readonly OverlayKey[] {
  return overlaysOfTheme(themeId)
    .filter((entry) => !fillsPicture(entry) && !apart.has(entry.key))
    .map(({ key }) => key)
    .toSorted((a, b) => PROGRAM_ORDER.indexOf(a) - PROGRAM_ORDER.indexOf(b));
}

/** Straps that cover what lies below when they come by themselves, not while somebody holds them up to place them. */
const strapOf: Readonly<Record<string, CoverKey>> = { 'fastest-lap': 'ferro-fastest-lt' };

function isBelowStrap(below: OverlayKey, above: OverlayKey, themeId: string): boolean {
  const strap = themeId === 'ferro-signal' ? strapOf[above] : undefined;
  const covered: readonly string[] | 'all' = strap ? coverTable[strap] : [];
  return covered === 'all' || covered.includes(below);
}

export function canMeet(one: OverlayKey, other: OverlayKey, themeId: string): boolean {
  if (isBelowStrap(one, other, themeId)) return false;
  const keys = [one, other];
  const isInReplay =
    keys.includes('replay-badge') && keys.some((key) => findOverlay(key)?.inReplay === 'hides');
  const isOfTwoSessions =
    keys.some((key) => qualifyingGraphics.has(key)) && keys.some((key) => ofRaces.has(key));
  return !isInReplay && !isOfTwoSessions;
}

const rows: Readonly<Record<string, readonly string[] | 'all'>> = coverTable;

/** Whether one of them is to give way when they meet. */
export function haveRule(one: OverlayKey, other: OverlayKey): boolean {
  const covers = (above: string, below: string) => rows[above] === 'all' || rows[above]?.includes(below);
  return areAlternatives(one, other) || covers(one, other) || covers(other, one) || false;
}
