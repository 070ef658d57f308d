/*
 * Holds the scene configuration to its rules from the outside: a sweep puts junk into each section
 * of the table, and a list of patches pins how stored values and writes combine. The tests start
 * from the shared defaults or from values built by normalising and merging. Identity is checked
 * with toBe and content with toEqual, because a merge has to keep untouched objects as well as
 * give the right values. No order of the tests matters: the defaults are deeply frozen.
 */
import { decode, encode } from '@msgpack/msgpack';
import { describe, expect, it } from 'vitest';
import { mergeSceneConfig, normaliseSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig } from './sceneConfig.ts';
import { type Field, read } from './section.ts';
import { sceneSections } from './sections.ts';

/**
 * 600 characters with a space at every even place, so a cut can leave one at the end.
 * filledText(64) cuts after "a " and trims again to 63 characters; without that second trim
 * another read would shorten the text once more.
 */
const words = 'a '.repeat(300);
const junk = [
  null,
  7,
  Number.NaN,
  -1e9,
  'x',
  '',
  words,
  true,
  [],
  [null, 7, 'x', [], {}],
  {},
  { id: 7, fire: words },
];
/**
 * Taken from the table itself, so a new section joins the sweep below by being listed there.
 */
const sections: [string, Field<unknown>][] = Object.entries(sceneSections);

/** Each field of a section replaced by the value, two levels down. */
function spoiled(value: unknown, by: unknown, depth = 2): unknown {
  // With 7 as the value, { a: { b: 1 } } becomes { a: { b: 7 } } and { a: [1] } becomes { a: 7 }:
  // lists are replaced whole, and so is a section whose fallback is no object.
  if (depth === 0 || typeof value !== 'object' || value === null || Array.isArray(value)) return by;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, spoiled(item, by, depth - 1)]));
}

