/*
 * Checks the chain behind a quick cue: the lamp that `cueState` picks, the tip that `whyNotSeen`
 * words, and the calls that a press makes. Each case builds its input with `facts`, which lays a
 * patch over the default scene, so that only the named differences matter. `press` runs the click
 * of an item and returns the calls it made, in order.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { type BlockCode, blockedBy, type HeldReason } from '../../availability/reasons.ts';
import { type CueFacts, cueState } from './cueState.ts';
import { quickCueOverlayItem } from './quickCueOverlayItem.ts';
import { whyNotSeen } from './whyNotSeen.ts';

/**
 * Two kinds of held reason: "noFight" leaves the lamp at "ready", as a fight may still come, while
 * "gridRaceStarted" means that the moment has passed.
 */
const held: Record<string, HeldReason | undefined> = {
  battle: { reason: 'noFight' },
  grid: { reason: 'gridRaceStarted' },
};

/**
 * `blocks` maps a key to what keeps it off air. Only "sponsors" is marked as waiting, so of the
 * blocked keys it alone can give "warn" where others give "wait".
 */
function facts(patch: ScenePatch, blocks: Record<string, BlockCode> = {}, seen: string[] = []): CueFacts {
  return {
    config: mergeSceneConfig(defaultSceneConfig, patch),
    blockOf: (key) => (blocks[key] ? blockedBy(blocks[key]) : null),
    heldOf: (key) => held[key] ?? null,
    picture: {},
    seen: new Set(seen),
    waiting: new Set(['sponsors']),
  };
}
const on = (...keys: string[]): ScenePatch => ({
  features: Object.fromEntries(keys.map((key) => [key, true])),
});

// Each row holds a name, the key, the patch, the block on that key or null, and the lamp expected.
test.each<[string, string, ScenePatch, BlockCode | null, string]>([
  ['on, but nothing of it to be seen', 'ticker', on('ticker'), null, 'ready'],
  ['seen, whatever should block it', 'status', on('status'), 'noCars', 'air'],
  ['on its way out', 'status', {}, null, 'off'],
  ['off, whatever blocks it', 'ticker', {}, 'noCars', 'off'],
  ['it was on before it had nothing to show', 'ticker', on('ticker'), 'noCars', 'wait'],
  ['its moment may still come', 'battle', on('battle'), null, 'ready'],
  ['the finish will bring it up', 'results', on('results'), 'afterFinish', 'ready'],
  ['its moment is over', 'grid', on('grid'), null, 'wait'],
  ['called up, and it has nothing to show', 'sponsors', on('sponsors'), 'noSponsors', 'warn'],
  [
    'hidden by the layout',
    'ticker',
    { ...on('ticker'), layout: { ticker: { hidden: true } } },
    null,
    'hidden',
  ],
])('%s', (_, key, patch, block, lamp) => {
  // "status" is seen in every row, which proves the order of the checks: switched on it is "air"
  // despite its block, switched off it is "off" although still seen. For "results" the block is
  // "afterFinish" and the key isn't waiting, so it comes out as "ready".
  expect(cueState(key, facts(patch, block ? { [key]: block } : {}, ['status'])).lamp).toBe(lamp);
});

test('the tip of a key calls what lies over its graphic as the operator does', () => {
  const picture = { covered: { ticker: 'custom:mine' } };
  const known = { ...facts(on('ticker')), picture, ownNameOf: () => 'Lower third' };
  const t: Translate = (key, vars) => translateIn('en', key, vars);
  const tip = whyNotSeen(t, { key: 'ticker', label: 'Ticker', lamp: 'ready' }, known);
  expect(tip).toBe('Ticker: Covered by Yours: Lower third');

  // This battle is also held for want of a fight, but a graphic that lies over it takes precedence
  // in the tip.
  const under = { ...facts(on('battle')), picture: { covered: { battle: 'broadcast-team' } } };
  const waits = whyNotSeen(t, { key: 'battle', label: 'Battle', lamp: 'ready' }, under);
  expect(waits, 'not that it waits for a fight').toBe('Battle: Covered by Broadcast team');
  // With nothing over it the held reason is told, with its seconds taken from the scene: a gap of
  // 2 gives "within 2 s". The `\s` accepts whatever kind of space the text puts before the unit.
  const wide = facts({ ...on('battle'), battleCard: { showGapSec: 2 } });
  expect(whyNotSeen(t, { key: 'battle', label: 'Battle', lamp: 'ready' }, wide)).toMatch(/within 2\ss/);
});

