/*
 * Drives a whole hub from outside with race states, operator messages and page connections, and
 * checks its state, its log and what it sends. Each test opens its own hub and moves the clock by
 * hand, so waits of minutes cost nothing. Sockets still work in real time, which is why tests with
 * connected pages wait with `vi.waitFor` or read a frame before they go on.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { StateMessage } from '#common/domain/live/hubMessages.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { studioPlaces, studioTheme } from '#common/domain/scene/studioPlaces.ts';
import { cautionOffer } from '#common/race/raceControlFeed.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { startHub } from '../../../../tests/lib/testHub.ts';
import type { HubOptions } from '../contracts.ts';

/**
 * The hub starts on real timers, and only then are timeouts and the date faked. Intervals and
 * immediates stay real, or the sockets would stand still. What the hub schedules from here on runs
 * only when a test advances the time.
 */
async function openHub(options?: Partial<HubOptions>) {
  const system = await startHub(options);
  onTestFinished(system.stop);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const { hub, lines } = system;
  return {
    ...system,
    // A function, because each change replaces the state: a scene that was read earlier stays as
    // it was.
    scene: () => hub.meta.sceneConfig,
    said: (text: string) => lines.join('\n').includes(text),
  };
}

/**
 * A race under green in session 7:2 with three cars. The patch is laid over it at the top level
 * only, so nested parts such as `replay` must be given whole.
 */
function race(patch: Partial<SimState> = {}): SimState {
  return {
    ...emptySimState(),
    subSessionId: 7,
    sessionNum: 2,
    sessionKind: 'race',
    racePhase: 'racing',
    flag: 'green',
    cars: [0, 1, 2].map((carIdx) => simCar(carIdx)),
    ...patch,
  };
}

test('only a whole starting grid goes on air, unless the operator insists', async () => {
  const { hub, scene, said } = await openHub();
  // The place in the list is the car's index. `[1, null, 2]` leaves the car with index 1 without a
  // slot, which makes 2 of 3 placed; that car has number 2, hence `#2` in the log.
  const lineUp = (slots: (number | null)[], reason: 'partial' | 'raceStarted' | null) =>
    hub.pushState(
      race({
        racePhase: 'pre',
        gridReady: {
          ready: reason === null,
          reason,
          entries: slots.map((slot, carIdx) => ({ carIdx, slot })),
        },
      }),
    );
  lineUp([1, null, 2], 'partial');
  expect(hub.toggleGrid()).toBe(false);
  expect(scene().features.grid, 'nothing is left to come').toBe(false);
  expect(hub.meta.gridRefused).toEqual({ nonce: 1, reason: 'partial', placed: 2, field: 3 });
  expect(said('[grid] START GRID refused: partial, 2/3 placed; no slot: #2')).toBe(true);

  // The session of the grid before must not vouch for this one.
  const pick = { subSessionId: 7, whileSessionNum: 2, sessionNum: 1 };
  hub.setSceneConfig({ grid: { sourcePick: pick } });
  expect(hub.toggleGrid()).toBe(false);
  // The same pick is accepted when it comes together with the order to show the grid; lying in the
  // scene from before, it didn't help the toggle.
  hub.setSceneConfig({ grid: { active: true, sourcePick: pick } });
  expect(scene().grid.active).toBe(true);
  expect(hub.toggleGrid()).toBe(false);

  hub.setSceneConfig({ grid: { active: true } }, { forceGrid: true });
  expect(scene().grid.active).toBe(true);
  hub.setSceneConfig({ grid: { active: false } });
  // Insisting was enough for a partial grid just now. A race that has started is a reason that
  // can't be forced, so the same request fails.
  lineUp([1, null, 2], 'raceStarted');
  hub.setSceneConfig({ grid: { active: true } }, { forceGrid: true });
  expect(scene().grid.active).toBe(false);

  // A car that no graphic shows needs no place.
  lineUp([1, null, 2], 'partial');
  // Without car 2, both cars that are left have a slot, and the grid is whole although the line-up
  // still has its gap.
  hub.setSceneConfig({ excludedEntities: { drivers: ['2'], classes: [] } });
  expect(hub.toggleGrid('obs-program')).toBe(true);
  expect(said('[grid] starting grid on (by obs-program)')).toBe(true);
});

test('a message of the stewards waits for the operator, or for its time', async () => {
  const { hub } = await openHub();
  const aired: string[] = [];
  // `onAired` runs when the words reach the air and not when they are pushed, so `aired` also
  // shows what never got there.
  const push = (text: string, cls: 'official' | 'urgent' | 'info') =>
    hub.pushStewardCue(text, { cls, onAired: () => aired.push(text.trim()) });
  // Blank text is turned down, and the caller is told so by the result.
  expect(push('  ', 'urgent')).toBe(false);
  push(' Car 7 under investigation ', 'urgent');
  expect(hub.meta.stewardCue).toMatchObject({
    countdownMs: 5000,
    action: 'autofire',
    sender: 'Race Control',
  });
  // An urgent message goes on air by itself after 5000 ms, so one millisecond earlier nothing may
  // show yet.
  vi.advanceTimersByTime(4999);
  expect(hub.meta.announcement).toBeNull();
  vi.advanceTimersByTime(1);
  expect(hub.meta).toMatchObject({ announcement: 'Car 7 under investigation', stewardCue: null });
  expect(hub.meta.sceneConfig.features.stewards, 'the graphic that viewers read it in').toBe(true);
  // Words that went on air by themselves leave it again after 12 seconds.
  vi.advanceTimersByTime(12_000);
  expect(hub.meta.announcement).toBeNull();

  push('Penalty for car 7', 'official');
  const id = hub.meta.stewardCue?.id ?? '';
  // An official message has no countdown: even after ten minutes it still waits for an answer.
  vi.advanceTimersByTime(600_000);
  // This is not the id of the waiting message. An answer must name the message it is meant for, or
  // a late click could air the next one.
  hub.applyStateMessage({ kind: 'fireStewardCue', id: 'sc1' });
  expect(hub.meta).toMatchObject({ announcement: null, stewardCue: { id, action: 'hold', countdownMs: 0 } });
  hub.applyStateMessage({ kind: 'fireStewardCue', id });
  expect(hub.meta.announcement).toBe('Penalty for car 7');
  expect(aired).toEqual(['Car 7 under investigation', 'Penalty for car 7']);

  push('Vetoed', 'info');
  hub.applyStateMessage({ kind: 'clearStewardCue', id: hub.meta.stewardCue?.id ?? '' });
  // Long past any countdown: a message that was cleared must not go on air after all.
  vi.advanceTimersByTime(60_000);
  expect(aired).toHaveLength(2);
});

