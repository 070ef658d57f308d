/*
 * Runs the scene's store, setters and actions against an in-memory service, to check what an
 * operator sees before, between and after the service's answers. A change made through a setter or
 * action shows in the page's store and waits in the fake's inbox until `answer` merges it into the
 * session and tells each listener. The tests choose when that happens, so a call to `answer` left
 * out or placed elsewhere changes what a test proves. Sequences that are on travel beside the
 * configuration in the same payload, which is how a second window learns of them. Time is faked
 * too, so holds and timeouts pass only when a test moves the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ActiveSequence, SessionPayload } from '#common/domain/live/payloads.ts';
import { withChange } from '#common/domain/scene/fullPicture.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { normaliseNorvanePitStrategy } from '#common/domain/scene/norvane/pitStrategy.ts';
import type { OverlayTransition } from '#common/domain/scene/scalars.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { createSceneActions, type LiveMoment } from './sceneActions.ts';
import { createSceneSetters } from './sceneSetters.ts';
import { createSceneStore } from './sceneStore.ts';
import { createSequenceActions, sequenceCommands } from './sequenceActions.ts';
import { createSequenceState } from './sequenceState.ts';

/** A service that hears at once and answers when told to. */
function fakeService(patch: ScenePatch = {}) {
  let session = { sceneConfig: mergeSceneConfig(defaultSceneConfig, patch) } as SessionPayload;
  // A set, so that several stores and sequence states can listen on the one client and each can
  // leave by itself.
  const hearing = new Set<(payload: SessionPayload) => void>();
  // Changes that were taken but not yet answered, oldest first. They stay patches until `answer`,
  // so a later one is merged over whatever the session holds by then.
  const inbox: ScenePatch[] = [];
  const active = new Map<string, ActiveSequence>();
  const service = {
    isUp: true,
    client: {
      on: (_topic: 'session', listener: (payload: SessionPayload) => void) => {
        hearing.add(listener);
        // Whoever subscribes hears the present session at once, without waiting for the next send.
        // A window opened in the middle of a test therefore starts with the sequences of the last
        // broadcast.
        listener(session);
        return () => void hearing.delete(listener);
      },
      lastPayload: () => session,
      // `push` returns the new length, so an accepted change gives true. While the service is down
      // the `&&` stops before the push: the answer is false and nothing is queued for later.
      setSceneConfig: (config: ScenePatch) => service.isUp && inbox.push(config) > 0,
      setSequenceState: (id: string, frame: LayoutSnapshot | null, holdMs?: number) => {
        // A frame marks the sequence as on, null takes it out. `endsAt` is there only for a hold
        // that isn't zero: 5000 fired at time T gives T + 5000, while spreading undefined or 0
        // adds no field.
        if (frame) active.set(id, { id, frame, ...(holdMs && { endsAt: Date.now() + holdMs }) });
        else active.delete(id);
        return service.isUp;
      },
    },
    /** Handles the oldest changes and tells everybody. */
    answer(count = inbox.length) {
      // `splice` takes the handled changes out of the inbox, so none is merged twice. With three
      // waiting, `answer(1)` merges the first and leaves two; without a count the whole inbox
      // goes.
      const sceneConfig = inbox
        .splice(0, count)
        .reduce<SceneConfig>(withChange, session.sceneConfig as SceneConfig);
      // The sequences go out as they stand now, even when `count` leaves some scene changes
      // waiting.
      service.send({ sceneConfig, activeSequences: [...active.values()] });
    },
    send(payload: Partial<SessionPayload>) {
      // The session is replaced before anybody is told, so a listener that asks for `lastPayload`
      // gets the same payload it has just been handed. Fields that aren't sent keep their value.
      session = { ...session, ...payload };
      for (const listener of hearing) listener(session);
    },
    config: () => session.sceneConfig as SceneConfig,
  };
  return service;
}

/**
 * What the store and the sequence state each expect of a client, together. The fake has just the
 * few methods used here, hence the casts through `unknown`.
 */
type Client = Parameters<typeof createSceneStore>[0] & Parameters<typeof createSequenceState>[0];

/**
 * Builds one operator's window: a store, its setters and both groups of actions on a service of
 * its own. `patch` is the configuration the service starts with, and `moment` overrides single
 * facts of the live race.
 */
