/*
 * Runs the flag overlays in a real frame and reads the words that they draw. `race` patches the
 * shared `session` and the last live data, injects both into the page's client and waits for the
 * drawing; `wait` does the same for time. Each test opens one overlay with `open`, which returns a
 * function to read its words at that moment. The patches add up within a test, and `beforeEach`
 * sets the starting point again.
 */
import { MotionGlobalConfig } from 'motion/react';
import type { ComponentType } from 'react';
import { flushSync } from 'react-dom';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import type { LiveDataPayload, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoCars } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { CautionCounter } from './CautionCounter.tsx';
import { FlagBanner } from './FlagBanner.tsx';
import { FreePassBanner } from './FreePassBanner.tsx';
import { StayedOut } from './StayedOut.tsx';
import { ZebSafetyCar } from './ZebSafetyCar.tsx';

/**
 * One client serves all tests here, so what one test injects is still there for the next unless it
 * is replaced.
 */
const client = getOverlayHubClient();
let session: SessionPayload;

/** The race goes on, and the page has drawn what follows. */
async function race(
  patch: Partial<SessionPayload & Pick<LiveDataPayload, 'flag' | 'cautionCount'>>,
  settings: ScenePatch = {},
): Promise<void> {
  const { flag, cautionCount, ...changes } = patch;
  // Settings are merged over those of the calls before, so a test has to give each of them only
  // once.
  const sceneConfig = mergeSceneConfig(session.sceneConfig ?? defaultSceneConfig, settings);
  session = { ...session, ...changes, sceneConfig };
  // A copy of the last payload: a flag or count that the patch leaves out stays as it was.
  const live = { ...(client.lastPayload('liveData') ?? demoTopicPayload.liveData) };
  if (flag !== undefined) live.flag = flag;
  if (cautionCount !== undefined) live.cautionCount = cautionCount;
  // Both payloads go in together, so that the new session isn't drawn with the flag from before.
  flushSync(() => {
    client.injectPayload('session', session);
    client.injectPayload('liveData', live);
  });
  await drawn();
}

/**
 * Runs the timers that fall due within these seconds, then lets the page draw what they changed.
 */
async function wait(sec: number): Promise<void> {
  vi.advanceTimersByTime(sec * 1000);
  await drawn();
}

/** The words on the graphic that has come last. */
function open(key: string, Overlay: ComponentType): () => string {
  const { host } = show(
    <OverlayFrame overlayKey={key}>
      <Overlay />
    </OverlayFrame>,
  );
  // Looks the element up anew at each call, as a graphic may have been replaced since. An empty
  // string means that nothing is shown.
  return () => host.querySelector('.layout-root')?.lastElementChild?.textContent ?? '';
}

/** Also what leaves has left. */
async function drawn(): Promise<void> {
  // One frame is not enough where drawing something leads to another change. These are real
  // frames, so the fake clock doesn't move meanwhile.
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

beforeEach(async () => {
  MotionGlobalConfig.skipAnimations = true;
  // `requestAnimationFrame` is left out of this list on purpose: `drawn` waits for it and would
  // hang if it were faked.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  session = {
    ...demoTopicPayload.session,
    sceneConfig: mergeSceneConfig(defaultSceneConfig, { language: 'en' }),
    sessionKind: 'race',
    racePhase: 'racing',
    sessionLapsRemaining: 20,
    sessionLapsTotal: 40,
  };
  client.injectPayload('standings', { cars: [...demoCars] });
  // The flag and the tally are set anew because `race` builds on the live data that the test
  // before has left behind.
  await race({ flag: 'green', cautionCount: 0 });
});