test('messages of the stewards wait in a row, and each is answered by itself', async () => {
  const { hub } = await openHub();
  const aired: string[] = [];
  const push = (text: string, cls: 'official' | 'urgent' | 'info') =>
    hub.pushStewardCue(text, { cls, onAired: () => aired.push(text) });
  const answer = (kind: 'fireStewardCue' | 'clearStewardCue') =>
    hub.applyStateMessage({ kind, id: hub.meta.stewardCue?.id ?? '' });
  // `behind` is the number of messages that wait after the first one.
  const first = () => [hub.meta.stewardCue?.text, hub.meta.stewardCue?.behind];

  push('Penalty for car 7', 'official');
  push('Penalty for car 8', 'official');
  expect(first()).toEqual(['Penalty for car 7', 1]);
  // What goes by itself must be seen, and can't wait for an answer to others.
  push('Rain in ten minutes', 'urgent');
  push('Next race at nine', 'info');
  // The two that go by themselves have moved ahead of both penalties, so three wait behind the
  // rain.
  expect(first()).toEqual(['Rain in ten minutes', 3]);
  vi.advanceTimersByTime(5000);
  expect(aired).toEqual(['Rain in ten minutes']);
  // Viewers can read it before the next one takes its place.
  expect(hub.meta.stewardCue).toMatchObject({ text: 'Next race at nine', countdownMs: 12_000, behind: 2 });
  // The rain went on air 12 seconds before this wait ends; until then its successor is held back.
  vi.advanceTimersByTime(11_999);
  expect(hub.meta.announcement).toBe('Rain in ten minutes');
  vi.advanceTimersByTime(1);
  expect(hub.meta.announcement).toBe('Next race at nine');

  // `Next race at nine` is on air and no longer in the row, so this clears the penalty for car 7.
  answer('clearStewardCue');
  expect(first()).toEqual(['Penalty for car 8', 0]);
  answer('fireStewardCue');
  expect(hub.meta).toMatchObject({ announcement: 'Penalty for car 8', stewardCue: null });
  expect(aired).toEqual(['Rain in ten minutes', 'Next race at nine', 'Penalty for car 8']);

  // Permission is given as a function, so it can be withdrawn after the message was pushed.
  let isAllowed = true;
  for (const text of ['Last words', 'Last words of all']) {
    hub.pushStewardCue(text, { cls: 'info', isAllowed: () => isAllowed });
  }
  isAllowed = false;
  // Turns the countdown that is already running into a wait for the operator. Without it, the
  // first message would go on air during the next minute.
  hub.holdStewardCues();
  vi.advanceTimersByTime(60_000);
  expect(first()).toEqual(['Last words', 1]);
  answer('clearStewardCue');
  vi.advanceTimersByTime(60_000);
  // The second message never got a countdown of its own: when its turn comes, it has to be held
  // too.
  expect(hub.meta.stewardCue).toMatchObject({ text: 'Last words of all', action: 'hold' });
});

test('nobody pushes the words of another desk off the air before viewers could read them', async () => {
  const { hub } = await openHub();
  const said: string[] = [];
  // Collects the words in the order in which they go on air, to be compared with the whole list at
  // the end.
  hub.onOperatorWords((text) => said.push(text));
  const say = (by: string, text: string | null) =>
    hub.applyStateMessage({ kind: 'setAnnouncement', text, by });
  // What viewers read now, and what comes next.
  const seen = () => [hub.meta.announcement, hub.meta.stewardCue?.text ?? null];

  say('ann', '#11 is under investigation');
  vi.advanceTimersByTime(5000);
  say('bob', '#34: no further action');
  expect(seen()).toEqual(['#11 is under investigation', '#34: no further action']);
  // Ann's words have been up for 5 of their 12 seconds, so Bob's go on air in 7.
  expect(hub.meta.stewardCue).toMatchObject({ action: 'autofire', goesAt: Date.now() + 7000 });
  // Who mends his own words doesn't wait, and viewers get their time for them.
  say('ann', '#12 is under investigation');
  expect(seen()).toEqual(['#12 is under investigation', '#34: no further action']);
  // Bob's words were due 7 seconds from here. Ann's correction started a new 12 seconds, so they
  // must wait 5 more.
  const [saidAt, wasDueIn] = [Date.now(), 7000];
  vi.advanceTimersByTime(wasDueIn);
  expect(hub.meta.stewardCue?.goesAt, 'windows hear that it takes longer').toBe(saidAt + 12_000);
  // Brings the time to 11,999 ms after the correction, of which 7000 have already passed.
  vi.advanceTimersByTime(11_999 - wasDueIn);
  expect(seen()).toEqual(['#12 is under investigation', '#34: no further action']);
  vi.advanceTimersByTime(1);
  expect(seen()).toEqual(['#34: no further action', null]);
  // A guest's message waits for them, too; race control's own stay until they are taken off.
  hub.pushStewardCue('Rain', { cls: 'urgent' });
  vi.advanceTimersByTime(11_999);
  // An urgent message would go after 5 seconds, but Bob's words have only just come up and get
  // their 12 first.
  expect(seen()).toEqual(['#34: no further action', 'Rain']);
  hub.applyStateMessage({ kind: 'clearStewardCue', id: hub.meta.stewardCue?.id ?? '' });
  // No time limit here: Bob's words still stand after ten minutes with nothing waiting behind
  // them.
  vi.advanceTimersByTime(600_000);
  expect(seen()).toEqual(['#34: no further action', null]);
  // Without `was`, anyone may take off whatever is on air, here Ann the words of Bob.
  say('ann', null);
  say('bob', 'Pits are open');
  // Who takes off what he still sees doesn't take what has come meanwhile.
  hub.applyStateMessage({ kind: 'setAnnouncement', text: null, by: 'ann', was: '#34: no further action' });
  expect(seen()).toEqual(['Pits are open', null]);
  // Several of one desk wait for each other, and stay in their order.
  for (const text of ['Five minutes', 'Three minutes']) say('ann', text);
  vi.advanceTimersByTime(12_000);
  expect(seen()).toEqual(['Five minutes', 'Three minutes']);
  // Ann's own words are on air, but another message of hers already waits. Replacing at once would
  // put the newest ahead of `Three minutes`, so this one joins the end of the row.
  say('ann', 'One minute');
  vi.advanceTimersByTime(11_999);
  expect(seen()).toEqual(['Five minutes', 'Three minutes']);
  vi.advanceTimersByTime(1);
  expect(seen()).toEqual(['Three minutes', 'One minute']);
  vi.advanceTimersByTime(12_000);
  // Each text appears once. `Rain` is missing because it was cleared before its turn.
  expect(said).toEqual([
    '#11 is under investigation',
    '#12 is under investigation',
    '#34: no further action',
    'Pits are open',
    'Five minutes',
    'Three minutes',
    'One minute',
  ]);
});

