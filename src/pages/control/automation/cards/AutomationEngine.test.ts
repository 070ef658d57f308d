/*
 * Drives the engine by hand through flags, sessions, standings and a clock that moves only when
 * told to. openRace gives each test a race already under green, and confirm plays the part of the
 * configuration that reports a fired card. Expected lists hold the cards to show at that moment,
 * so an empty list can mean that nothing was called or that a card went to the queue.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { CardAuto, DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { AutomationEngine, type SeenSession } from './AutomationEngine.ts';

/**
 * The base that session() changes: session time starts at 100, with no stages and no pit cycle
 * behind it.
 */
const racing: SeenSession = {
  sessionTime: 100,
  sessionKind: 'race',
  racePhase: 'racing',
  subSessionId: 5,
  sessionNum: 2,
  trackId: 0,
  trackName: '',
  pitCycle: null,
  stageCount: 0,
};

const cycle = (seq: number, state: 'open' | 'closed', greenLaps: number | null = null) => ({
  seq,
  state,
  greenLaps,
  openedAtLap: 1,
  closedAtLap: null,
  eligible: [],
  stopped: [],
  stayedOut: [],
  thresholdPct: 50,
  manual: false,
});

/** A race under green, with these cards in the dock. */
function openRace(rules: Partial<Record<DockKind, Partial<CardAuto>>>, more: ScenePatch = {}) {
  let nowMs = 1_000_000;
  // A rule may override these basics, including the 10 seconds that the dock holds a card.
  const cards = Object.fromEntries(
    Object.entries(rules).map(([kind, rule]) => [kind, { moments: [], everyMin: 10, afterLaps: 2, ...rule }]),
  );
  const dock = { items: Object.keys(rules) as DockKind[], holdSec: 10, cards };
  let config = mergeSceneConfig(mergeSceneConfig(defaultSceneConfig, { ovalPylon: { dock } }), more);
  const engine = new AutomationEngine();
  const context = () => ({ config, nowMs });
  // The first flag is never news, so green has to be seen here for a later caution to count. The
  // session then marks the race as running.
  engine.onFlag('green', context());
  engine.onSession(racing, context());
  return {
    engine,
    context,
    wait: (ms: number) => {
      nowMs += ms;
    },
    session: (change: Partial<SeenSession>) => engine.onSession({ ...racing, ...change }, context()),
    confirm: (kind: DockKind) => {
      // The nonce equals the time of the call when no time has passed, which is just enough to
      // confirm it.
      config = mergeSceneConfig(config, { ovalPylon: { dock: { fire: { kind, nonce: nowMs } } } });
    },
  };
}

test('cards that one moment calls come up one after the other', () => {
  const { engine, context, wait, confirm } = openRace({
    fastestLaps: { moments: ['caution'] },
    telemetry: { moments: ['caution'] },
  });
  // Both cards are called. The first takes the free dock and the other one waits in the queue.
  expect(engine.onFlag('caution', context())).toEqual(['fastestLaps']);
  confirm('fastestLaps');
  wait(9000);
  // After 9 of 10 seconds the first card is still on air. After 11 the dock is free.
  expect(engine.pump(context())).toEqual([]);
  wait(2000);
  expect(engine.pump(context())).toEqual(['telemetry']);
  expect(engine.pump(context())).toEqual([]);
});

test('a card that had to wait too long stays away', () => {
  const { engine, context, wait, confirm } = openRace(
    { fastestLaps: { moments: ['caution'], holdSec: 60 }, telemetry: { moments: ['caution'] } },
    {},
  );
  engine.onFlag('caution', context());
  confirm('fastestLaps');
  wait(61_000);
  // The dock is free after 61 seconds, but telemetry has waited longer than the 30 that the queue
  // allows.
  expect(engine.pump(context())).toEqual([]);
});

test('a race that was away for a while calls no cards for what it had behind it', () => {
  const { engine, context, session, wait } = openRace({
    fastestLaps: { moments: ['caution'] },
    pitStops: { moments: ['stageEnd', 'cycleClose'] },
  });
  const before = { stageCount: 2, pitCycle: cycle(3, 'closed') };
  // Stage end and cycle close both call this card. The second call finds the dock busy with the
  // same card, so it is neither shown twice nor queued.
  expect(session(before)).toEqual(['pitStops']);
  wait(60_000);
  expect(engine.onFlag('caution', context())).toEqual(['fastestLaps']);
  wait(60_000);
  session({ sessionKind: 'unknown', racePhase: 'unknown', subSessionId: 0 });
  // Ignored while the session is unknown. If it were stored, the caution after the return would
  // look like a new one.
  engine.onFlag('none', context());
  expect([session(before), engine.onFlag('caution', context())]).toEqual([[], []]);
});