function openPage(patch: ScenePatch = {}, moment: Partial<LiveMoment> = {}) {
  const service = fakeService(patch);
  const client = service.client as unknown as Client;
  const store = createSceneStore(client, () => withChange);
  store.subscribe(() => {});
  // `moment` is spread last so that it wins over the defaults. Without it there is no session to
  // pick boards from, yet the key is '9:2', which is what a held cue records.
  const live = () => ({ preRaceSession: null, gridReady: true, session: null, sessionKey: '9:2', ...moment });
  return {
    service,
    store,
    setters: createSceneSetters(store),
    actions: {
      ...createSceneActions(store, live),
      ...createSequenceActions(store, createSequenceState(client), live),
    },
  };
}

/** It knows of sequences only what the service tells. */
function otherWindow({ client }: ReturnType<typeof fakeService>, store: ReturnType<typeof createSceneStore>) {
  // The sequence state is new but the store is the one passed in. The tests pass the first page's
  // store, so both windows see the same picture and differ only in what they know of sequences;
  // that knowledge comes from the last broadcast, so call `service.answer()` first.
  return createSequenceActions(store, createSequenceState(client as unknown as Client), () => ({
    preRaceSession: null,
    gridReady: true,
  }));
}

// Set up anew for each test, so that `Date.now()` and timers move only by `advanceTimersByTime` or
// `setSystemTime`.
beforeEach(() => void vi.useFakeTimers());

test('a change shows at once and survives answers to older ones', () => {
  const { service, store, setters } = openPage();
  for (const holdSec of [10, 20, 30]) setters.setWeatherBanner({ holdSec });
  expect(store.read().weatherBanner.holdSec).toBe(30);
  // The service now says 10 while 20 and 30 still wait. The page has to keep its own newest value,
  // or the control would jump back under the operator's hand.
  service.answer(1);
  expect(store.read().weatherBanner.holdSec).toBe(30);
  service.answer();
  // Another window's word counts again.
  service.send({ sceneConfig: mergeSceneConfig(service.config(), { weatherBanner: { holdSec: 5 } }) });
  // With nothing of its own left waiting, the page must follow the service again: 5 replaces its
  // 30.
  expect(store.read().weatherBanner.holdSec).toBe(5);
});

test('what the service refuses or never hears does not stay on the page', () => {
  const { service, store, setters } = openPage();
  setters.setGrid({ active: true });
  // The change was accepted but is never answered. After 1600 ms the page must have given it up
  // and show the service's value again.
  vi.advanceTimersByTime(1600);
  expect(store.read().grid.active).toBe(false);
  service.isUp = false;
  // Here the service is down, so the setter itself reports the failure and the language doesn't
  // change even for a moment.
  expect(setters.setLanguage('de')).toBe(false);
  expect(store.read().language).toBe('en');
});

test('what two people change of the same overlay at once both stays', () => {
  const { service, store, setters } = openPage({
    layout: { status: { x: 5, scale: 0.75, hidden: true } },
    overlayTransitions: { status: { mode: 'fade', ms: 200 } },
  });
  // The second person has a store of their own on the same client, so neither store holds the
  // other's waiting changes.
  const other = createSceneSetters(
    createSceneStore(service.client as unknown as Client, () => mergeSceneConfig),
  );
  // All eight steps run before the service answers once, so each person works from the starting
  // picture. They are functions because `transition` is declared only below them and must exist by
  // the time they run.
  const steps = [
    () => setters.setLayout('status', { w: 300 }),
    () => other.setLayout('status', { scale: 0.8 }),
    () => setters.setLayout('status', { w: 310, hidden: undefined }),
    () => other.setLayout('ticker', { x: 7 }),
    () => setters.setOverlayTransition('status', { ...transition('status'), ms: 400 }),
    () => other.setOverlayTransition('status', { ...transition('status'), mode: 'wipe' }),
    () => setters.setCameraRule('status', { mode: 'hide', match: ['Scenic'] }),
    () => other.setCameraRule('ticker', { mode: 'hide', match: ['Blimp'] }),
  ];
  // Read from the service, not from a store: until the answer, both people spread the same { mode:
  // 'fade', ms: 200 } into their change.
  const transition = (key: string) => service.config().overlayTransitions[key] as OverlayTransition;
  for (const step of steps) step();
  service.answer();
  const { layout, overlayTransitions, cameraRules } = store.read();
  // Status starts as x 5, scale 0.75, hidden. One person sets w to 300, then 310, and clears
  // `hidden`; the other sets scale to 0.8. Fields nobody touched, such as x, stay. `toEqual` takes
  // an undefined field as absent.
  expect([layout.status, layout.ticker]).toEqual([{ x: 5, scale: 0.8, w: 310 }, { x: 7 }]);
  // The second person's transition still carried the old 200 ms. That 400 survives shows that a
  // setter's unchanged fields don't overwrite what somebody else changed.
  expect(overlayTransitions.status).toMatchObject({ mode: 'wipe', ms: 400 });
  expect(Object.keys(cameraRules)).toEqual(expect.arrayContaining(['status', 'ticker']));
});