test('a clock that is set back keeps no message waiting', async () => {
  const { hub } = await openHub();
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Five minutes', by: 'ann' });
  // Sets the clock back an hour. Reckoned from the time the first words went up, they would still
  // have an hour and 12 seconds to go, so Bob's words must not wait for that.
  vi.setSystemTime(Date.now() - 3_600_000);
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Pits are open', by: 'bob' });
  expect(hub.meta.announcement).toBe('Pits are open');
});

test('an announcement that several desks are offered goes on air once, and is then offered to nobody', async () => {
  const { hub } = await openHub();
  hub.pushState(race({}));
  // Read from the race state, which is where desks learn what is no longer on offer.
  const settled = () => hub.publisher.latestState()?.raceControl?.settledOffers;
  const air = (by: string, text: string) =>
    hub.applyStateMessage({ kind: 'setAnnouncement', text, by, offers: ['pen:1:2'] });
  air('ann', 'Drive-through for #13');
  hub.applyStateMessage({ kind: 'setAnnouncement', text: null, by: 'ann' });
  // The air is free again, yet Bob's words are dropped: their offer was settled when Ann's went
  // up.
  air('bob', 'Drive-through for #13');
  expect(hub.meta.announcement).toBeNull();
  hub.applyStateMessage({ kind: 'settleOffers', offers: ['arc:x', 'pen:1:2'] });
  // Newly settled offers are added at the end, and one that was settled before isn't listed twice.
  expect(settled()).toEqual(['pen:1:2', 'arc:x']);
  // Offers belong to their session, so a new one starts with none settled.
  hub.pushState(race({ sessionNum: 3 }));
  expect(settled()).toBeUndefined();
});

test('words about a penalty leave the air with it, also those that still wait and those of one’s own', async () => {
  const { hub } = await openHub();
  hub.pushState(race({}));
  // Records a penalty and airs words that refer to it. The offer is built from the epoch and the
  // latest sequence number, so it has to be read before the next penalty is recorded.
  const airPenalty = (carNumber: string, by: string) => {
    hub.publisher.recordIssuedPenalty({ line: `!black #${carNumber} D`, reason: null, source: 'operator' });
    const { epoch = 0, lastSeq = 0 } = hub.publisher.raceControlBlock() ?? {};
    const offers = [`pen:${epoch}:${lastSeq}`];
    hub.applyStateMessage({
      kind: 'setAnnouncement',
      text: `#${carNumber} in`,
      by,
      offers,
      isReworded: true,
    });
  };
  // Clearing the penalty is not enough by itself; the state pushed after it makes the hub look at
  // the words again.
  const clear = (carNumber: string) => {
    hub.publisher.recordIssuedPenalty({ line: `!clear #${carNumber}`, reason: null, source: 'operator' });
    hub.pushState(race({}));
    return hub.meta.announcement;
  };
  const [first = '', second = ''] = race().cars.map((car) => car.carNumber);
  airPenalty(first, 'ann');
  airPenalty(second, 'bob');
  // Bob's words were still waiting behind Ann's. They are withdrawn from the row, and what is on
  // air stays untouched.
  expect(clear(second)).toBe(`#${first} in`);
  // Enough time for Bob's words to have followed if they were still in the row.
  vi.advanceTimersByTime(60_000);
  expect(hub.meta).toMatchObject({ announcement: `#${first} in`, stewardCue: null });
  expect(clear(first)).toBeNull();
});

test('words about a caution leave the air with it, and wait for it when it has just been called', async () => {
  const { hub } = await openHub();
  // Pushes a state with this flag and returns what is on air afterwards.
  const shown = (flag: SimState['flag'], state: SimState['replay']['state'] = 'live') => {
    hub.pushState(race({ flag, replay: { ...emptySimState().replay, state } }));
    return hub.meta.announcement;
  };
  const text = 'Caution: 2 cars involved';
  hub.applyStateMessage({ kind: 'setAnnouncement', text, offers: [cautionOffer('cluster:1')] });
  // The caution hasn't been thrown yet, so a green flag must not count as its end.
  expect(shown('green')).toBe(text);
  vi.advanceTimersByTime(60_000);
  // Three states in a row: the caution comes, a replay shows green, which says nothing about the
  // live race, and then the live green takes the words off.
  expect([shown('caution'), shown('green', 'playing'), shown('green')]).toEqual([text, text, null]);

  // Behind another desk's words that viewers still read.
  shown('caution');
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Car 7: warning', by: 'a' });
  hub.applyStateMessage({ kind: 'setAnnouncement', text, by: 'b', offers: [cautionOffer('cluster:2')] });
  expect(shown('caution')).toBe('Car 7: warning');
  // A little more than the 12 seconds that the other desk's words are given.
  vi.advanceTimersByTime(13_000);
  expect(hub.meta.announcement).toBe(text);
  expect(shown('green')).toBeNull();

  // The caution ends before their turn comes.
  shown('caution');
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Car 7: warning', by: 'a' });
  hub.applyStateMessage({ kind: 'setAnnouncement', text, by: 'b', offers: [cautionOffer('cluster:3')] });
  // The green withdraws words that haven't been on air at all, so the warning stays alone and
  // nothing follows it.
  expect(shown('green')).toBe('Car 7: warning');
  vi.advanceTimersByTime(13_000);
  expect(hub.meta).toMatchObject({ announcement: 'Car 7: warning', stewardCue: null });
});