test('a pit cycle calls its card once, and not the one that was there before', () => {
  const { session } = openRace({ pitStops: { moments: ['cycleLaps'], afterLaps: 2 } });
  // Four green laps would be enough, but this cycle is the first one seen and only sets the mark.
  expect(session({ pitCycle: cycle(1, 'closed', 4) })).toEqual([]);
  expect(session({ pitCycle: cycle(2, 'open') })).toEqual([]);
  expect(session({ pitCycle: cycle(2, 'closed', 1) })).toEqual([]);
  // The second lap makes the same cycle due for the first time. At the third it was due already.
  expect(session({ pitCycle: cycle(2, 'closed', 2) })).toEqual(['pitStops']);
  expect(session({ pitCycle: cycle(2, 'closed', 3) })).toEqual([]);
});

test('what another session begins with is no news', () => {
  const { engine, context, session } = openRace({
    fastestLaps: { moments: ['restart', 'stageEnd', 'fastestLap'] },
  });
  engine.onFastestLap(3, context());
  engine.onFlag('caution', context());
  // The new session number resets the engine, so two stages are a starting point and not two stage
  // ends. Flag and fastest lap begin afresh as well, which is why the next two calls stay empty.
  // Only the third stage counts.
  expect(session({ sessionNum: 3, stageCount: 2 })).toEqual([]);
  expect(engine.onFlag('green', context())).toEqual([]);
  expect(engine.onFastestLap(1, context())).toEqual([]);
  expect(session({ sessionNum: 3, stageCount: 3 })).toEqual(['fastestLaps']);
});

test('battles call again only after a while, and only when they are new', () => {
  const { engine, context, wait, session } = openRace({ telemetry: { moments: ['battle'], holdSec: 1 } });
  const field = (...gaps: number[]) =>
    gaps.map((gapToLeaderSec, index) =>
      simCar(index, { gapToLeaderSec, position: index + 1, classPosition: index + 1 }),
    );
  const see = (...gaps: number[]) => engine.onStandings(field(...gaps), 'race', context());
  expect(see(0, 0.5, 5, 9)).toEqual([]);
  // The pair of the last two cars is new, 0.4 seconds apart. The call at session time 100 blocks
  // the next until 160.
  expect(see(0, 0.5, 5, 5.4)).toEqual(['telemetry']);
  // Nothing confirms the card here, so the dock counts as busy for 3 seconds. Five are enough to
  // free it.
  wait(5000);
  // A new pair, but too early. It is remembered all the same, so at 161 it is no news.
  expect(see(0, 5, 5.4, 9)).toEqual([]);
  session({ sessionTime: 161 });
  expect(see(0, 5, 5.4, 9)).toEqual([]);
  expect(see(0, 0.5, 5, 9)).toEqual(['telemetry']);
  // The field closes up behind the pace car.
  wait(5000);
  session({ sessionTime: 300 });
  engine.onFlag('caution', context());
  // Every pair is close now, and all of them are stored as known. The first pair is therefore no
  // news after green, and drops the others from memory.
  expect(see(0, 0.5, 1, 1.5)).toEqual([]);
  engine.onFlag('green', context());
  expect(see(0, 0.5, 5, 9)).toEqual([]);
  expect(see(0, 5, 5.5, 9)).toEqual(['telemetry']);
  // The simulator is away for a while, and the fight goes on.
  wait(5000);
  session({ sessionKind: 'unknown' });
  // An empty field would wipe the known pairs if it were taken in while the session is unknown.
  see();
  session({ sessionTime: 500 });
  expect(see(0, 5, 5.5, 9)).toEqual([]);
});

test('the race information waits for nobody, but not over the grid', () => {
  const auto: CardAuto = { moments: ['caution'], everyMin: 10, afterLaps: 2 };
  const info: ScenePatch = { raceInfo: { auto }, features: { 'race-info': true } };
  const { engine, context } = openRace({ telemetry: { moments: ['caution'] } }, info);
  // Telemetry has just taken the dock, yet the race information comes at once because it does not
  // use it.
  expect(engine.onFlag('caution', context())).toEqual(['telemetry', 'raceInfo']);
  const grid = openRace({}, { ...info, grid: { active: true } });
  expect(grid.engine.onFlag('caution', grid.context())).toEqual([]);
});
