/*
 * Checks saved looks and the designs that a theme carries against real merged scene
 * configurations. One shared fixture, a scene with everything on air, is saved under a name,
 * changed and brought back, to show which values a look restores and which it leaves alone. The
 * remaining cases cover the limits on saving, the built-in preset, and the variants that a theme
 * can set or offer.
 */
import { describe, expect, it } from 'vitest';
import { LIVE_PATHS, withoutLive } from './liveOnly.ts';
import { mergeSceneConfig, normaliseSceneConfig } from './mergeSceneConfig.ts';
import { presetPatch, withSavedPreset } from './presets.ts';
import { MAX_SAVED_PRESETS } from './savedPresets.ts';
import { defaultSceneConfig } from './sceneConfig.ts';
import { sceneVariantPatch, shownVariant, styleVariants } from './styleVariants.ts';

/** Every live value set to something that is not its default. */
const onAir = mergeSceneConfig(defaultSceneConfig, {
  autoDirector: { armed: true },
  autoRaceControl: { armed: true },
  boardTakeover: { fire: 3, held: true, previewFire: { kind: 'state', state: 'green', nonce: 1 } },
  customGraphicLive: { a: { fields: { title: 'Live' } } },
  driverCard: { sponsorVideo: { fire: 2 } },
  driverSponsors: { event: { sessionKey: '1:0' } },
  grid: { active: true, sourcePick: { subSessionId: 1, whileSessionNum: 2, sessionNum: 1 } },
  gridIntro: { active: true, step: 4 },
  leaderboard: {
    popout: {
      cleared: 3,
      fire: { column: 'gap', nonce: 7 },
      held: 'gap',
      previewFire: { column: 'gap', nonce: 2 },
    },
  },
  manualStatus: [{ custId: 7, status: 'dnf' }],
  morvat: { fire: 1, held: true },
  ovalPylon: {
    dock: { fire: { kind: 'spotlight', nonce: 9 }, held: 'spotlight' },
    raceRecapShow: { fire: 5 },
    resultsPane: { fire: 4 },
    rotation: { paused: true },
  },
  overlayCues: { battle: { mode: 'hold', nonce: 1 } },
  overlaysHidden: true,
  partnerImpressions: { p: 3 },
  partnerImpressionsSession: '1:0',
  podium: { sourcePick: { subSessionId: 1, sessionNum: 1 } },
  qorPromo: { fire: 1, held: true },
  raceInfo: { active: true, autoFiredFor: '1:0' },
  results: {
    sessionLatch: { subSessionId: 1, sessionNum: 1 },
    sourcePick: { subSessionId: 1, sessionNum: 1 },
    step: 2,
  },
  sequenceFire: { moves: [], nonce: 3 },
  stings: { fire: { id: 'builtin:live', nonce: 4 }, previewFire: { id: 'builtin:live', nonce: 4 } },
  zebSafetyCar: { deployed: { since: 1, session: '1:0' }, green: 2 },
});

/**
 * Follows a dotted path such as "grid.active". A missing or null part on the way gives undefined
 * instead of throwing, so a path that was removed with its parent can still be read.
 */
const at = (value: unknown, path: string): unknown =>
  path.split('.').reduce<unknown>((part, key) => (part as Record<string, unknown> | undefined)?.[key], value);