test('an announcement stays up to the grid of the next session, and is gone once that runs', async () => {
  const { hub } = await openHub();
  // Pushes a state and returns the announcement that it leaves on air.
  const shown = (patch: Partial<SimState>) => {
    hub.pushState(race(patch));
    return hub.meta.announcement;
  };
  const words = 'Car 7 starts from the back';
  hub.applyAnnouncement(words);
  // The words live through the end of session 1, the time before the start of session 2 and a
  // replay. They go when race 2 is running.
  expect(shown({ sessionNum: 1, racePhase: 'cooldown' })).toBe(words);
  expect(shown({ racePhase: 'pre' })).toBe(words);
  expect(shown({ replay: { ...emptySimState().replay, state: 'playing' } })).toBe(words);
  expect(shown({})).toBeNull();

  // Said while session 2 already runs, the same words stay for as long as that session does.
  hub.applyAnnouncement(words);
  expect(shown({})).toBe(words);
  // Another event ends them at once, although this is only a practice session.
  expect(shown({ subSessionId: 8, sessionNum: 0, sessionKind: 'practice' })).toBeNull();

  // Who was disqualified from one race starts in the next: his ruling stays only until it is read.
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Car 7: disqualified', offers: ['pen:1:2'] });
  expect(shown({ sessionNum: 1, racePhase: 'cooldown' })).not.toBeNull();
  expect(shown({ sessionNum: 2, racePhase: 'pre' })).not.toBeNull();
  // With an offer attached, 13 seconds are enough for viewers to have read it, so the next state
  // before the start already removes the words.
  vi.advanceTimersByTime(13_000);
  expect(shown({ sessionNum: 2, racePhase: 'pre' })).toBeNull();
});

test('an incident is no longer open on air once its cars are disqualified', async () => {
  const { hub } = await openHub();
  // Disqualifies the cars with these indexes, pushes the state and returns the announcement.
  const shown = (...out: number[]) => {
    const cars = [0, 1, 2].map((carIdx) => simCar(carIdx, out.includes(carIdx) ? { carFlag: 'dsq' } : {}));
    hub.pushState(race({ cars }));
    return hub.meta.announcement;
  };
  const cars = [0, 1].map((carIdx) => simCar(carIdx).carNumber);
  const text = 'Incident under investigation';
  hub.applyStateMessage({ kind: 'setAnnouncement', text, cars });
  // With both cars out the words would be due to go, but they are still within their 12 seconds.
  expect([shown(), shown(0), shown(0, 1)], 'viewers still read it').toEqual([text, text, text]);
  vi.advanceTimersByTime(12_000);
  // One car that is still in the race keeps the incident open; the words go only when both are
  // out.
  expect([shown(0), shown(0, 1)]).toEqual([text, null]);
  // What is said of them afterwards stays.
  hub.applyStateMessage({ kind: 'setAnnouncement', text, cars });
  // The same text about the same cars, but they were out before it was said. Only a
  // disqualification that comes later takes words off.
  expect([shown(0, 1), shown(0, 1)]).toEqual([text, text]);
});