test('a new flag is called for its time, and a newer one at once', async () => {
  const words = open('flag-banner', FlagBanner);
  // Green was out before the banner opened, so it is the first flag seen and not called.
  await race({});
  expect(words()).toBe('');
  await race({ flag: 'caution' });
  expect(words()).toContain('Full course yellow');
  await wait(2);
  await race({ flag: 'red' });
  expect(words()).toContain('Red flag');
  // Six seconds after the caution but only four after red: the newer flag has its full time. It is
  // gone at five.
  await wait(4);
  expect(words()).toContain('Red flag');
  await wait(1);
  expect(words()).toBe('');
  // The simulator keeps its flag, but the last lap has begun.
  await race({ flag: 'green', sessionLapsRemaining: 1 });
  expect(words()).toContain('White flag');
});

test('the banner keeps the words of the session that has ended when the next one begins', async () => {
  const words = open('flag-banner', FlagBanner);
  await race({ sessionKind: 'practice' });
  await race({ flag: 'checkered', racePhase: 'checkered' });
  expect(words()).toContain('End of practice');
  expect(words()).toContain('Final laps');
  await race({ racePhase: 'cooldown' });
  expect(words()).toContain('Session complete');
  // The kind, the number, the flag and the phase of the session all change at once, yet the banner
  // must not turn to the words for qualifying.
  await race({ sessionKind: 'qualifying', sessionNum: 4, flag: 'none', racePhase: 'racing' });
  expect(words()).toContain('End of practice');
  expect(words()).toContain('Session complete');
});

test('a cue shows the flag that is out until it ends, also where flags are not called by themselves', async () => {
  const words = open('flag-banner', FlagBanner);
  await race({}, { features: { 'flag-banner': true }, popups: { flagBanner: false } });
  await race({ flag: 'caution' });
  expect(words()).toBe('');
  // The cue comes while caution is out. The flag is gone in the next step, but the words stay
  // until the cue ends.
  await race({}, { overlayCues: { 'flag-banner': { mode: 'show', nonce: 2 } } });
  await race({ flag: 'none' });
  expect(words()).toContain('Full course yellow');
  await wait(6);
  expect(words()).toBe('');
  // With local yellows turned off even a held cue shows nothing for this flag, while the full
  // caution below does come up.
  await race({ flag: 'yellow' }, { localYellowFlags: false });
  await race({}, { overlayCues: { 'flag-banner': { mode: 'hold', nonce: 3 } } });
  expect(words()).toBe('');
  // A hold can last for the whole race.
  await race({ flag: 'caution' });
  expect(words()).toContain('Full course yellow');
  // Unlike the cue before, a hold follows the flag and empties as soon as none is out.
  await race({ flag: 'none' });
  expect(words()).toBe('');
});

test('the caution counter comes with a caution, stays a while, and tells no tally that may lack one', async () => {
  const words = open('caution-counter', CautionCounter);
  await race({}, { ovalPylon: { cautionCounterAutoShow: true } });
  expect(words()).toBe('');
  await race({ flag: 'caution', cautionCount: 2 });
  // The label and the number stand in separate elements, and `textContent` joins them without a
  // space.
  expect(words()).toBe('Cautions2');
  await race({ flag: 'green' });
  // Counted from green: still there after five seconds, gone after the sixth.
  await wait(5);
  expect(words()).toBe('Cautions2');
  await wait(1);
  expect(words()).toBe('');
  // Counting began on lap 5, so a caution before that would be absent from the tally.
  const raceStats = {
    ...demoTopicPayload.session.raceStats,
    countedFromLap: 5,
  } as SessionPayload['raceStats'];
  await race({ raceStats, resultsOfficial: false }, { ovalPylon: { cautionCounterAutoShow: false } });
  expect(words()).toBe('');
});

test('a free pass shows while the field is behind the pace car, and not the one of the caution before', async () => {
  const words = open('free-pass', FreePassBanner);
  // Gives pace flags to cars by their index in `demoCars`, not by car number; the others get 0.
  const award = (flags: Record<number, number>) => {
    const cars = demoCars.map((car, i): StandingsCar => ({ ...car, paceFlags: flags[i] ?? 0 }));
    flushSync(() => client.injectPayload('standings', { cars }));
    return drawn();
  };
  // The label holds nothing but blanks, and the words expected below show 'Free pass' in its
  // place.
  await race({ paceMode: 4 }, { nameFormat: 'surname', freePass: { label: '  ' } });
  await award({ 3: 2 });
  expect(words()).toBe('');
  await race({ flag: 'caution' });
  expect(words()).toBe('');
  // Index 3 still has the flag from before the caution, which alone brought up nothing in the step
  // above. The others get theirs while the caution is out.
  await award({ 3: 2, 5: 2, 7: 4, 6: 6 });
  expect(words()).toBe('Free pass77SalcedoyaWave around19');
  await race({ flag: 'green' });
  expect(words()).toBe('');
});

