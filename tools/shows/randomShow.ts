// A broadcast as somebody might run it: a look, its settings and graphics, drawn by lot.
import { overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type Field, type Fields, read } from '#common/domain/scene/section.ts';
import { sceneSections } from '#common/domain/scene/sections.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { coverTable } from '../../src/pages/core/frame/coverTable.ts';
import { lookOf, paletteNames } from '../combinations/looks.ts';
import { type DriverList, driverLists, driversOf } from './driverList.ts';
import { enteredContent } from './enteredContent.ts';
import { type Lot, picker } from './lot.ts';
import { partnersAndCameras } from './partnersAndCameras.ts';

export interface Show {
  /** What it is, for people. */
  readonly name: string;
  readonly names: DriverList;
  readonly graphics: readonly OverlayKey[];
  readonly theme: ThemeState;
  readonly scene: ScenePatch;
}

export const languages = ['en', 'de', 'es', 'pt-BR'] as const;
export type Language = (typeof languages)[number];
/** The theme's own, narrow and wide ones, a typewriter's, and one with fine lines. */
const fonts = [
  'michroma',
  'bebas-neue',
  'space-mono',
  'orbitron',
  'teko',
  'bodoni-moda',
  'audiowide',
  'poppins',
];
/** Of ten settings. */
const CHANGED = 0.25;
/** Of the words that a list holds at first, and of the others that it can hold. */
const KEPT = 0.9;
const ADDED = 0.2;
/** Larger numbers count something. */
const MOST_STEPS = 100_000;
const MOST_GRAPHICS = 7;
/** Of all shows: in the others nothing takes the tower's place. */
const WITHOUT_TOWER = 0.2;

/** Wipes are over before anybody looks. */
const isWanted = (key: OverlayKey) => !/stings|bumper|green-light/.test(key);

const hidesTower = (key: OverlayKey) => {
  const covered: 'all' | readonly string[] = coverTable[key as keyof typeof coverTable] ?? [];
  return covered === 'all' || covered.includes('leaderboard');
};

export function randomShow(
  lot: Lot,
  themes: readonly ThemeId[] = themeList.map(({ id }) => id),
  graphics?: readonly OverlayKey[],
): Show {
  const pick = picker(lot);
  const themeId = pick(themes);
  const [palette, font, language] = [pick(paletteNames), lot() < 0.6 ? '' : pick(fonts), pick(languages)];
  const names = pick(driverLists);
  const all = overlaysOfTheme(themeId).map(({ key }) => key);
  const hasTower = lot() > WITHOUT_TOWER;
  const others = all.filter(
    (key) =>
      (graphics?.includes(key) ?? isWanted(key)) && key !== 'leaderboard' && !(hasTower && hidesTower(key)),
  );
  const on = new Set<OverlayKey>(['leaderboard']);
  const count = 2 + Math.floor(lot() * MOST_GRAPHICS);
  // A theme can lack all that were asked for.
  for (let left = others.length > 0 ? count : 0; left > 0; left--) on.add(pick(others));
  const settings = settingsOf(on, lot);
  return {
    name: [themeId, palette, font, language, names, [...on].join(' ')].filter(Boolean).join(' · '),
    names,
    graphics: [...on],
    theme: lookOf(themeId, palette, font),
    scene: {
      ...settings,
      language,
      features: Object.fromEntries(all.map((key) => [key, on.has(key) || key === 'bumper'])),
      overlayCues: Object.fromEntries(
        ['battle', 'battle-card', 'results', 'podium'].map((key) => [
          key,
          on.has(key as OverlayKey) ? { mode: 'hold', nonce: lot() } : null,
        ]),
      ),
      onAirOverrides: driversOf(names, lot),
      ...enteredContent(settings, lot),
      ...partnersAndCameras(settings, lot),
    },
  };
}

/** All of them, so that nothing stays of the show before. */
export function settingsOf(on: ReadonlySet<OverlayKey>, lot: Lot): ScenePatch {
  const wanted = new Set([...on].map((key) => key.replace(/-(\w)/g, (_, letter) => letter.toUpperCase())));
  if (wanted.has('status')) wanted.add('statusStrip');
  if (wanted.has('leaderboard')) wanted.add('ovalPylon');
  return Object.fromEntries(
    Object.entries(sceneSections).flatMap(([key, section]) => {
      if (!('fields' in section) || ['media', 'autoDirector', 'autoRaceControl'].includes(key)) return [];
      // What follows from others isn't drawn.
      return [[key, wanted.has(key) ? read<unknown>(section, changed(section, lot)) : section.fallback]];
    }),
  );
}

/** What fields are made of, see "section.ts". */
interface Parts {
  readonly fields?: Fields;
  readonly words?: readonly unknown[];
  readonly of?: AnyField;
  readonly min?: number;
  readonly max?: number;
}
type AnyField = Field<unknown> & Parts;

/** Words, switches, sizes and columns, as somebody may have set them. */
function changed(field: AnyField, lot: Lot): unknown {
  const { fields, words, of, min = 0, max = Number.POSITIVE_INFINITY, fallback } = field;
  if (fields) {
    const entries = Object.entries(fields).map(([key, one]) => [key, changed(one, lot)] as const);
    return Object.fromEntries(entries.filter(([, value]) => value !== undefined));
  }
  if (lot() > CHANGED) return fallback;
  if (words) return picker(lot)(words);
  if (Array.isArray(fallback))
    return of?.words?.filter((word) => lot() < (fallback.includes(word) ? KEPT : ADDED)) ?? fallback;
  if (fallback === undefined && of) return changed(of, lot);
  // People change sizes by a little: a tower of all rows is higher than the picture.
  if (typeof fallback === 'number' && max < MOST_STEPS)
    return Math.min(max, Math.max(min, fallback * (0.7 + 0.6 * lot())));
  return typeof fallback === 'boolean' ? !fallback : fallback;
}