test('an advert ends when the page that plays it says so, or by the clock when there is none', async () => {
  const { hub, connect, said } = await openHub();
  const card = (id: string, holdMs: number) => ({ id, name: id, role: 'ad', kind: 'card', holdMs });
  // The break plays `a` twice, 10 seconds in all, and `b` in between, which has no time of its
  // own.
  hub.setSceneConfig({ media: { items: [card('a', 5000), card('b', 0)], adBreak: ['a', 'b', 'a'] } });
  const onAir = () => hub.meta.activeBumper?.ids ?? null;

  expect(hub.triggerAdBreak()).toBe(true);
  // In a break, `b` gets a few seconds, so the whole lasts between 14 and 16. Without that, a card
  // with no time would hold up the rest.
  vi.advanceTimersByTime(14_000);
  expect(onAir()).toEqual(['a', 'b', 'a']);
  vi.advanceTimersByTime(2000);
  expect(onAir()).toBeNull();
  hub.triggerBumper('b');
  // Alone, a card with no time stays until somebody takes it off.
  vi.advanceTimersByTime(3_600_000);
  expect(onAir()).toEqual(['b']);

  // A tower in OBS plays no adverts; the program page does.
  await connect('src=obs-overlay&overlay=leaderboard');
  const [program, preview] = await Promise.all([connect('src=obs-program'), connect('src=preview')]);
  hub.triggerBumper('a');
  // The number tells which showing a page means, since the same advert can come up many times.
  const nonce = hub.meta.activeBumper?.nonce ?? 0;
  // With a program page connected, the clock no longer ends the advert: it was due after 5 seconds
  // and is still up after 60.
  vi.advanceTimersByTime(60_000);
  expect(onAir()).toEqual(['a']);
  // Neither of these two reports may end it: a preview isn't what viewers see, and the program
  // page names an earlier showing.
  preview.say({ kind: 'bumperEnded', nonce });
  program.say({ kind: 'bumperEnded', nonce: nonce - 1 });
  // Comes after the report on the same connection. Once its size shows in the state, the report
  // before it has been handled, and the check that nothing ended means something.
  program.say({ kind: 'reportViewport', width: 1, height: 1 });
  await vi.waitFor(() => expect(hub.meta.obsSources.programSizes).toHaveLength(1));
  expect(onAir()).toEqual(['a']);
  program.say({ kind: 'bumperEnded', nonce });
  await vi.waitFor(() => expect(onAir()).toBeNull());

  // A second program page can't play it.
  const other = await connect('src=obs-program');
  hub.triggerBumper('a');
  const again = hub.meta.activeBumper?.nonce ?? 0;
  // One page that fails isn't enough while another program page may still be playing the advert.
  other.say({ kind: 'bumperEnded', nonce: again, failed: true });
  other.say({ kind: 'reportViewport', width: 2, height: 2 });
  await vi.waitFor(() => expect(hub.meta.obsSources.programSizes).toHaveLength(2));
  expect(onAir()).toEqual(['a']);
  // Now both have failed, so nobody is left to play it.
  program.say({ kind: 'bumperEnded', nonce: again, failed: true });
  await vi.waitFor(() => expect(onAir()).toBeNull());
  // Brings the number of program pages back to one, which the next case starts from.
  other.socket.terminate();
  await vi.waitFor(() => expect(hub.meta.obsSources.program).toBe(1));

  // OBS reloads its source in the middle of the advert, and then closes it for good.
  hub.triggerBumper('a');
  program.socket.terminate();
  await vi.waitFor(() => expect(hub.meta.obsSources.program).toBe(0));
  // When the last program page goes, the advert is not ended at once: a page that reloads gets
  // about ten seconds to come back.
  vi.advanceTimersByTime(9000);
  expect(onAir()).toEqual(['a']);
  vi.advanceTimersByTime(2000);
  expect(onAir()).toBeNull();

  // Linked machines play it as well, if they show the program; a page here that can't play it ends nothing there.
  const linked = (program: number) => ({
    count: 1,
    program,
    programSizes: [],
    overlays: [],
    overlaySizes: [],
  });
  // Linked, but without a program page, so the advert ends by the clock as if there were no other
  // machine.
  hub.setLinkedSources([linked(0)]);
  hub.triggerBumper('a');
  vi.advanceTimersByTime(7000);
  expect(onAir()).toBeNull();
  hub.setLinkedSources([linked(1)]);
  hub.triggerBumper('a');
  const shared = hub.meta.activeBumper?.nonce ?? 0;
  // This page connects while the advert is already up on the linked machine.
  const here = await connect('src=obs-program');
  here.say({ kind: 'bumperEnded', nonce: shared, failed: true });
  here.say({ kind: 'reportViewport', width: 3, height: 3 });
  await vi.waitFor(() => expect(hub.meta.obsSources.programSizes).toHaveLength(1));
  // The failure here changes nothing, and the clock doesn't end it either, since the linked
  // program page is still playing.
  vi.advanceTimersByTime(60_000);
  expect(onAir()).toEqual(['a']);
  // A message given to the hub directly, as opposed to one from a page of its own, does end it.
  hub.applyStateMessage({ kind: 'bumperEnded', nonce: shared, failed: true });
  expect(onAir()).toBeNull();

  hub.setSceneConfig({ media: { enabled: false } });
  expect(hub.triggerBumper('a')).toBe(false);
  expect(said('advertisements are disarmed')).toBe(true);
});

test('a sting fired from outside plays whatever pages have counted, and only while it is armed', async () => {
  const { hub, scene, said } = await openHub();
  const items = [{ id: 'clip', name: ' Swoosh ', role: 'sting', kind: 'media', mediaUrl: '/a.webm' }];
  const designs = [{ id: 'd1', durationMs: 900, coverStartMs: 200, coverEndMs: 600 }];
  // Pages have counted up to 41 by themselves. The hub must go on from there, because a number
  // that isn't new would play nothing.
  hub.setSceneConfig({ media: { items }, stings: { designs, fire: { id: 'builtin:live', nonce: 41 } } });
  expect(hub.listStings()).toContainEqual({ id: 'clip', label: 'Swoosh', armed: true });
  // Only the clip is fired. The other two, one unknown and one disarmed, report false and must not
  // use up a number.
  expect([hub.fireSting('clip'), hub.fireSting('nothing'), hub.fireSting('moment:green')]).toEqual([
    true,
    false,
    false,
  ]);
  expect(scene().stings.fire).toEqual({ id: 'clip', nonce: 42 });
  expect(said('[wsHub] sting moment green ignored - that sting is disarmed')).toBe(true);

  // One design is put in three places, all of which have to let go of it when it is forgotten.
  const style = 'design:d1';
  hub.setSceneConfig({
    stings: { liveTakeover: style },
    media: { replaySting: { stingId: style } },
    flagStings: { enabled: true, moments: { green: { style, holdMs: 900 } } },
  });
  // A moment is fired under the id of its style, so the scene gets `design:d1` and not the name of
  // the moment.
  hub.fireSting('moment:green');
  expect(scene().stings.fire).toEqual({ id: style, nonce: 43 });

  const before = scene();
  hub.forgetDesignStings(['other']);
  // Compared by identity: forgetting a design that nothing uses must not cause a change for pages.
  expect(scene()).toBe(before);
  hub.forgetDesignStings(['d1', 'other']);
  // `fire` is left out because it only records what was played last and may still name the design.
  expect(JSON.stringify({ ...scene(), stings: { ...scene().stings, fire: null } })).not.toContain('d1');
  // Only the style falls back; the hold time that was set for the moment stays.
  expect(scene().flagStings.moments.green).toMatchObject({ style: 'band', holdMs: 900 });
});