let told: unknown[] = [];
// Starts each test with an empty list and a tracking bridge that writes to it, so that usage
// reports can be read back.
beforeEach(() => {
  told = [];
  const bridges = buildBridges([], null);
  const track = async (name: string, props: object) => void told.push([name, props]);
  replaceBridges({ ...bridges, qor: { track } });
});
afterEach(() => replaceBridges(null));

function press(key: string, known: CueFacts) {
  const done: unknown[] = [];
  // `push` returns the new length, so the result is always true. `switchRaceInfo` needs that: it
  // stops when `setRaceInfoUp` reports a failure. A call with one argument leaves undefined in
  // third place.
  const note = (name: string) => (value: unknown, more?: unknown) => done.push([name, value, more]) > 0;
  const item = quickCueOverlayItem(key, key, {
    t: (text) => text,
    facts: known,
    actions: { setFeatureManual: note('switch'), setRaceInfoUp: note('raceInfo') },
    // Null only takes an explanation away, so it isn't noted.
    explain: (why) => void (why && done.push(['why', why])),
  });
  // An empty object will do for the button: it is merely handed on to `explain`, which ignores it
  // here.
  item.onClick({} as HTMLElement);
  return done;
}

test('a press switches; one on a waiting graphic asks why, and leaves it on', async () => {
  expect(press('ticker', facts({}))).toEqual([['switch', 'ticker', true]]);
  expect(press('ticker', facts(on('ticker')))).toEqual([['switch', 'ticker', false]]);
  // Switching on a blocked graphic does both: it is called up, and the reason is told.
  expect(press('ticker', facts({}, { ticker: 'noCars' }))).toEqual([
    ['switch', 'ticker', true],
    ['why', 'ticker'],
  ]);
  // On, blocked and waiting: the press only explains, and no switch is sent.
  expect(press('ticker', facts(on('ticker'), { ticker: 'noCars' }))).toEqual([['why', 'ticker']]);
  // The lamp is "wait" here too, but it comes from a held reason and there is no block, so the
  // press switches the graphic off.
  expect(press('grid', facts(on('grid'))), 'after the start').toEqual([['switch', 'grid', false]]);
  press('custom:my-own-name', facts({}));
  // Gives pending promise callbacks a turn before the list is read.
  await Promise.resolve();
  // The report says "custom" and leaves out the name that the operator gave.
  expect(told.at(-1)).toEqual(['overlay_toggled', { overlay: 'custom', enabled: true, source: 'quick-cue' }]);
});

test('race information is on air while its scene runs, not while it is only switched on', () => {
  const running = facts({ ...on('race-info'), raceInfo: { active: true } });
  expect(press('race-info', running)).toEqual([['raceInfo', false, undefined]]);
  // Switched on without a running scene counts as not called up, so the press asks for true.
  expect(press('race-info', facts(on('race-info')))).toEqual([['raceInfo', true, undefined]]);
  // The other way round: the scene runs but its graphic is off, and the press again calls it up.
  const shut = facts({ raceInfo: { active: true } });
  expect(cueState('race-info', shut).lamp, 'its graphic is switched off').toBe('off');
  expect(press('race-info', shut)).toEqual([['raceInfo', true, undefined]]);
  const hidden = facts({
    ...on('race-info'),
    raceInfo: { active: true },
    layout: { 'race-info': { hidden: true } },
  });
  expect(press('race-info', hidden), 'also what nobody sees can be taken off').toEqual([
    ['raceInfo', false, undefined],
  ]);
});