test('the safety car of the operator comes large, shrinks to a bug, and goes when it is called in', async () => {
  const words = open('zeb-safety-car', ZebSafetyCar);
  const shape = () => document.querySelector('.zeb-sc-shape')?.getAttribute('data-form');
  // Reads `session` when it is called, so the key belongs to the session as it stands at that
  // step.
  const deploy = (since: number) => ({ deployed: { since, session: sessionKey(session) } });
  await race({}, { zebSafetyCar: { ...deploy(1), bannerSec: 5, greenHoldSec: 6 } });
  expect(words()).toBe('');
  await race({}, { overlayThemes: { 'zeb-safety-car': 'zeb' } });
  // It was out before the page knew.
  expect(shape()).toBe('bug');
  // A different `since` makes this a new call, which begins with the banner instead of the bug.
  await race({}, { zebSafetyCar: deploy(2) });
  expect([shape(), words()]).toEqual(['banner', 'Safety car']);
  // The five seconds are `bannerSec`. The rest is a wait of its own, so that the page draws the
  // first change, and can set a timer for the next, before the clock moves on.
  await wait(5);
  await wait(0.36);
  expect(shape()).toBe('bug');
  // The service has started anew and knows no session yet.
  await race({ subSessionId: 0, sessionKind: 'unknown' });
  await wait(1);
  expect(shape()).toBe('bug');
  await race({}, { zebSafetyCar: { deployed: null, green: 1 } });
  expect([shape(), words()]).toEqual(['banner', 'Green flag']);
  // The six seconds are `greenHoldSec` from the first patch, which still holds because the
  // settings add up.
  await wait(6);
  await wait(0.36);
  expect(shape()).toBeUndefined();
  // Called in before it has shrunk: nothing comes after it.
  await race({}, { zebSafetyCar: deploy(3) });
  await race({}, { zebSafetyCar: { deployed: null } });
  // Longer than the banner and its leaving take together, so a bug that was still to come would be
  // seen here.
  await wait(10);
  expect(shape()).toBeUndefined();
});

test('who stayed out is told once the stops are over, by name while they are few', async () => {
  const words = open('stayed-out', StayedOut);
  // Builds a cycle in which cars 7 and 8 have stopped; the eligible ones are these two and those
  // that stayed out.
  const cycle = (seq: number, state: 'open' | 'closed', stayedOut: number[]) => {
    const pitCycle = {
      seq,
      state,
      stayedOut,
      stopped: [7, 8],
      eligible: [7, 8, ...stayedOut],
      manual: false,
    };
    return { pitCycle: pitCycle as unknown as SessionPayload['pitCycle'] };
  };
  const actions = { onClose: 'stayedOut', stayedOutWhen: 'close', stayedOutHoldSec: 8 } as const;
  const [first, second] = demoCars.map(({ carIdx }) => carIdx) as [number, number];
  // While the cycle is open nothing may show, as the action is set for its close.
  await race(cycle(1, 'open', [first, second]), { strategy: { pitCycle: { actions } } });
  expect(words()).toBe('');
  // 99 has left.
  await race(cycle(2, 'closed', [first, second, 99]));
  // Three stayed out and two stopped, which makes five eligible. The car that has left still
  // counts among them, but only the two in the field are named.
  expect(words()).toBe('Stayed out2 of 5 cars stopped8VELLANTI23NORRVIK');
  // The time given as `stayedOutHoldSec`.
  await wait(8);
  expect(words()).toBe('');
});
