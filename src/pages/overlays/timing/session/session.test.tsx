/*
 * Mounts the timing overlays in real frames, feeds them by injecting payloads into the one hub
 * client of the page, and reads back the text they show. The helpers inject, then wait until the
 * drawing has settled; time moves by fake timers while animation frames stay real. Most news is a
 * change against an earlier reading, so tests first inject a starting state, open the overlay and
 * then change something. The client outlives a test: standings and session are reset before each
 * one, other topics keep what was injected last.
 */
import { MotionGlobalConfig } from 'motion/react';
import type { ComponentType } from 'react';
import { flushSync } from 'react-dom';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import type { CarFlag, ReplayState, SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { FullSamplesContext } from '../../../core/frame/FullSamplesContext.ts';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { StewardsCrawl } from '../../graphics/flags/StewardsCrawl.tsx';
import { PenaltyCard } from './PenaltyCard.tsx';
import { PitPopup } from './PitPopup.tsx';
import { QualifyingStatus } from './QualifyingStatus.tsx';
import { RelativeScreen } from './RelativeScreen.tsx';
import { ReplayBadge } from './ReplayBadge.tsx';
import { RestartGrid } from './RestartGrid.tsx';

const client = getOverlayHubClient();
/**
 * The session payload as last injected. Patches build on it, so settings add up within a test
 * until beforeEach starts again from the defaults.
 */
let session: SessionPayload;
/**
 * Counts up and is never reset, so that each test runs in a session of its own and nothing tied to
 * the session before it carries over.
 */
let sessionNum = 0;

/**
 * Merges the settings into the scene so far and lays the patch over the session, then injects the
 * whole payload. flushSync has React commit what the injection sets before the wait for frames
 * begins.
 */
async function set(settings: ScenePatch, patch: Partial<SessionPayload> = {}): Promise<void> {
  const sceneConfig = mergeSceneConfig(session.sceneConfig ?? defaultSceneConfig, settings);
  session = { ...session, ...patch, sceneConfig };
  flushSync(() => client.injectPayload('session', session));
  await drawn();
}

/**
 * Starts from the demo payload at every call, so the focus isn't remembered: a call without a
 * second argument takes the camera off the car that an earlier call gave.
 */
async function direct(replay: ReplayState, focusedCarIdx: number | null = null): Promise<void> {
  const { director } = demoTopicPayload;
  const payload = { ...director, focusedCarIdx, replay: { ...director.replay, state: replay } };
  flushSync(() => client.injectPayload('director', payload));
  await drawn();
}

/**
 * Replaces the whole field: the first flag goes to carIdx 0, which shows as car 1, and so on. Each
 * car is a hundredth of a lap behind the one before it, which gives them a clear order on the
 * track.
 */
async function flags(...shown: CarFlag[]): Promise<void> {
  const cars = shown.map((carFlag, index) => simCar(index, { carFlag, lapDistPct: 0.5 - index / 100 }));
  flushSync(() => client.injectPayload('standings', { cars }));
  await drawn();
}

/**
 * Fires the timers that fall due within this time at once, and then lets React draw what they
 * changed. Timers that are set only by that drawing have to wait for the next call.
 */
async function wait(ms: number): Promise<void> {
  vi.advanceTimersByTime(ms);
  await drawn();
}

/**
 * One pass isn't enough, as an effect can set state that needs another drawing.
 * requestAnimationFrame isn't among the faked functions, so these frames pass in real time and
 * leave the fake clock where it is.
 */
async function drawn(): Promise<void> {
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

/**
 * Mounts the overlay and returns a reader that queries the page anew at each call, so it follows
 * elements that come and go. The texts are joined with a space in document order, not in the order
 * of the selectors; nothing found reads as an empty string.
 */
function open(key: string, Overlay: ComponentType, slots: string): () => string {
  const { host } = show(
    <OverlayFrame overlayKey={key}>
      <Overlay />
    </OverlayFrame>,
  );
  return () => [...host.querySelectorAll(slots)].map(({ textContent }) => textContent).join(' ');
}

// The clock and the timers are faked by name, so that what isn't listed, such as animation frames,
// goes on for real. The standings are emptied so that no car of the test before serves as an
// earlier reading.
beforeEach(async () => {
  MotionGlobalConfig.skipAnimations = true;
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  client.injectPayload('standings', { cars: [] });
  session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  await set({}, { subSessionId: 58, sessionNum: ++sessionNum, raceControl: null });
});
// The setting is global to the animation library, so it is put back.
afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

/** The first car of the field, in the race. */
async function pit(car: Partial<StandingsCar>): Promise<void> {
  // A second passes between two readings, as the clock of a stop runs on from the time at which a
  // reading came.
  vi.advanceTimersByTime(1000);
  flushSync(() => client.injectPayload('standings', { cars: [simCar(0, car)] }));
  await drawn();
}

test('a stop counts on between two readings, hides during a replay, and comes back', async () => {
  await set({}, { sessionKind: 'race', racePhase: 'racing' });
  await direct('live');
  const times = open('pit-popup', PitPopup, '[data-slot="timing"]');
  const isStopped = true;
  // The car has to be seen on the track first, so that the next reading is an entry into the lane.
  await pit({});
  await pit({ onPitRoad: true, pitTimeSec: 3 });
  expect(times()).toBe('3.0');
  await wait(200);
  expect(times()).toBe('3.2');
  // Without a new reading the count goes on for a short time only: from 3.0 it stops at 3.6 and
  // doesn't run up to 8.2.
  await wait(5000);
  expect(times()).toBe('3.6');
  await pit({ onPitRoad: true, pitTimeSec: 12, pitBoxTimeSec: 4, isStopped });
  expect(times()).toBe('12.0 4.0');
  // The card stays for a moment when a replay begins: it is still there after 900 ms and gone
  // after 1000 ms.
  await direct('playing');
  await wait(900);
  expect(times()).not.toBe('');
  await wait(100);
  expect(times()).toBe('');
  await direct('live');
  // The cars come back a moment later than the picture.
  expect(times()).toBe('');
  await wait(1500);
  expect(times()).not.toBe('');
});

// Nine cars stop at once and twelve cards are allowed, yet two are shown: here the room sets the
// limit, not maxCards.
test('the tall cards of a league leave the middle of the picture free', async () => {
  const pitPopup = { maxCards: 12 };
  const overlayThemes = { 'pit-popup': 'norvane' };
  await set({ pitPopup, overlayThemes }, { sessionKind: 'race', racePhase: 'racing' });
  await direct('live');
  const tabs = open('pit-popup', PitPopup, '.nv-pit-tab small');
  const everyone = async (car: Partial<StandingsCar>) => {
    const cars = Array.from({ length: 9 }, (_, index) => simCar(index, car));
    flushSync(() => client.injectPayload('standings', { cars }));
    await drawn();
  };
  await everyone({});
  await everyone({ onPitRoad: true, pitTimeSec: 3 });
  // The drawing of this theme is loaded on demand, so the check is repeated. While timers are
  // faked, vi.waitFor also moves the fake clock on by its interval at each try. As long as no tab
  // is there match gives null, which fails the length check and leads to another try.
  await vi.waitFor(() => drawn().then(() => expect(tabs().match(/STOP 1/g)).toHaveLength(2)), {
    timeout: 10_000,
  });
});

test('arranged it shows two stops, and as many as there may be where its room is measured', async () => {
  await set({ pitPopup: { maxCards: 4 } });
  const cards = (isMeasured: boolean) => {
    const Full = () => (
      <FullSamplesContext value={isMeasured}>
        <ForcedOverlay overlayKey="pit-popup">
          <PitPopup />
        </ForcedOverlay>
      </FullSamplesContext>
    );
    // Counts times, not cards, and a card can have two of them. That is why the two counts are
    // compared: four cards of the same mix have twice as many as two. An empty page can't pass, as
    // splitting an empty text still gives one piece, and 1 isn't 2 * 1.
    return open('pit-popup', Full, '[data-slot="timing"]')().split(' ').length;
  };
  expect(cards(true)).toBe(2 * cards(false));
});

test('the operator calls up the last stop of the car in the picture, also with the news off', async () => {
  await set(
    { features: { 'pit-popup': true }, popups: { pit: false } },
    { sessionKind: 'race', racePhase: 'racing' },
  );
  // The camera has to be on car 0, as the cue names no car of its own.
  await direct('live', 0);
  const card = open('pit-popup', PitPopup, '[data-slot="headerTitle"], [data-slot="timing"]');
  // The car isn't in the lane; the stop is known from its last times alone. With popups.pit off
  // nothing shows until the cue.
  await pit({ pitStopCount: 2, lastPitLaneSec: 31.4, lastPitBoxSec: 12.2 });
  expect(card()).toBe('');
  await set({ overlayCues: { 'pit-popup': { mode: 'hold', nonce: 1 } } });
  expect(card()).toBe('Stop 2 31.4 12.2');
  // A drive to the garage has no number.
  await set({ overlayCues: { 'pit-popup': { mode: 'hold', nonce: 1 } } }, { sessionKind: 'practice' });
  expect(card()).toBe('Pit lane 31.4 12.2');
});

const penalties = () => open('penalty', PenaltyCard, '[data-slot="carNumber"], [data-slot="reason"]');

test('a flag shown to a car is news for its time; one that it carries already, and a blue one, are none', async () => {
  const card = penalties();
  // The first reading is the starting point: the black flag in it was there before and is no news,
  // and it stays none in the next one.
  await flags('black', 'none', 'none');
  expect(card()).toBe('');
  await flags('black', 'meatball', 'blue');
  expect(card()).toBe('2 Repairs required');
  // The card stands for 5.5 s: it is still there at 5499 ms and gone one millisecond later.
  await wait(5499);
  expect(card()).toBe('2 Repairs required');
  await wait(1);
  expect(card()).toBe('');
});

test('of many penalties the last four are shown, and none once another session begins', async () => {
  const card = penalties();
  await flags('none', 'none', 'none', 'none', 'none');
  // Five cars get a flag in the same reading. Car 1 is the oldest of them and drops out, as there
  // is room for four.
  await flags('dsq', 'dsq', 'dsq', 'dsq', 'warning');
  expect(card()).toBe('2 Disqualified 3 Disqualified 4 Disqualified 5 Warning');
  await set({}, { sessionNum: ++sessionNum });
  expect(card()).toBe('');
});

test('with the news off the operator still calls up a penalty', async () => {
  const card = penalties();
  await set({ features: { penalty: true }, popups: { penalty: false } });
  await flags('none', 'none');
  // Nothing is shown, but the flag is remembered: the cue below finds it without a new reading.
  await flags('none', 'black');
  expect(card()).toBe('');
  await set({ overlayCues: { penalty: { mode: 'hold', nonce: 1 } } });
  expect(card()).toBe('2 Black flag');
  // Just the fields that the card needs, hence the cast of the block. A penalty from the log of
  // race control can be called up as well as a flag.
  const given = { seq: 3, type: 'endOfLine', carIdx: 0, carNumber: '1', driverName: 'A', cleared: false };
  await set({}, { raceControl: { penalties: [given] } as unknown as RaceControlBlock });
  expect(card()).toContain('1 End of the line');
  await set({}, { raceControl: null });
});

test('a penalty that is on air has one card, also when the operator calls it up', async () => {
  const card = penalties();
  await set({ features: { penalty: true }, popups: { penalty: true }, overlayCues: {} });
  await flags('none', 'none');
  await flags('meatball', 'black');
  // The cue asks for a penalty that already has its card. Two matches, one for each car, show that
  // no third card was added.
  await set({ overlayCues: { penalty: { mode: 'hold', nonce: 2 } } });
  expect(card().match(/Black flag|Repairs/g)).toHaveLength(2);
});

/** The log of race control after these have been added. */
let said: RaceControlBlock;
/**
 * Adds penalties and cues to the log but replaces the local yellows, as these are a state and not
 * a list of events. lastSeq grows by the number of entries added, so callers must number new ones
 * from said.lastSeq + 1 without a gap, across penalties and cues together.
 */
async function say(items: Partial<Pick<RaceControlBlock, 'penalties' | 'cues' | 'localYellows'>>) {
  const { penalties, cues } = said;
  said = {
    ...said,
    ...items,
    penalties: [...penalties, ...(items.penalties ?? [])],
    cues: [...cues, ...(items.cues ?? [])],
    lastSeq: said.lastSeq + (items.penalties?.length ?? 0) + (items.cues?.length ?? 0),
  };
  await set({}, { raceControl: said });
}
/**
 * The seq also serves as car number and in the driver's name, so a text on the screen leads back
 * to its entry: seq 7 reads Ann Driver7.
 */
const penalty = (seq: number, patch: Partial<PenaltyRecord> = {}): PenaltyRecord => ({
  seq,
  carIdx: seq,
  custId: seq,
  carNumber: String(seq),
  driverName: `Ann Driver${seq}`,
  type: 'timePenalty',
  seconds: 5,
  laps: null,
  reason: 'jump start',
  source: 'auto',
  sessionTime: 1,
  lap: 7,
  at: 1,
  cleared: false,
  revision: 1,
  ...patch,
});
const cue = (seq: number, kind: 'safetyCar' | 'safetyCarIn' | 'red' | 'chequered') => ({
  seq,
  kind,
  lap: 8,
  sessionTime: 1,
  at: 1,
});

/**
 * Opens the card with a log that already holds one penalty, waits until the theme draws, and hands
 * over an empty card. The number of entries made on the way varies, so tests have to read
 * said.lastSeq afterwards instead of counting on a fixed number.
 */
async function openRaceControl(themeId: string, slots: string): Promise<() => string> {
  said = {
    epoch: 1,
    sessionKey: '',
    lastSeq: 1,
    penalties: [penalty(1)],
    cues: [],
    localYellows: [],
    raceTime: null,
  };
  await set({ overlayThemes: { penalty: themeId } }, { raceControl: said, announcement: null });
  const shown = open('penalty', PenaltyCard, slots);
  // The drawing of a league comes by itself.
  await vi.waitFor(async () => {
    await drawn();
    // A new call at each try, so that a fresh one is there whenever the drawing is ready; an
    // earlier one may have had its time by then.
    await say({ cues: [cue(said.lastSeq + 1, 'red')] });
    expect(shown()).not.toBe('');
  }, 10_000);
  // Lets the calls made while waiting run out, so that they don't mix with those of the test.
  await wait(10_000);
  expect(shown()).toBe('');
  return shown;
}

/** A way out takes a few frames, and a busy machine its time. */
const leaves = (check: () => void) => vi.waitFor(() => drawn().then(check), { timeout: 10_000 });

test('the Ferro cup stacks what race control says, the newest on top', async () => {
  const shown = await openRaceControl('ferro-signal', '.ferro-rc-words, [data-slot="reason"]');
  const seq = said.lastSeq;
  // The chequered flag is the newest entry but has no place in the expected text; the safety car
  // stands on top of the penalty.
  await say({ penalties: [penalty(seq + 1)], cues: [cue(seq + 2, 'safetyCar'), cue(seq + 3, 'chequered')] });
  const fine = `Ann Driver${seq + 1}Lap 7 · JUMP START 5 s time penalty`;
  // The time and its unit are held together by a no-break space, which is turned into a plain one
  // for the comparison.
  expect(shown().replace('\u00a0', ' ')).toBe(`Safety carLap 8 ${fine}`);
  // The dash parts the announcement into a title and a detail. They are separate elements, so
  // their texts meet without a space. The announcement goes on top of the stack.
  await set({}, { announcement: 'Race stopped - wait in the pit lane' });
  expect(shown()).toMatch(/^Race stoppedwait in the pit lane Safety car/);
  await say({ cues: [cue(seq + 4, 'safetyCarIn')] });
  await leaves(() => expect(shown()).not.toContain('Ann Driver'));
  // Calls run out after their time, while the announcement stays as long as the session carries
  // it.
  await wait(10_000);
  await leaves(() => expect(shown()).toMatch(/^Race stopped.*pit lane$/));
});

test('a penalty that is called up in the Ferro cup tells of itself, and of the lap on which it was given', async () => {
  const shown = await openRaceControl('ferro-signal', '.ferro-rc-words, [data-slot="reason"]');
  await set({ features: { penalty: true } });
  await say({ penalties: [penalty(said.lastSeq + 1)] });
  // The penalty has to go off the air first, so that what is read below comes from the cue.
  await wait(10_000);
  await leaves(() => expect(shown()).toBe(''));
  // The laps remaining change as well, but the card has to keep to lap 7 from the record.
  await set({ overlayCues: { penalty: { mode: 'hold', nonce: 3 } } }, { sessionLapsRemaining: 1 });
  expect(shown()).toMatch(/Lap 7 · JUMP START 5\ss time penalty$/);
});

test.each(['ferro-signal', 'norvane'])(
  'an announcement is told once in %s: by the crawl, or else by race control’s card',
  async (themeId) => {
    await set({ overlayThemes: { penalty: themeId } }, { announcement: null });
    // Both overlays stand under one CoverProvider, as on a shared page, so that the card can give
    // way to the crawl. With the crawl hidden the card has to tell the announcement itself.
    const { host } = show(
      <CoverProvider>
        <OverlayFrame overlayKey="penalty">
          <PenaltyCard />
        </OverlayFrame>
        <OverlayFrame overlayKey="stewards">
          <StewardsCrawl />
        </OverlayFrame>
      </CoverProvider>,
    );
    const card = () => host.querySelector('.penalties, .nv-rc');
    await set({ layout: { stewards: { hidden: true } } }, { announcement: 'Race stopped' });
    await leaves(() => expect(card()?.textContent).toMatch(/race stopped/i));
    await set({ layout: { stewards: { hidden: false } } });
    await leaves(() => expect(card()).toBeNull());
    expect(host.querySelector('.stewards')?.textContent).toContain('Race stopped');
  },
);

test('an announcement that the crawl tells in a source of its own is on no second card', async () => {
  const { obsSources } = demoTopicPayload.session;
  // Names the overlays that have a source of their own. Called without arguments it leaves none.
  const sources = (...overlays: string[]) => ({ obsSources: { ...obsSources, overlays } });
  await set({ overlayThemes: { penalty: 'ferro-signal' } }, { announcement: 'Race stopped', ...sources() });
  // The crawl isn't mounted here, so the card can know of it from the session alone: it has to be
  // listed among the sources and switched on as a feature. With the feature off again the card
  // takes the announcement back.
  const shown = open('penalty', PenaltyCard, '.ferro-rc-words');
  await leaves(() => expect(shown()).toMatch(/race stopped/i));
  await set({ features: { stewards: true } }, sources('stewards', 'penalty'));
  await leaves(() => expect(shown()).toBe(''));
  await set({ features: { stewards: false } });
  await leaves(() => expect(shown()).toMatch(/race stopped/i));
});

test('the Norvane set shows one call of race control after the other, without those taken back', async () => {
  const shown = await openRaceControl('norvane', '.nv-rc-title, .nv-rc-detail');
  // Read after the opening, as that has added an unknown number of calls. The first penalty below
  // is marked as cleared and never comes up; the second one and the safety car follow each other,
  // 8 s each.
  const seq = said.lastSeq;
  const since = { since: 3, sector: 2, sectorCount: 3 };
  const car = { carIdx: 4, carNumber: '4', driverName: 'B', kind: 'stopped', lapDistPct: 0.4 } as const;
  await say({
    penalties: [penalty(seq + 1, { cleared: true }), penalty(seq + 2)],
    cues: [cue(seq + 3, 'safetyCar')],
    localYellows: [{ ...since, turn: 'T4', cars: [car] }],
  });
  expect(shown()).toBe(`5 second penalty ${seq + 2}Ann Driver${seq + 2} · JUMP START`);
  await wait(8000);
  // The reason is put together from the local yellow: the stopped car in it and its turn, T4,
  // which reads as Turn 4.
  expect(shown()).toBe('Safety car Deployed · car stopped at Turn 4');
  await wait(8000);
  expect(shown()).toBe('');
  await say({ cues: [cue(seq + 4, 'safetyCarIn')] });
  expect(shown()).toBe('Safety car In this lap');
  // What was called before is over with it, and doesn't stay for its time.
  await say({ cues: [cue(seq + 5, 'red')] });
  await vi.waitFor(() => drawn().then(() => expect(shown()).toBe('Red flag Race suspended')), 4000);
  // The red flag has its own 8 s from when it came up, and the call that it pushed out doesn't
  // return.
  await wait(8000);
  expect(shown()).toBe('');
});

test.each([
  ['ferro-signal', '.ferro-rc-words'],
  ['norvane', '.nv-rc-detail, .nv-rc-lap'],
])('outside races a penalty has no lap, as everybody drives laps of his own: %s', async (themeId, slots) => {
  const shown = await openRaceControl(themeId, slots);
  // The total of laps and the leader's lap 4 are there to tempt: with a lap of null in the
  // penalty, neither of them may be shown in its place.
  await set({}, { sessionKind: 'qualifying', sessionLapsTotal: 12, sessionLapsRemaining: null });
  flushSync(() => client.injectPayload('standings', { cars: [simCar(0, { position: 1, lap: 4 })] }));
  await say({ penalties: [penalty(said.lastSeq + 1, { lap: null })] });
  expect(shown()).toContain('JUMP START');
  expect(shown()).not.toMatch(/lap/i);
});

test.each([
  ['practice', 'Fastest lap'],
  ['qualifying', 'Provisional pole'],
] as const)('the first of %s is called by what he has: %s', async (sessionKind, label) => {
  const { qualifying } = defaultSceneConfig.showcaller;
  // The block is active but holds no cars, so the first has to be found in the standings, where
  // the one car has a lap of 81 s.
  const block = { active: true, mode: 'on', sectors: 3, cars: [], nextToLine: [], classes: [] };
  await set(
    { showcaller: { enabled: true, qualifying: { ...qualifying, mode: 'on' } } },
    { sessionKind, racePhase: 'racing' },
  );
  flushSync(() => client.injectPayload('showcaller', { v: 1, sessionKey: '', qualifying: block }));
  flushSync(() => client.injectPayload('standings', { cars: [simCar(0, { bestLapTimeSec: 81 })] }));
  const board = open('qualifying-status', QualifyingStatus, '.qual-pole .ses-label');
  await leaves(() => expect(board()).toBe(label));
});

test('the pole is that of the driver who drove the lap, also once a team-mate has taken over', async () => {
  // The same car and the same 81 s as in the standings, but another driver: custId 9 drove the lap
  // and 10 sits in the car now. The board has to take the name from here.
  const driven = { carIdx: 0, carNumber: '1', driverName: 'Ada Pole', custId: 9, bestLapSec: 81, atLap: 3 };
  await set({}, { sessionKind: 'qualifying', racePhase: 'racing', driverBests: [driven] });
  const car = simCar(0, { bestLapTimeSec: 81, driverName: 'Bo Mate', custId: 10 });
  flushSync(() => client.injectPayload('standings', { cars: [car] }));
  const board = open('qualifying-status', QualifyingStatus, '.qual-pole');
  await leaves(() => expect(board()).toContain('Pole'));
  expect(board()).toContain('Ada');
});

test('a replay of qualifying isn’t called live', async () => {
  await set({}, { sessionKind: 'qualifying', racePhase: 'racing' });
  const head = open('qualifying-status', QualifyingStatus, '.qual-head');
  // The badge and the title are separate elements, so their texts meet without a space.
  await leaves(() => expect(head()).toBe('LiveQualifying'));
  await direct('playing');
  await leaves(() => expect(head()).toBe('Qualifying'));
  // beforeEach doesn't reset the director, so the replay would go on into the next test.
  await direct('live');
});

test.each([
  ['ferro-signal', '.ferro-rc-words'],
  ['norvane', '.nv-rc-title'],
])('calls of race control leave as soon as their news are switched off: %s', async (themeId, slots) => {
  const shown = await openRaceControl(themeId, slots);
  await say({ cues: [cue(said.lastSeq + 1, 'safetyCar')] });
  expect(shown()).toContain('Safety car');
  // Switched off while the call is still on the air, which has to end it and not just hold back
  // the next one.
  await set({ popups: { penalty: false } });
  await leaves(() => expect(shown()).toBe(''));
});

test.each([
  ['the race has ended behind the pace car', 'checkered', 3],
  ['the field races again, also while it is held', 'green', 4],
] as const)('the line-up for the restart is gone once %s', async (_, ending, paceMode) => {
  const flag = (shown: SimFlag) =>
    flushSync(() => client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: shown }));
  // The caution and the pacing come before the overlay opens; oneToGreen then changes while it is
  // watching.
  flag('caution');
  await set({}, { sessionKind: 'race', racePhase: 'racing', paceMode: 3, oneToGreen: false });
  const lanes = open('restart-grid', RestartGrid, '.restart-row');
  // Two lanes of two: cars 0 and 1 form the first row, cars 2 and 3 the second.
  const cars = [0, 1, 2, 3].map((index) => simCar(index, { paceLine: index % 2, paceRow: index >> 1 }));
  flushSync(() => client.injectPayload('standings', { cars }));
  await set({}, { oneToGreen: true });
  // Four steps instead of one of 4 s, so that React draws in between and timers set by a drawing
  // get their turn.
  for (let step = 0; step < 4; step++) await wait(1000);
  expect(lanes()).not.toBe('');
  // The operator holds the line-up from here on, so its end below has to win over the cue as well.
  await set({
    features: { 'restart-grid': true },
    overlayCues: { 'restart-grid': { mode: 'hold', nonce: 1 } },
  });
  flag(ending);
  await set({}, { oneToGreen: false, paceMode });
  await wait(1000);
  expect(lanes()).toBe('');
});

