// A broadcast as somebody might run it: a look, its settings and graphics, drawn by lot.
import { overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type Field, type Fields, read } from '#common/domain/scene/section.ts';
import { sceneSections } from '#common/domain/scene/sections.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { coverTable } from '../../src/pages/core/frame/coverTable.ts';
import { hardNames, hardTeams } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import { MAX_DRIVERS, mockDriver, SECOND_DRIVER_ID_STEP } from '../../src/service/sim/mock/drivers.ts';
import { fonts, lookOf, paletteNames } from '../combinations/looks.ts';

export interface Show {
  /** What it is, for people. */
  readonly name: string;
  readonly theme: ThemeState;
  readonly scene: ScenePatch;
}

/** From 0 to 1, the same ones for the same seed. */
export type Lot = () => number;

export function lotOf(seed: number): Lot {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

const languages = ['en', 'de', 'es', 'pt-BR'] as const;
/** As leagues enter them: a name in both columns, and a word without an end. */
const endless = [
  'Maximilian-Alexander von und zu Hohenlohe-Waldenburg-Schillingsfürst III',
  'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbau',
] as const;
/** Of ten settings. */
const CHANGED = 0.25;
const MOST_GRAPHICS = 7;
/** Of all shows: in the others nothing takes the tower's place. */
const WITHOUT_TOWER = 0.2;
/** Of the leagues that enter their drivers. */
const THREE_DIGITS = 0.5;

/** Neither wipes, which are over before anybody looks, nor what needs cameras, pictures or an account. */
const isWanted = (key: OverlayKey) =>
  !/stings|bumper|cam|booth|series-|yazrek|sponsors|green-light/.test(key);

const hidesTower = (key: OverlayKey) => {
  const covered: 'all' | readonly string[] = coverTable[key as keyof typeof coverTable] ?? [];
  return covered === 'all' || covered.includes('leaderboard');
};

export function randomShow(
  lot: Lot,
  themes: readonly ThemeId[] = themeList.map(({ id }) => id),
  graphics?: readonly OverlayKey[],
): Show {
  const pick = <T>(all: readonly T[]): T => all[Math.floor(lot() * all.length)] as T;
  const themeId = pick(themes);
  const [palette, font, language] = [pick(paletteNames), lot() < 0.6 ? '' : pick(fonts), pick(languages)];
  const names = pick(['usual', 'hard', 'hard', 'endless'] as const);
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
  return {
    name: [themeId, palette, font, language, names, [...on].join(' ')].filter(Boolean).join(' · '),
    theme: lookOf(themeId, palette, font),
    scene: {
      ...settingsOf(on, lot),
      language,
      features: Object.fromEntries(all.map((key) => [key, on.has(key)])),
      overlayCues: Object.fromEntries(
        ['battle', 'battle-card', 'results', 'podium'].map((key) => [
          key,
          on.has(key as OverlayKey) ? { mode: 'hold', nonce: lot() } : null,
        ]),
      ),
      onAirOverrides: driversOf(names, lot),
    },
  };
}

/** All of them, so that nothing stays of the show before. */
function settingsOf(on: ReadonlySet<OverlayKey>, lot: Lot): ScenePatch {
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

/** Words and switches, as somebody may have set them. */
function changed(field: Field<unknown> & { fields?: Fields; words?: readonly unknown[] }, lot: Lot): unknown {
  if (field.fields) {
    const entries = Object.entries(field.fields).map(([key, one]) => [key, changed(one, lot)] as const);
    return Object.fromEntries(entries.filter(([, value]) => value !== undefined));
  }
  if (lot() > CHANGED) return field.fallback;
  if (field.words) return field.words[Math.floor(lot() * field.words.length)];
  return typeof field.fallback === 'boolean' ? !field.fallback : field.fallback;
}

function driversOf(names: 'usual' | 'hard' | 'endless', lot: Lot): ScenePatch['onAirOverrides'] {
  const from = Math.floor(lot() * hardNames.length);
  const hasLongNumbers = lot() < THREE_DIGITS;
  const drivers = Array.from({ length: MAX_DRIVERS }, (_, index) => {
    const at = index + from;
    const long = names === 'endless' && index % 5 < endless.length ? endless[index % 5] : undefined;
    const name = long ?? hardNames[at % hardNames.length] ?? '';
    const team = long ?? hardTeams[at % hardTeams.length] ?? '';
    const number = hasLongNumbers && { number: String(100 + 13 * index) };
    const entry = names === 'usual' ? null : { name, team, ...number, setAt: '' };
    const { custId } = mockDriver(index);
    // Their cars change hands.
    return [custId, custId + SECOND_DRIVER_ID_STEP].map((id) => [id, entry] as const);
  });
  return Object.fromEntries(drivers.flat());
}
