/*
 * Mounts the four history cards with demo data in place of the live feed and reads the text they
 * show. Most tests go through `onAir`, which keeps one card mounted and feeds it moment after
 * moment, because what is tested depends on what came before: a pair's sides, the board's class,
 * how long a driver has been in the picture. The previews are rendered separately, inside a forced
 * overlay. The order of the moments within a test therefore matters.
 */
import { MotionGlobalConfig } from 'motion/react';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StandingsCar, TopicPayloads } from '#common/domain/live/payloads.ts';
import { type NorvaneHistorySettings, normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { FrameCueContext, idleCue } from '../../../core/frame/useOverlayCue.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { NorvaneCareer } from './NorvaneCareer.tsx';
import { NorvaneChampionship } from './NorvaneChampionship.tsx';
import { NorvaneHeadToHead } from './NorvaneHeadToHead.tsx';
import { NorvaneLastHere } from './NorvaneLastHere.tsx';

const cards = {
  'norvane-career': NorvaneCareer,
  'norvane-championship': NorvaneChampionship,
  'norvane-head-to-head': NorvaneHeadToHead,
  'norvane-last-here': NorvaneLastHere,
} as const;
type CardKey = keyof typeof cards;

beforeEach(() => {
  // Without this a card that leaves could still be in the DOM while it fades, and the checks for
  // empty text would depend on timing.
  MotionGlobalConfig.skipAnimations = true;
});
// Also runs after a failed test, so fake timers don't leak into the next one.
afterEach(() => vi.useRealTimers());
afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

/**
 * What a moment leaves out falls back to the demo data and default settings, not to the moment
 * before.
 */
interface Moment {
  live?: Partial<TopicPayloads>;
  settings?: Partial<NorvaneHistorySettings>;
  isCalled?: boolean;
  theme?: string;
}

/** On air, not in a preview. Returns what is read, and goes on to the next moment. */
function onAir(key: CardKey) {
  const Card = cards[key];
  // One host for all moments: each call updates the same tree, so the card keeps its state and
  // refs between them.
  const { host, update } = show(null);
  return async ({ live, settings, isCalled = false, theme = 'norvane' }: Moment) => {
    // The theme is set for this card's key alone; the settings replace whole groups, as the spread
    // is shallow.
    const config = {
      ...defaultSceneConfig,
      overlayThemes: { [key]: theme },
      norvaneHistory: { ...normalizeStatCardData(), ...settings },
    };
    update(
      <SceneConfigOverrideContext value={config}>
        <LiveDataOverrideContext value={{ ...demoTopicPayload, ...live }}>
          <OverlayKeyContext value={key}>
            <FrameCueContext value={{ ...idleCue, on: isCalled }}>
              <Card />
            </FrameCueContext>
          </OverlayKeyContext>
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>,
    );
    // The text is read only after the update has settled, so callers must await each moment before
    // the next.
    await rendered();
    return host.textContent;
  };
}

const { standings, director, leagueHistory } = demoTopicPayload;
const focused = (focusedCarIdx: number | null) => ({ director: { ...director, focusedCarIdx } });
/**
 * The cast only quiets the type checker: the demo standings must hold at least three cars.
 */
const [first, second, third] = standings.cars as [StandingsCar, StandingsCar, StandingsCar];

test.each(Object.keys(cards) as CardKey[])('%s comes when it is called, in its own theme', async (key) => {
  const at = onAir(key);
  const live = focused(first.carIdx);
  expect(await at({ live })).toBe('');
  expect(await at({ live, isCalled: true, theme: 'kelp' })).toBe('');
  expect(await at({ live, isCalled: true })).toContain(first.driverName.split(' ').at(-1));
  // Even a called card stays away when there is neither a past nor a table to tell of. Both are
  // emptied, as one loop covers all four cards.
  const nothing = { leagueHistory: { ...leagueHistory, status: 'off' as const, races: [], results: [] } };
  const noTable = { championship: { standings: null, championshipId: '' } };
  expect(await at({ live: { ...live, ...nothing, ...noTable }, isCalled: true })).toBe('');
});

test('previews have something to show, whoever is in the picture and wherever the race is', async () => {
  // A track that the demo history isn't meant to know and nobody in focus: the hardest case for a
  // preview.
  const session = { ...demoTopicPayload.session, trackName: 'Elsewhere', trackId: 99 };
  for (const [key, Card] of Object.entries(cards)) {
    const config = { ...defaultSceneConfig, overlayThemes: { [key]: 'norvane' } };
    const { host } = show(
      <SceneConfigOverrideContext value={config}>
        <LiveDataOverrideContext value={{ ...demoTopicPayload, ...focused(null), session }}>
          <ForcedOverlay overlayKey={key}>
            <Card />
          </ForcedOverlay>
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>,
    );
    await rendered();
    // The key is the message of the check, and names the card that came out empty.
    expect(host.textContent, key).not.toBe('');
  }
});

test('a pair keeps its sides while places change hands, and the next car brings its own', async () => {
  const at = onAir('norvane-head-to-head');
  // Puts the cars into one class in the order given. `index && 0.5` gives the leader an interval
  // of 0 and the others 0.5 s, close enough for a fight.
  const field = (...cars: StandingsCar[]) => ({
    standings: {
      cars: cars.map((car, index) => ({
        ...car,
        classId: 1,
        position: index + 1,
        classPosition: index + 1,
        classIntervalSec: index && 0.5,
      })),
    },
  });
  const before = await at({
    live: { ...focused(first.carIdx), ...field(first, second, third) },
    isCalled: true,
  });
  expect(before).toContain('HEAD TO HEAD');
  const passed = { ...focused(first.carIdx), ...field(second, first, third) };
  // The whole text must be equal, so swapped columns would fail here although both names are still
  // there.
  expect(await at({ live: passed, isCalled: true })).toBe(before);
  const next = await at({ live: { ...passed, ...focused(third.carIdx) }, isCalled: true });
  expect(next).toContain(third.driverName.split(' ').at(-1));
});

test('where each class has a title, the board keeps to one while the picture moves on', async () => {
  const at = onAir('norvane-championship');
  const { championship } = demoTopicPayload;
  // Odd places in the list become GT3, even ones LMP2, each ranked from 1: indexes 0 and 1 lead
  // their classes, 2 and 3 come second.
  const drivers = (championship.standings?.drivers ?? []).map((driver, index) => ({
    ...driver,
    ...{ carClass: index % 2 ? 'GT3' : 'LMP2', classRank: Math.floor(index / 2) + 1 },
  }));
  const table = {
    ...championship,
    standings: championship.standings && { ...championship.standings, drivers },
  };
  // The first car gets the driver at index 1, a GT3 one, the second car the driver at index 2 from
  // LMP2. So the picture changes class between the two moments.
  const cars = [first, second].map((car, index) => ({ ...car, custId: drivers[index + 1]?.custId ?? 0 }));
  const inPicture = ({ carIdx }: StandingsCar) => ({
    ...focused(carIdx),
    standings: { cars },
    championship: table,
  });
  const board = await at({ live: inPicture(first), isCalled: true });
  expect(board).toContain('· GT3');
  expect(board).toContain(drivers[3]?.displayName.split(' ').at(-1));
  // Index 2 is second in LMP2 and must be missing from a GT3 board, while index 3 is second in
  // GT3.
  expect(board).not.toContain(drivers[2]?.displayName.split(' ').at(-1));
  expect(await at({ live: inPicture(second), isCalled: true })).toContain('· GT3');
});

test('the career comes by itself once the picture stays with a driver, and leaves again', async () => {
  // Must come before the card is mounted, or its timers would be real ones. Date isn't in the list
  // and goes on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'] });
  const at = onAir('norvane-career');
  const career = { ...normalizeStatCardData().career, autoOnCamera: true, dwellSec: 5, holdSec: 8 };
  const look = (car: StandingsCar) => at({ live: focused(car.carIdx), settings: { career } });
  const after = async (ms: number, car: StandingsCar) => {
    vi.advanceTimersByTime(ms);
    return look(car);
  };
  await look(first);
  // Twenty seconds are four times the dwell, yet this driver was there when the card was mounted
  // and brings none.
  expect(await after(20_000, first)).toBe('');
  await look(second);
  // 4.5 s are short of the 5 s dwell; the 500 ms of the next step complete it.
  expect(await after(4500, second)).toBe('');
  expect(await after(500, second)).toContain('LEAGUE WINS');
  // The picture moves on, and the card with it.
  expect(await after(500, third)).toBe('');
});