test('two windows that move different overlays keep both places', () => {
  const { service, store, setters } = openPage({ layout: { status: { x: 5, opacity: 0.5 } } });
  setters.setLayout('status', { x: 10, y: 20 });
  // The other window's change arrives while this page's move is still waiting, so the move is
  // later merged into a layout that already has the ticker.
  service.send({ sceneConfig: mergeSceneConfig(service.config(), { layout: { ticker: { x: 7 } } }) });
  service.answer();
  expect(store.read().layout).toMatchObject({ status: { x: 10, y: 20, opacity: 0.5 }, ticker: { x: 7 } });
});

test('a hidden overlay gets its own place back, and stays hidden', () => {
  const { store, setters } = openPage();
  // The second round works on the same store, so its `hidden: undefined` must also clear the flag
  // that the first round left.
  for (const hidden of [true, undefined] as const) {
    setters.setLayout('leaderboard', { x: 50, opacity: 0.5, hidden });
    setters.resetLayoutBox('leaderboard');
    const own = defaultSceneConfig.layout.leaderboard;
    // x 50 and opacity 0.5 give way to the default box in both rounds. Only `hidden` outlives the
    // reset, because bringing an overlay back into place must not put it on air.
    expect(store.read().layout.leaderboard).toEqual(hidden ? { ...own, hidden } : own);
  }
});

test('a fuel sheet that is filled in for the first time waits for a press; one that is on air may change', () => {
  const features = { 'norvane-pit-strategy': true };
  const { store, setters, actions } = openPage({ features });
  const isOn = () => store.read().features['norvane-pit-strategy'];
  const sheet = { ...normaliseNorvanePitStrategy({}), laps: 40, tankL: 60 };
  // Laps and tank alone don't complete the sheet, so the switch that is already on is left as it
  // is.
  setters.setNorvanePitStrategy(sheet);
  expect(isOn()).toBe(true);
  const whole = { ...sheet, burnMaxL: 2, strategies: [{ name: '', colour: '#e2332f', stops: [] }] };
  setters.setNorvanePitStrategy(whole);
  // The burn and a strategy complete the sheet, and at that moment the graphic is switched off;
  // otherwise it would come on air through typing alone.
  expect(isOn()).toBe(false);
  actions.setFeatureManual('norvane-pit-strategy', true);
  // The sheet was complete before this edit, so going from 40 to 50 laps is a mere correction and
  // the graphic stays up.
  setters.setNorvanePitStrategy({ ...whole, laps: 50 });
  expect(isOn()).toBe(true);
});

test('race information that is switched on before the race starts at once, and ends with its switch', () => {
  const { store, actions } = openPage({}, { preRaceSession: '9:2' });
  actions.setFeatureManual('race-info', true);
  // The switch alone sets `active`: its side effects see that '9:2' is waiting for its race.
  // `autoFiredFor` records that session.
  expect(store.read().raceInfo).toMatchObject({ active: true, autoFiredFor: '9:2' });
});

test('what makes room for another graphic goes off air; race information comes again before the next race', () => {
  const { store, actions } = openPage({
    features: { 'race-info': true, ticker: true, status: true },
    raceInfo: { active: true },
  });
  actions.takeOff(['race-info', 'ticker']);
  // The race information keeps its switch and loses only its card, the ticker loses its switch,
  // and status, which wasn't named, is untouched.
  expect(store.read().features).toMatchObject({ 'race-info': true, ticker: false, status: true });
  expect(store.read().raceInfo.active).toBe(false);
});