test('guests see the automatic director and change what they may', async () => {
  const { hub } = await openHub();
  // The reference for everything that the guest doesn't touch.
  const before = hub.getAutoDirectorState();
  hub.setAutoDirectorConfig({ scope: 'constrain', carNumbers: ['7', '12'] });
  hub.setAutoDirectorConfig({ teams: ['Red'], situationCamera: { situation: 'pit', enabled: false } });
  // Sends only the dwell time for the pit. That it stays switched off shows that the stored
  // situation is merged in before it is written whole.
  hub.setAutoDirectorConfig({ cameraAuto: false, situationCamera: { situation: 'pit', dwellSec: 9 } });
  expect(hub.getAutoDirectorState()).toEqual({
    ...before,
    scope: 'constrain',
    cameraAuto: false,
    selectionCount: 3,
    selectedCarNumbers: ['7', '12'],
    selectedTeams: ['Red'],
    cameraPriority: before.cameraPriority.filter((situation) => situation !== 'pit'),
    cameraSituations: before.cameraSituations.map((entry) =>
      entry.situation === 'pit' ? { ...entry, enabled: false, dwellSec: 9 } : entry,
    ),
  });
});

test('tests on air end by themselves; those that are held stay until they are released', async () => {
  const { hub } = await openHub();
  hub.pushState(race({ cars: [0, 1, 2, 3, 4, 5].map((carIdx) => simCar(carIdx)) }));
  const shown = () => {
    const cars = hub.publisher.snapshot('standings')?.payload.cars ?? [];
    const [{ carFlag, onPitRoad, sectorTimes } = simCar(0)] = cars.filter((car) => car.carIdx === 0);
    // The car with index 1 is normally second; any other place means that the test of movers is
    // on.
    const moved = cars.find((car) => car.carIdx === 1)?.position !== 2;
    return [
      hub.publisher.snapshot('liveData')?.payload.flag,
      carFlag,
      onPitRoad,
      moved,
      sectorTimes.length > 0,
    ];
  };
  const say = (message: StateMessage) => hub.applyStateMessage(message);
  // The same five values with no test running.
  const normal = ['green', 'none', false, false, false];
  say({ kind: 'setTestPenalty', carFlag: 'meatball' });
  say({ kind: 'setTestPit' });
  say({ kind: 'setTestFastestSector' });
  // Three tests run side by side, and none of them ends another.
  expect(shown()).toEqual(['green', 'meatball', true, false, true]);
  say({ kind: 'setTestHoldAll', on: true });
  // Far longer than tests last by themselves. Holding has also replaced the single tests: the flag
  // is yellow now, and the sector times are gone.
  vi.advanceTimersByTime(600_000);
  expect(shown()).toEqual(['yellow', 'black', true, true, false]);
  expect(hub.meta).toMatchObject({
    tests: { flag: 'yellow' },
    announcement: expect.stringContaining('Car #7'),
  });
  say({ kind: 'setTestHoldAll', on: false });
  expect(shown()).toEqual(normal);
  expect(hub.meta.announcement).toBeNull();
  hub.applyAnnouncement('Race delayed');
  // Releasing takes off only the sample text. Words that the operator has put up since are no part
  // of a test.
  say({ kind: 'setTestHoldAll', on: false });
  expect(hub.meta.announcement, 'no test').toBe('Race delayed');
  say({ kind: 'setTestMovers' });
  expect(shown()).toEqual(['green', 'none', false, true, false]);
  vi.advanceTimersByTime(60_000);
  expect(shown()).toEqual(normal);
});

test('viewers of a linked machine see the same tests', async () => {
  const [{ hub }, { hub: linked }] = [await openHub(), await openHub()];
  for (const machine of [hub, linked]) machine.pushState(race({ cars: [simCar(0)] }));
  hub.applyStateMessage({ kind: 'setTestFlag', flag: 'red' });
  hub.applyStateMessage({ kind: 'setTestPenalty', carFlag: 'meatball' });
  // Only the state of the sending machine is passed on. The linked hub applies the tests in it to
  // its own race, which shows a green flag and no penalty.
  linked.mirrorMeta(hub.meta);
  expect(linked.publisher.snapshot('liveData')?.payload.flag).toBe('red');
  expect(linked.publisher.snapshot('standings')?.payload.cars[0]?.carFlag).toBe('meatball');
});

test('the weather banner goes after its time, counted from the last change', async () => {
  const { hub, scene } = await openHub();
  const turnOn = { features: { 'weather-banner': true } };
  hub.setSceneConfig(turnOn);
  vi.advanceTimersByTime(14_000);
  // Changes the time 14 seconds in. The 20 seconds count from here, so the banner goes after 34
  // and not after 20.
  hub.setSceneConfig({ weatherBanner: { holdSec: 20 } });
  vi.advanceTimersByTime(19_000);
  expect(scene().features['weather-banner']).toBe(true);
  vi.advanceTimersByTime(1000);
  expect(scene().features['weather-banner']).toBe(false);
  // A time of 0 means that the banner stays until it is switched off.
  hub.setSceneConfig({ ...turnOn, weatherBanner: { holdSec: 0 } });
  vi.advanceTimersByTime(3_600_000);
  expect(scene().features['weather-banner']).toBe(true);
});

test('a sting that is switched on plays once, each time', async () => {
  const docs: Record<string, object> = { doors: { isSting: true, stingMs: 1200 }, strap: {} };
  const { hub, scene } = await openHub({ resolveGraphicDoc: (id) => ({ ...docs[id] }) });
  const shown = () => ['custom:doors', 'custom:strap'].map((key) => scene().features[key]);
  // The second round shows that the first left no timer or mark behind that would keep the sting
  // from ending again.
  for (const _ of [1, 2]) {
    hub.setSceneConfig({ features: { 'custom:doors': true, 'custom:strap': true } });
    vi.advanceTimersByTime(1000);
    // A change to something else must not start the time again: the sting still ends after 1000 +
    // 200 ms.
    hub.setSceneConfig({ features: { tower: false } });
    expect(shown()).toEqual([true, true]);
    vi.advanceTimersByTime(200);
    // The strap is no sting and stays on.
    expect(shown()).toEqual([false, true]);
  }
});