describe('saved looks', () => {
  it('hold nothing of the running show', () => {
    const saved = withoutLive(onAir);
    for (const path of LIVE_PATHS) {
      // Guards the fixture: a path in LIVE_PATHS that onAir leaves at its default fails here.
      // Without this, the check below could pass for a value that was never set. The path is
      // passed along to name the failing one.
      expect(at(onAir, path), path).not.toEqual(at(defaultSceneConfig, path));
      expect(at(saved, path), path).toBeUndefined();
    }
    // The live values of boardTakeover go, but its ordinary settings beside them have to stay in
    // the look.
    expect(saved.boardTakeover).toHaveProperty('intervalSec');
  });

  it('come back whole, without touching what is on air or has been built up since', () => {
    const look = mergeSceneConfig(onAir, { ticker: { columns: ['best'] }, features: { ticker: true } });
    // Saved with blanks around the name and later found as "Evening", so the name has to be
    // trimmed on saving.
    const presets = withSavedPreset(look, ' Evening ');
    // Values from the lists of event and shared paths. They are set after the look was saved, so
    // applying it must leave every one of them in place.
    const builtUp = {
      presets,
      partners: [{ id: 'p' }],
      sequences: [{ id: 's' }],
      driverCams: { 7: { streamId: 'abc' } },
      hotkeyBindings: { jump: { code: 'KeyJ' } },
      excludedEntities: { drivers: ['99'] },
      onesToWatch: { manualCars: ['7'] },
      norvaneTrackIntro: { title: 'Tonight' },
    };
    // Starts from onAir and not from the look, so the ticker's column has to come from the preset.
    // The changes below the built-up values are all ones that the look must take back, such as
    // podium switched on and ticker off.
    const later = mergeSceneConfig(onAir, {
      ...builtUp,
      features: { podium: true, ticker: false },
      layout: { podium: { x: 5 }, relative: { scale: 2 } },
      leaderboard: { columnWidths: { pos: 's' }, popout: { timed: { holdSec: 9 } } },
      movers: { baseline: 'restart' },
      ovalPylon: { labels: { race: 'GO' }, dock: { cards: { spotlight: { moments: ['battle'] } } } },
      results: { show: { team: false } },
      stings: { band: { logo: 'qor' } },
    });
    const applied = mergeSceneConfig(later, presetPatch(later, 'Evening'));
    // The expected scene is the look as it was saved plus what was built up since, with nothing
    // left of the other changes.
    expect(applied).toEqual(mergeSceneConfig(look, builtUp));
    // A scene that goes through JSON and is normalised again must come out the same.
    expect(normaliseSceneConfig(JSON.parse(JSON.stringify(applied)))).toEqual(applied);
  });

  it('replace their namesake, and are refused without a free place or name', () => {
    const names = Array.from({ length: MAX_SAVED_PRESETS }, (_, index) => ({ name: `${index}`, config: {} }));
    const full = mergeSceneConfig(defaultSceneConfig, { presets: names });
    // A full list still takes a look whose name it already has, since that replaces an entry
    // instead of adding one.
    expect(withSavedPreset(full, '3')).toHaveLength(MAX_SAVED_PRESETS);
    // The entry keeps its place at index 3. It was saved with an empty config, so a ticker in it
    // proves that the new look went in.
    expect(withSavedPreset(full, '3')?.[3]?.config).toHaveProperty('ticker');
    // 135 characters, well over the 60 that a preset's name may have.
    const longName = 'A name that is far too long to be kept whole '.repeat(3);
    const once = mergeSceneConfig(defaultSceneConfig, {
      presets: withSavedPreset(defaultSceneConfig, longName),
    });
    // The second save must find the first by its stored name. Comparing the name as typed would
    // add a second entry.
    expect(withSavedPreset(once, longName)).toHaveLength(1);
    expect(withSavedPreset(full, 'one more')).toBeUndefined();
    expect(withSavedPreset(defaultSceneConfig, ' ')).toBeUndefined();
    expect(withSavedPreset(defaultSceneConfig, 'positioned')).toBeUndefined();
    expect(presetPatch(full, 'unknown')).toBeUndefined();
  });

  it('include the built-in one, whose every value counts', () => {
    const patch = presetPatch(onAir, 'positioned');
    const applied = mergeSceneConfig(onAir, patch);
    // Race control is compared on its own: the patch holds null for its parts, which stands for
    // their first settings and wouldn't match the merged values.
    const { autoRaceControl, ...rest } = patch ?? {};
    expect(applied).toMatchObject(rest);
    // The nonce on air was 7, so the preset fires with 8 and replaces the "gap" that was out.
    expect(applied.leaderboard.popout.fire).toEqual({ column: 'last', nonce: 8 });
    expect(applied.autoRaceControl).toEqual(defaultSceneConfig.autoRaceControl);
  });
});

describe('designs that a theme carries', () => {
  it('are set one by one', () => {
    // The last two must be dropped without an error: "x" is no style of the results board, and "y"
    // is no variant at all.
    const wanted = {
      'grid.style': 'lanes',
      'leaderboard.towerStyle': 'broadcast',
      'results.style': 'x',
      y: 'z',
    };
    const patch = sceneVariantPatch(wanted);
    // The id of a variant isn't always its path in the scene: "leaderboard.towerStyle" is stored
    // under ovalPylon.
    expect(patch).toEqual({ grid: { style: 'lanes' }, ovalPylon: { towerStyle: 'broadcast' } });
    const shown = styleVariants.map((variant) =>
      shownVariant(mergeSceneConfig(defaultSceneConfig, patch), variant),
    );
    // One design for each variant, in the order of styleVariants. Only "broadcast" and "lanes"
    // come from the patch; the others are defaults.
    expect(shown).toEqual(['card', 'broadcast', 'classic', 'lanes', 'classic', 'sweep', 'two-up']);
  });

  it('are offered where the theme draws them', () => {
    const offered = (theme: string) =>
      styleVariants.filter((variant) => variant.fits?.(theme)).map((variant) => variant.id);
    // "road" and "kelp-road" get different variants although one name contains the other, and
    // "qor" gets none.
    expect([offered('road'), offered('kelp-road'), offered('qor')]).toEqual([
      ['leaderboard.roadStyle'],
      ['leaderboard.towerStyle'],
      [],
    ]);
  });
});