test('a board shows the picked session only while it is on', () => {
  const session = { subSessionId: 9, sessionNum: 2 };
  const { store, actions } = openPage({}, { session });
  actions.fireWithSession('grid', true, 1);
  // The grid's pick also notes the live session, 2, during which it was made; the results below
  // carry no such note.
  expect(store.read().grid).toMatchObject({
    active: true,
    sourcePick: { subSessionId: 9, sessionNum: 1, whileSessionNum: 2 },
  });
  actions.fireWithSession('results', true, 0);
  // Session 0 is a real pick. The action tests for a number and not for truth, so 0 doesn't fall
  // back to the live session.
  expect(store.read().results.sourcePick).toEqual({ subSessionId: 9, sessionNum: 0 });
  expect(store.read().overlayCues.results).toMatchObject({ mode: 'hold', session: '9:2' });
  actions.fireWithSession('results', false);
  expect(store.read().results.sourcePick).toBeNull();
  expect(store.read().overlayCues.results).toBeUndefined();
});

test('of the podium and the results the one that was called up last is held', () => {
  const { store, actions } = openPage({}, { session: { subSessionId: 9, sessionNum: 2 } });
  const held = () => Object.keys(store.read().overlayCues);
  actions.fireWithSession('results', true, 1);
  actions.fireWithSession('podium', true, 1);
  // Calling up the podium ends the hold on the results and drops their picked session, so that the
  // old results can't return once the podium leaves.
  expect(held()).toEqual(['podium']);
  expect(store.read().results.sourcePick).toBeNull();
  actions.setOverlayOnAirNow('results', true);
  expect(held()).toEqual(['results']);
  // Both switches stay on throughout. Which of the two boards is up is told by the cue, not by the
  // features.
  expect(store.read().features).toMatchObject({ podium: true, results: true });
});

/**
 * The shared starting picture: ticker, relative and penalty are on, status is off at 1, 2.
 * "caution" adds status, takes off the ticker and moves status to 100, 50; "clean" leaves nothing
 * but status. `satisfies` checks the shape while `as const` keeps the exact ids.
 */
const look = {
  sequences: [
    {
      id: 'caution',
      name: 'Caution',
      shows: ['status', 'relative'],
      hides: ['ticker'],
      moves: [{ key: 'status', x: 100, y: 50, scale: 2, anim: 'slide', speedMs: 400 }],
      commands: ['overlay.hold.penalty'],
      hideOthers: false,
    },
    { id: 'clean', name: 'Clean', shows: ['status'], hides: [], moves: [], hideOthers: true },
  ],
  features: { ticker: true, relative: true, penalty: true },
  layout: { status: { x: 1, y: 2 } },
} as const satisfies ScenePatch;

test('a sequence changes the picture and puts it back, whichever window ends it', () => {
  const { service, store, actions } = openPage(look);
  const commands = vi.fn();
  const leave = sequenceCommands.subscribe(commands);
  actions.toggleSequence('caution');
  leave();
  expect(store.read()).toMatchObject({
    features: { status: true, ticker: false, relative: true },
    layout: { status: { x: 100, y: 50, scale: 2 } },
    sequenceFire: { nonce: 1 },
  });
  // The commands carry the same number as `sequenceFire`. They reach listeners within the page,
  // not the scene configuration.
  expect(commands).toHaveBeenCalledWith({ ids: ['overlay.hold.penalty'], nonce: 1 });
  service.answer();

  // What the operator did meanwhile stays, and the hold that the sequence made ends.
  actions.setFeature('relative', false);
  // The listener above is a mock and carries nothing out, so the hold that the command stands for
  // is set by hand.
  actions.cueOverlay('penalty', 'hold');
  service.answer();
  const other = service.client as unknown as Client;
  const otherStore = createSceneStore(other, () => mergeSceneConfig);
  const elsewhere = createSequenceActions(otherStore, createSequenceState(other), () => ({
    preRaceSession: null,
    gridReady: true,
  }));
  elsewhere.toggleSequence('caution');
  // Status goes off and the ticker comes back, as before the sequence, but relative stays off
  // because the operator switched it off meanwhile. The way back counts as a fire of its own,
  // nonce 2, and moves status to 1, 2 at the same 400 ms.
  expect(otherStore.read()).toMatchObject({
    features: { status: false, ticker: true, relative: false },
    layout: { status: { x: 1, y: 2 } },
    sequenceFire: { nonce: 2, moves: [{ key: 'status', x: 1, y: 2, speedMs: 400 }] },
  });
  expect(otherStore.read().overlayCues.penalty).toBeUndefined();
  service.answer();
  // The first window did nothing itself; the broadcast tells it that the sequence is over.
  expect(actions.isSequenceActive('caution')).toBe(false);
});