describe('the scene configuration', () => {
  it('comes through normalising and the wire as it is at first', () => {
    expect(normaliseSceneConfig(defaultSceneConfig)).toEqual(defaultSceneConfig);
    // Without ignoreUndefined an undefined field would be written as nil and come back as null,
    // which toEqual tells from an absent one.
    expect(decode(encode(defaultSceneConfig, { ignoreUndefined: true }))).toEqual(defaultSceneConfig);
    expect(normaliseSceneConfig('no record')).toBe(defaultSceneConfig);
  });

  it('takes any value for any section and is valid afterwards', () => {
    for (const [key, field] of sections) {
      // The pair is what flatMap unwraps, so junk that is itself an array arrives whole.
      for (const raw of junk.flatMap((value) => [value, spoiled(field.fallback, value)])) {
        // join doesn't check what it lays over the stored value, so its result needs reading just
        // as raw input does.
        for (const value of [raw, field.join(field.fallback, raw)]) {
          const once = read(field, value);
          // A valid value is one that a second read leaves alone: a number already clamped, a list
          // already without repeats. In the message NaN shows as null.
          expect(read(field, once), `${key} ${JSON.stringify(value)}`).toEqual(once);
        }
      }
    }
  });

  it('gives the stored record itself when a patch changes nothing', () => {
    const stored = mergeSceneConfig(defaultSceneConfig, {
      features: { ticker: true },
      relative: { range: 4 },
    });
    // Equal content in new objects: the merge can't pass by comparing references alone.
    const wire = JSON.parse(JSON.stringify(stored));
    // undefined in a patch means "not mentioned", unlike null, which clears.
    for (const patch of [{}, 'x', { features: undefined }, { unknown: 1 }, { grid: 'x' }, wire]) {
      expect(mergeSceneConfig(stored, patch)).toBe(stored);
    }
  });

  it('leaves everything that a patch does not change the same object', () => {
    const stored = normaliseSceneConfig({});
    const merged = mergeSceneConfig(stored, { leaderboard: { maxRows: 20 } });
    expect(merged.leaderboard.maxRows).toBe(20);
    // The leaderboard is a new object here, but the part beside the changed field has to be the
    // old one.
    expect(merged.leaderboard.popout).toBe(stored.leaderboard.popout);
    const others = Object.keys(stored).filter((key) => key !== 'leaderboard') as (keyof typeof stored)[];
    for (const key of others) expect(merged[key], key).toBe(stored[key]);
    expect(stored.leaderboard.maxRows).toBe(17);
  });

  // A bad word in a patch still replaces the stored one before the check, so style "y" over
  // "blade" ends as the default "classic", not as "blade". What null does depends on the field: a
  // map deletes the entry, a section returns to its fallback, and orNull stores the null.
  it.each([
    {
      rule: 'fields of a part that merges keep their neighbours',
      stored: { results: { show: { team: false } } },
      patch: { results: { show: { lap: false } } },
      gives: ['results.show', { team: false, lap: false }],
    },
    {
      rule: 'an overlay called up in one window leaves those of the others up',
      stored: { overlayCues: { battle: { mode: 'hold', nonce: 1 }, podium: { mode: 'hold', nonce: 1 } } },
      patch: { overlayCues: { results: { mode: 'show', nonce: 1 }, battle: null } },
      gives: ['overlayCues', { podium: { mode: 'hold', nonce: 1 }, results: { mode: 'show', nonce: 1 } }],
    },
    {
      rule: 'a map that is written whole loses what the patch leaves out',
      stored: { ovalPylon: { stateWipes: { caution: true, green: true } } },
      patch: { ovalPylon: { stateWipes: { green: true } } },
      gives: ['ovalPylon.stateWipes', { green: true }],
    },
    {
      rule: 'unknown words fall back or drop out, the rest stays',
      stored: { movers: { mode: 'losses', style: 'blade', baseline: 'restart' } },
      patch: { movers: { baseline: 'x', style: 'y' } },
      gives: ['movers', { mode: 'losses', style: 'classic' }],
    },
    {
      rule: 'null removes an entry of a map',
      stored: { overlayNameFormats: { ticker: 'surname', battle: 'shortname' } },
      patch: { overlayNameFormats: { ticker: null } },
      gives: ['overlayNameFormats', { battle: 'shortname' }],
    },
    {
      rule: 'null puts a section back',
      stored: { battles: { closenessSec: 2 } },
      patch: { battles: null },
      gives: ['battles', { closenessSec: 1 }],
    },
    {
      rule: 'null is a value where it means "no key at all"',
      stored: { hotkeyBindings: { live: { code: 'KeyL' }, jump: { code: 'KeyJ' } } },
      patch: { hotkeyBindings: { live: null } },
      gives: ['hotkeyBindings', { live: null }],
    },
    {
      rule: 'numbers are held within their bounds',
      patch: { relative: { range: 99, fontScale: 0 } },
      gives: ['relative', { ...defaultSceneConfig.relative, range: 8, fontScale: 0.8 }],
    },
    {
      rule: 'what is no number means the default',
      stored: { relative: { range: 7 } },
      patch: { relative: { range: 'x' } },
      gives: ['relative.range', 2],
    },
    {
      rule: 'crossed laps are swapped',
      patch: { positionChart: { fromLap: 30, toLap: 10 } },
      gives: ['positionChart.fromLap', 10],
    },
    {
      rule: 'a removed box gives the default one back',
      stored: { layout: { relative: { x: 5 } } },
      patch: { layout: { relative: null } },
      gives: ['layout', defaultSceneConfig.layout],
    },
    {
      rule: 'a custom resolution keeps the shape of the picture',
      patch: { outputResolution: { preset: 'custom', width: 1281, height: 9 } },
      gives: ['outputResolution', { preset: 'custom', width: 1281, height: 721 }],
    },
    {
      rule: 'the timed pop-outs keep their times and figures when they are switched on',
      stored: { leaderboard: { popout: { timed: { intervalSec: 90, stats: ['best'] } } } },
      patch: { leaderboard: { popout: { timed: { enabled: true } } } },
      gives: [
        'leaderboard.popout.timed',
        { ...defaultSceneConfig.leaderboard.popout.timed, enabled: true, intervalSec: 90, stats: ['best'] },
      ],
    },
    {
      rule: 'a card follows the pit cycle in one way only',
      patch: {
        ovalPylon: { dock: { cards: { pitStops: { moments: ['cycleClose', 'battle', 'cycleLaps'] } } } },
      },
      gives: ['ovalPylon.dock.cards.pitStops.moments', ['cycleClose', 'battle']],
    },
  ])('$rule', ({ stored = {}, patch, gives: [path, value] }) => {
    // The inner merge turns the partial `stored` into a complete configuration, so the patch meets
    // what it would in use; rows without `stored` start from the defaults.
    const merged = mergeSceneConfig(mergeSceneConfig(defaultSceneConfig, stored), patch);
    // The path is walked at its dots and the value compared in depth, so an extra entry left in a
    // map fails the row too.
    expect(merged).toHaveProperty(path as string, value);
  });

  it('reads what older and newer versions wrote', () => {
    const config = normaliseSceneConfig({
      customOverlays: { bug: { visible: true }, clock: { visible: false } },
      features: { ticker: true },
      ovalPylon: { raceRecapAuto: { onCaution: true, everyMin: 15, holdSec: 9 } },
      driverCard: { style: 'totem' },
      holograms: { on: true },
    });
    // Compares only the keys named here, since the result also holds every other section's
    // defaults.
    expect(config).toMatchObject({
      features: { 'custom:bug': true, 'custom:clock': false, ticker: true },
      ovalPylon: {
        raceRecapShow: { show: 'fired', moments: ['caution', 'everyMin'], everyMin: 15, holdSec: 9 },
      },
      driverCard: { style: 'classic' },
      holograms: { on: true },
    });
    // The match above would overlook a leftover, so the old key's absence needs its own check.
    expect(config).not.toHaveProperty('customOverlays');
    // A section copies only the keys of its table, so an unknown one has to be carried along
    // separately, in later merges as well.
    expect(mergeSceneConfig(config, { units: 'imperial' })).toHaveProperty('holograms');
  });
});