test('a receiver ends the stings that only it has', async () => {
  const asked: StateMessage[] = [];
  const { hub, scene } = await openHub({
    // With this option the hub is a receiver: it asks the sender for changes instead of making
    // them.
    forwardClientMessage: (message) => asked.push(message),
    resolveGraphicDoc: () => ({ isSting: true, stingMs: 1200 }),
    resolveOwnGraphic: (id) => (id === 'own' ? { isSting: true, stingMs: 1200 } : null),
  });
  const features = { ...scene().features, 'custom:own': true, 'custom:shared': true };
  hub.mirrorMeta({ sceneConfig: { ...scene(), features } });
  vi.advanceTimersByTime(1200);
  // Both graphics are stings and both times are over, but only `own` is known here alone. The
  // shared one is left to the sender, or it would be switched off twice.
  expect(asked).toEqual([{ kind: 'setSceneConfig', config: { features: { 'custom:own': false } } }]);
});

test('another look gets its own places back, but for what the operator has moved since', async () => {
  const { hub, scene } = await openHub();
  const moved = { x: 50, y: 0, scale: 1 };
  const former = { x: 384, y: 0, scale: 1 };
  // A studio place with an opacity of the operator's own. Only the place goes with the look; the
  // opacity must stay.
  const driverCard = { ...studioPlaces['driver-card'], opacity: 0.5 };
  hub.setTheme({ themeId: studioTheme });
  hub.setSceneConfig({
    layout: { ...studioPlaces, 'driver-card': driverCard, 'pit-popup': moved, 'stayed-out': former },
  });
  // A new font is no new look, so the places don't move.
  hub.setTheme({ fontId: 'inter' });
  expect(scene().layout['driver-card']).toEqual(driverCard);
  hub.setTheme({ themeId: 'norvane' });
  // Of the two places written out above, only `moved` counts as the operator's; `former` is reset
  // like those of the studio.
  expect(scene().layout).toMatchObject({
    'driver-card': { x: 0, y: 0, opacity: 0.5 },
    'laps-led': { x: 0, y: 0 },
    'stayed-out': { x: 0, y: 0 },
    'pit-popup': moved,
  });
});

test('the tower leaves the size of the studio with its look, and keeps one that the operator chose', async () => {
  const { hub, scene } = await openHub();
  const towerIn = (themeId: string) => {
    hub.setTheme({ themeId });
    return scene().layout.leaderboard;
  };
  // The size that the tower has in this look before the studio was ever chosen.
  const usual = towerIn('zeb');
  towerIn(studioTheme);
  // Scale 1 while the studio is on counts as the studio's own size, so it goes with the look,
  // unlike the opacity.
  hub.setSceneConfig({ layout: { leaderboard: { scale: 1, opacity: 0.9 } } });
  expect(towerIn('zeb')).toEqual({ ...usual, opacity: 0.9 });
  // The same scale of 1, but set in another look: here it is the operator's choice and stays.
  hub.setSceneConfig({ layout: { leaderboard: { scale: 1 } } });
  expect(towerIn('ferro-signal')?.scale).toBe(1);
  towerIn(studioTheme);
  // Chosen inside the studio and different from its size, so it is kept after leaving.
  hub.setSceneConfig({ layout: { leaderboard: { scale: 0.9 } } });
  expect(towerIn('zeb')?.scale).toBe(0.9);
});

test('a tower at the right of the picture stays inside in a wider look', async () => {
  const { hub, scene } = await openHub();
  const placeIn = (themeId: string) => {
    hub.setTheme({ themeId });
    return scene().layout.leaderboard?.x;
  };
  placeIn('tamsar');
  hub.setSceneConfig({ layout: { leaderboard: { x: 1471 } } });
  // The wider look pushes the tower from 1471 to 1344. Going back doesn't return it, as the hub
  // keeps no earlier place.
  expect(['plov', 'zeb', 'tamsar'].map(placeIn)).toEqual([1471, 1344, 1344]);
  // Far from the right edge there is room enough, and the place stays exactly as set.
  hub.setSceneConfig({ layout: { leaderboard: { x: 100 } } });
  expect(placeIn('zeb')).toBe(100);
});

test('the results of a finished race stay up until the next race runs', async () => {
  const { hub, scene } = await openHub();
  const latch = () => scene().results.sessionLatch?.sessionNum ?? null;
  // Pushes one state of that session and returns the session whose results are held.
  const run = (sessionNum: number, patch: Partial<SimState> = {}) => {
    hub.pushState(race({ sessionNum, ...patch }));
    return latch();
  };
  const qualifying = { sessionKind: 'qualifying' } as const;
  hub.setSceneConfig({ features: { results: true } });
  // Leaving a qualifying session holds nothing, because with the automatic board only a finished
  // race counts.
  expect([run(0, qualifying), run(1, { racePhase: 'cooldown' })]).toEqual([null, null]);
  // Race 1 is held through the next qualifying and until race 3 is about to start; once race 3
  // runs, it is let go.
  expect([run(2, qualifying), run(3, { racePhase: 'pre' }), run(3)]).toEqual([1, 1, null]);
  // Official results make session 3 a finished race even though its phase still says that it is
  // running.
  run(3, { resultsOfficial: true });
  const replay = { ...emptySimState().replay, state: 'playing' } as const;
  // The replay shows session 1 but doesn't count as a change of session. The memory of race 3
  // survives it, so session 4 holds 3.
  expect([run(1, { replay }), run(4, { racePhase: 'pre' })]).toEqual([null, 3]);
  // Session numbers mean something only within one event, so results of another event are dropped.
  expect(run(4, { subSessionId: 8 })).toBeNull();
  // Without the automatic board, any session that was shown stays.
  hub.setSceneConfig({ results: { autoAtFinish: false } });
  // Session 4 is held when 5 begins. It stays through 6 as well, since only a finished race
  // replaces what is already held.
  expect([run(5, { subSessionId: 8 }), run(6, { subSessionId: 8 })]).toEqual([4, 4]);
});