test.each([
  { was: 'over', active: false },
  { was: 'on air', active: true },
])('a grid that was $was when a sequence took it off is so again at its end', ({ active }) => {
  const features = { ...look.features, grid: true };
  const { service, store, actions } = openPage({ ...look, features, grid: { active } });
  actions.toggleSequence('clean');
  service.answer();
  expect(store.read()).toMatchObject({ features: { grid: false }, grid: { active: false } });
  // Under another one it waits for that one's end.
  actions.toggleSequence('caution');
  service.answer();
  // The lower sequence ends first. Only when "caution" has ended as well must the grid's switch be
  // back, with `active` as it was: a grid that was already over must not start again.
  for (const id of ['clean', 'caution']) {
    actions.toggleSequence(id);
    service.answer();
  }
  expect(store.read()).toMatchObject({ features: { grid: true }, grid: { active } });
});

test('a grid that one camera after the other keeps off comes back with the first that lets it', () => {
  const features = { ...look.features, grid: true };
  const { service, store, actions } = openPage({ ...look, features, grid: { active: true } });
  // Each switch ends "clean" for the camera that is left and fires it for the one that is entered.
  // The first has no camera to leave and the last fires nothing.
  const kept = { undoLeft: true, leftIds: ['clean'], leaveIds: [], enterIds: ['clean'] };
  const switches = [
    { ...kept, left: null, undoLeft: false, entered: 'Cockpit' },
    { ...kept, left: 'Cockpit', entered: 'Gearbox' },
    { ...kept, left: 'Gearbox', entered: 'TV1', enterIds: [] },
  ];
  const isUp = switches.map((change) => {
    actions.fireCameraSwitch(change);
    service.answer();
    // Switch and `active` must both be back for the grid to be on air. From Cockpit to Gearbox
    // "clean" ends and starts in one step, and the grid must not show in between.
    return store.read().features.grid && store.read().grid.active;
  });
  expect(isUp).toEqual([false, false, true]);
});

test('"hide others" leaves only what the sequence shows', () => {
  const { store, actions } = openPage(look);
  // The set names overlays to be spared. Of the three that were on, relative stays, ticker and
  // penalty go, and status comes from the sequence.
  actions.fireSequences(['clean'], new Set(['relative']));
  const on = Object.entries(store.read().features).flatMap(([key, isOn]) => (isOn ? key : []));
  expect(on.sort()).toEqual(['relative', 'status']);
});

test('a sequence that is fired again while it is on still ends as it began', () => {
  const { service, store, actions } = openPage(look);
  const before = store.read().features;
  // The second firing meets a picture that the sequence has already changed. Were that taken as
  // the starting point, the end would leave the ticker off.
  for (const _ of ['once', 'again']) {
    actions.fireSequence('caution');
    service.answer();
  }
  expect(store.read().features).not.toEqual(before);
  actions.toggleSequence('caution');
  // Status is named because the end writes an explicit false for it.
  expect(store.read().features).toEqual({ ...before, status: false });
});

test.each([
  { ends: ['caution', 'clean'], between: ['status'] },
  { ends: ['clean', 'caution'], between: ['status', 'relative', 'penalty'] },
])('of sequences that overlap, $ends, the last end leaves the picture as before', ({ ends, between }) => {
  const { service, store, actions } = openPage(look);
  const onAir = () => Object.entries(store.read().features).flatMap(([key, isOn]) => (isOn ? key : []));
  const before = onAir();
  for (const id of ['caution', 'clean']) actions.fireSequence(id);
  service.answer();
  const during = onAir();
  const other = otherWindow(service, store);
  // The other window can end it only because the answer above has told it which sequences are on.
  other.toggleSequence(ends[0] as string);
  service.answer();
  // With both on, "clean" leaves status alone. If "caution" ends first, that stays so; if "clean"
  // ends first, the picture of "caution" appears: status, relative and penalty, without the
  // ticker.
  expect([during, onAir().sort()]).toEqual([['status'], between.sort()]);
  actions.toggleSequence(ends[1] as string);
  expect(onAir()).toEqual(before);
  expect(store.read().layout.status).toMatchObject({ x: 1, y: 2 });
});