test('the badge tells of a replay that plays, then for four seconds that the picture is live', async () => {
  await direct('live');
  const badge = open('replay-badge', ReplayBadge, '[data-slot="headerTitle"]');
  // Injects the state again even when it is the same, which must not start the waiting time anew:
  // 599 ms and 1 ms of playing add up to the 600 ms that the badge needs.
  const after = async (state: ReplayState, ms: number) => {
    await direct(state);
    await wait(ms);
    return badge();
  };
  await wait(600);
  // A pause that no playing came before isn't a replay.
  expect(await after('paused', 600)).toBe('');
  expect(await after('playing', 599)).toBe('');
  expect(await after('playing', 1)).toBe('REPLAY');
  // Once the badge is up, a pause keeps it.
  expect(await after('paused', 600)).toBe('REPLAY');
  expect(await after('live', 600)).toBe('LIVE');
  expect(await after('live', 4000)).toBe('');
  // A replay of 300 ms is too short for the badge, and so no LIVE follows it either.
  expect(await after('playing', 300)).toBe('');
  expect(await after('live', 5000)).toBe('');
  expect(await after('playing', 600)).toBe('REPLAY');
  await set({}, { subSessionId: session.subSessionId + 1 });
  expect(badge(), 'the next session begins behind it').toBe('REPLAY');
  // 600 ms until LIVE and its four seconds are over within 5 s, so the next step begins without a
  // badge.
  await after('live', 5000);
  // The pause is cut short by the change of session before it has lasted 600 ms; it must not bring
  // up REPLAY, nor LIVE afterwards.
  await after('paused', 300);
  await set({}, { subSessionId: session.subSessionId + 2 });
  expect(badge(), 'a jump into the next session').toBe('');
  expect(await after('live', 600)).toBe('');
});

test('the cars around follow the camera once it stays, and make way for a caution', async () => {
  await flags('none', 'none', 'none', 'none', 'none', 'none', 'none');
  await direct('live', 3);
  const rows = open('relative', RelativeScreen, '[data-slot="carNumber"]');
  await drawn();
  // Focus 3 is car 4, with two cars ahead of it and two behind.
  expect(rows()).toBe('2 3 4 5 6');
  // The camera looks at car 1 for 200 ms and goes back, which is too short to move the rows.
  await direct('live', 0);
  await wait(200);
  await direct('live', 3);
  await wait(300);
  expect(rows()).toBe('2 3 4 5 6');
  // Without a car in the picture the rows stay with the last one, however long that lasts here.
  await direct('live', null);
  await wait(700);
  expect(rows()).toBe('2 3 4 5 6');
  await direct('live', 6);
  await wait(250);
  // 250 ms are enough to follow. Car 7 is the last of the field, so it has two cars ahead and none
  // behind.
  expect(rows()).toBe('5 6 7');
  flushSync(() => client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: 'caution' }));
  await drawn();
  expect(rows()).toBe('');
});