test('the results of a finished race don’t come back over the grid of the next one', async () => {
  const { hub, scene } = await openHub();
  hub.setSceneConfig({ features: { results: true } });
  hub.pushState(race({ sessionNum: 1, racePhase: 'cooldown' }));
  hub.setSceneConfig({ features: { grid: true }, grid: { active: true } }, { forceGrid: true });
  hub.pushState(race({ sessionNum: 2, racePhase: 'pre' }));
  // While the grid is active, results don't count as shown, so the finished race isn't held for
  // session 2.
  expect([scene().grid.active, scene().results.sessionLatch]).toEqual([true, null]);
});

test('a board that was called up for the last race doesn’t wait for the end of this one', async () => {
  const { hub, scene } = await openHub();
  // Only the results board is tied to a session by its cue; the podium has none and can't be told
  // to be old.
  const callUp = (session: string) =>
    hub.setSceneConfig({
      features: { results: true, podium: true },
      overlayCues: { results: { mode: 'hold', nonce: 1, session } },
    });
  const isOn = () => [
    scene().features.results,
    scene().features.podium,
    scene().overlayCues.results?.session,
  ];
  // Called up in session 1, while the states below belong to session 2.
  callUp('7:1');
  hub.pushState(race({ racePhase: 'pre' }));
  // Before the start the old board may still be up. It is switched off only when the race runs.
  expect(isOn()).toEqual([true, true, '7:1']);
  hub.pushState(race());
  // The podium was switched on to come by itself.
  expect(isOn()).toEqual([false, true, undefined]);
  callUp('7:2');
  hub.pushState(race());
  // Called up in the running session itself, so the board stays.
  expect(isOn()).toEqual([true, true, '7:2']);
});

test('the pit lane opens with a new session, and with the green flag when race control had closed it', async () => {
  const told: unknown[] = [];
  const { hub } = await openHub({ onPitLaneChange: (lane) => told.push(lane?.state ?? null) });
  const lane = () => hub.meta.pitLane?.state ?? null;
  const run = (flag: SimState['flag'], sessionNum = 2) => {
    hub.pushState(race({ flag, sessionNum }));
    return lane();
  };
  // This closing isn't race control's, so neither green, the one before the caution nor the one
  // after it, opens the lane.
  hub.applyStateMessage({ kind: 'setPitLane', state: 'closed' });
  expect([run('green'), run('caution'), run('green')]).toEqual(['closed', 'closed', 'closed']);
  hub.setPitLane('closed', 'admin');
  // The first green changes nothing because no caution came after the last one. The caution is
  // remembered through `none`, and the next green opens the lane.
  expect([run('green'), run('caution'), run('none'), run('green')]).toEqual([
    'closed',
    'closed',
    'closed',
    null,
  ]);
  hub.setPitLane('open', 'operator');
  // A new session clears the state of the lane whoever has set it, and whatever it was.
  expect(run('green', 3)).toBeNull();
  // The second `closed` comes from the change of who closed it; states that change nothing aren't
  // told.
  expect(told).toEqual(['closed', 'closed', null, 'open', null]);
});

test('a receiver asks the sending machine, and changes nothing itself', async () => {
  const asked: StateMessage[] = [];
  const { hub } = await openHub({ forwardClientMessage: (message) => asked.push(message) });
  const { meta } = hub;
  // True means that the request has been passed on, not that anything is on air: no grid or advert
  // was checked here.
  expect([hub.toggleGrid(), hub.triggerBumper('a'), hub.fireSting('builtin:live')]).toEqual([
    true,
    true,
    true,
  ]);
  hub.setPitLane('closed', 'operator');
  hub.clearBumper();
  hub.setAutoDirectorConfig({ scope: 'none' });
  hub.forgetDesignStings(['d1']);
  // One message for each request, in order. Forgetting a design asks for nothing, as it isn't for
  // a receiver to decide.
  expect(asked.map(({ kind }) => kind)).toEqual([
    'setSceneConfig',
    'triggerBumper',
    'setSceneConfig',
    'setPitLane',
    'clearBumper',
    'setSceneConfig',
  ]);
  // A finished race and a new session would make a sending hub hold results; here even the state
  // object must stay the same.
  hub.pushState(race({ racePhase: 'cooldown' }));
  hub.pushState(race({ sessionNum: 3 }));
  expect(hub.meta).toBe(meta);
});

test('a screen region belongs to one graphic at a time, for as long as a page wants it', async () => {
  // Looked up anew each time, so an entry that is added later in the test takes effect.
  const docs: Record<string, object> = {};
  const { hub, connect } = await openHub({ resolveGraphicDoc: (id) => ({ ...docs[id] }) });
  const rule = (priority: number) => ({ region: 'topBar', priority, canCutIn: true });
  hub.setSceneConfig({ regionRules: { ticker: rule(10), status: rule(20) } });
  const [one, other] = await Promise.all([connect(), connect()]);
  one.say({ kind: 'subscribe', topics: ['regions'] });
  await one.read('regions');
  const claim = (page: typeof one, key: string, want = true) => page.say({ kind: 'regionClaim', key, want });
  // Reads one frame for each change, so every expected frame has to be read in turn, or later
  // checks would see an old one.
  const next = async () => (await one.read('regions')).payload.regions.topBar;

  claim(one, 'ticker');
  expect(await next()).toEqual({ onAir: 'ticker', queue: [] });
  claim(other, 'ticker');
  // The higher priority, 20 against 10, cuts in; the ticker isn't dropped but waits in the queue.
  claim(other, 'status');
  expect(await next()).toEqual({ onAir: 'status', queue: ['ticker'] });
  // The other page still wants the ticker, so it leaves the queue only when that page is gone too.
  // The status goes next, and the region is free.
  claim(one, 'ticker', false);
  other.socket.terminate();
  expect([await next(), await next()]).toEqual([{ onAir: 'status', queue: [] }, undefined]);

  // A graphic may get its region while it is up already.
  vi.useRealTimers();
  hub.start();
  // The graphic has no region yet, so this claim has no effect that a page could see. It must be
  // remembered until the document names a region.
  claim(one, 'custom:mine');
  docs.mine = { region: rule(1) };
  expect(await next()).toEqual({ onAir: 'custom:mine', queue: [] });
});