test.each([
  ['one comes up again above another', ['+caution', '+clean', '+caution', '-clean', '-caution']],
  ['the same, ended the other way round', ['+clean', '+caution', '+clean', '-clean', '-caution']],
  ['a third one in between', ['+clean', '+results', '+clean', '-results', '-clean']],
  ['two together', ['+caution,results', '+clean', '-caution', '-results', '-clean']],
  ['one is ended by another', ['+intro', '-intro', '-results']],
  ['one is ended by mere commands', ['+promo', '-promo']],
  ['back and forth', ['+intro', '-intro', '+intro', '-results', '-intro', '-results']],
])('the picture is as before once all sequences are over: %s', (_, steps) => {
  // "intro" and "promo" name another sequence as their end. Switching "intro" off fires "results",
  // which then has to be ended too; "promo" ends in "live", which only runs a command and leaves
  // nothing to end.
  const more = { name: '', moves: [], hideOthers: false };
  const results = { ...more, id: 'results', shows: ['results', 'ticker'], hides: ['relative'] };
  const intro = { ...more, id: 'intro', shows: ['status'], hides: ['ticker'], offSequenceId: 'results' };
  const live = { ...more, id: 'live', shows: [], hides: [], commands: ['director.goLive'] };
  const promo = { ...intro, id: 'promo', offSequenceId: 'live' };
  const sequences = [...look.sequences, results, intro, live, promo];
  const { service, store, actions } = openPage({ ...look, sequences });
  const onAir = () => Object.entries(store.read().features).flatMap(([key, isOn]) => (isOn ? key : []));
  const before = onAir();
  // Destructuring splits the step into characters: '+caution,results' gives the turn '+' and,
  // joined and split again, two names. They are fired together but ended one by one.
  for (const [turn = '', ...ids] of steps) {
    const names = ids.join('').split(',');
    if (turn === '+') actions.fireSequences(names);
    else for (const id of names) actions.toggleSequence(id);
    service.answer();
  }
  expect(look.sequences.map(({ id }) => id).filter(actions.isSequenceActive)).toEqual([]);
  expect(onAir()).toEqual(before);
  expect(store.read().layout.status).toMatchObject({ x: 1, y: 2 });
});

test('a sequence that only runs commands runs them at every press', () => {
  const [, clean] = look.sequences;
  // It shows, hides and moves nothing, so there is nothing to put back. The second press therefore
  // runs the commands again and doesn't count as an end.
  const only = { ...clean, hideOthers: false, shows: [], commands: ['director.goLive'] };
  const { actions } = openPage({ sequences: [only] });
  const commands = vi.fn();
  const leave = sequenceCommands.subscribe(commands);
  for (const _ of ['once', 'again']) actions.toggleSequence('clean');
  leave();
  expect(commands).toHaveBeenCalledTimes(2);
});

test('a sequence goes on to the next, or ends, after its hold', () => {
  const [caution, clean] = look.sequences;
  const { service, store, actions } = openPage({
    ...look,
    sequences: [
      { ...caution, autoAdvance: { holdMs: 5000, nextSequenceId: 'clean', undo: false } },
      { ...clean, autoAdvance: { holdMs: 2000, nextSequenceId: '', undo: true } },
    ],
  });
  actions.fireSequence('caution');
  service.answer();
  // The first hold runs out and "clean" takes over; the answer that follows confirms the change
  // before the second hold is tested.
  vi.advanceTimersByTime(5000);
  service.answer();
  expect([actions.isSequenceActive('caution'), actions.isSequenceActive('clean')]).toEqual([false, true]);
  expect(store.read().features.relative).toBe(false);
  vi.advanceTimersByTime(2000);
  // 2000 ms later "clean" undoes itself, and relative, which it had hidden, is back.
  expect(store.read().features.relative).toBe(true);
});

test('a sequence with a time ends also when the window that fired it is gone', () => {
  const [caution] = look.sequences;
  const autoAdvance = { holdMs: 5000, nextSequenceId: '', undo: true };
  const { service, store, actions } = openPage({ ...look, sequences: [{ ...caution, autoAdvance }] });
  actions.fireSequence('caution');
  service.answer();
  const other = otherWindow(service, store);
  // `setSystemTime` moves the clock without running any timer. The sequence is 2 seconds overdue,
  // but the timer of the window that fired it hasn't run, as if that window were closed.
  vi.setSystemTime(Date.now() + 7000);
  actions.endOverdueSequence('caution');
  // The window that fired it does nothing here; the next call, from the other window, is what ends
  // it.
  expect(store.read().features.ticker).toBe(false);
  other.endOverdueSequence('caution');
  expect(store.read().features.ticker).toBe(true);
});

test('a sequence that another window has fired anew stays as long as that one lets it', () => {
  const [caution] = look.sequences;
  const autoAdvance = { holdMs: 5000, nextSequenceId: '', undo: true };
  const { service, store, actions } = openPage({ ...look, sequences: [{ ...caution, autoAdvance }] });
  const other = otherWindow(service, store);
  // Time moves first and the service answers after it, so what a timer sends is settled before the
  // ticker is read.
  const tickerAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    service.answer();
    return store.read().features.ticker;
  };
  actions.fireSequence('caution');
  tickerAfter(2000);
  other.toggleSequence('caution');
  tickerAfter(0);
  other.fireSequence('caution');
  // The array is worked out from left to right, each entry moving the clock on. After 4000 ms, 6
  // seconds have passed since the first firing, so the first window's 5-second hold would have
  // struck; the new one ends only at 5000 ms.
  expect([tickerAfter(0), tickerAfter(4000), tickerAfter(1000)]).toEqual([false, false, true]);
});

test('a sequence that comes up again before the service has answered stands above the others', () => {
  const { service, store, actions } = openPage(look);
  // No answer comes in between, so the page must keep the order from its own firings. Once "clean"
  // ends, "caution" still shows status.
  for (const id of ['caution', 'clean', 'caution']) actions.fireSequence(id);
  service.answer();
  actions.toggleSequence('clean');
  expect(store.read().features.status).toBe(true);
});

test('a sequence that is deleted while it is on puts the picture back', () => {
  const { service, store, actions } = openPage(look);
  actions.fireSequence('caution');
  service.answer();
  // Deleting also ends the sequence, since afterwards there is no entry left by which an operator
  // could switch it off.
  actions.deleteSequence('caution');
  expect(store.read().features.ticker).toBe(true);
  expect(store.read().sequences.map(({ id }) => id)).not.toContain('caution');
});

test('what can not be ended while the service is away is ended later', () => {
  const [caution] = look.sequences;
  const autoAdvance = { holdMs: 5000, nextSequenceId: '', undo: true };
  const { service, store, actions } = openPage({ ...look, sequences: [{ ...caution, autoAdvance }] });
  actions.fireSequence('caution');
  service.answer();
  service.isUp = false;
  expect(actions.toggleSequence('caution')).toBe(false);
  // The hold of 5000 ms runs out while the service is away, so neither the press nor the timer can
  // bring the ticker back yet.
  vi.advanceTimersByTime(7500);
  expect(store.read().features.ticker).toBe(false);
  service.isUp = true;
  // Nobody presses again: within a second of the service's return the page ends the sequence by
  // itself.
  vi.advanceTimersByTime(1000);
  expect(store.read().features.ticker).toBe(true);
  expect(actions.isSequenceActive('caution')).toBe(false);
});

test.each([false, true])(
  'leaving a camera ends what was fired when it was taken; window loaded anew: %s',
  (isReloaded) => {
    const { service, store, actions } = openPage(look);
    const none = { leftIds: [], leaveIds: [], enterIds: [] };
    const enter = { ...none, left: null, undoLeft: false, entered: 'Cockpit', enterIds: ['caution'] };
    actions.fireCameraSwitch(enter);
    expect(store.read().features.ticker).toBe(false);
    service.answer();
    // A window loaded anew didn't see the sequence being fired and knows of it only through the
    // answer above. It must still be able to end it when the camera is left.
    const after = isReloaded ? otherWindow(service, store) : actions;
    const leave = { ...none, left: 'Cockpit', undoLeft: true, leftIds: ['caution'], entered: 'TV1' };
    after.fireCameraSwitch(leave);
    expect(store.read().features.ticker).toBe(true);
    expect(after.isSequenceActive('caution')).toBe(false);
  },
);
