/*
 * Checks the way of a race result from cars on track to a league's page: building rows, submitting
 * the finish, confirming it and publishing standings. The helpers wire real modules to a scripted
 * backend that records each request, and hand out a mutable world object that stands for settings
 * and season state, so a test can change the surroundings between two steps. Most timing runs on a
 * fake clock that a test must advance itself. A restart is played by building a second instance on
 * the same file.
 */
import { readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StandingsBlock } from '#common/league/points/standingsPayloads.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { HostedReply } from '../hosted/contracts.ts';
import type { SeasonState } from '../season/contracts.ts';
import { checkCarNumbers } from './checkCarNumbers.ts';
import { createFinishSubmitter } from './createFinishSubmitter.ts';
import { type LastSubmission, lastSubmissionsFile } from './lastSubmissionsFile.ts';
import { createOfflineSessions } from './offlineSessions.ts';
import { createResultSubmissionManager } from './resultSubmissionManager.ts';
import { createStandingsPublisher } from './standingsPublisher.ts';
import { submissionRows } from './submissionRows.ts';
import { unsentFinishesFile } from './unsentFinishesFile.ts';

/**
 * Swallows log output, so the tests judge results and requests and not what was logged.
 */
const log = { info() {}, warn() {} };
const submission: LastSubmission = {
  resultSetId: 'r',
  leagueId: 'l',
  seasonId: 's',
  eventId: 'e',
  sessionId: '',
  warnings: [],
  at: 1,
};
const link = { mode: 'official', leagueId: 'l', seasonId: 's' };
const timeout: HostedReply = { ok: false, error: 'timeout', status: null };
/**
 * Copies the fields into a plain successful reply; an empty object gives a reply that succeeded
 * but names nothing, such as no resultSetId.
 */
const body = (fields: object): HostedReply => ({ ok: true, body: { ...fields } });
const refusal = (error: string, status = 400): HostedReply => ({ ok: false, error, status });

/** Answers in turn; the last answer is repeated. */
function backendThat(...answers: HostedReply[]) {
  const asked: Record<string, unknown>[] = [];
  return {
    asked,
    answers,
    hosted: {
      mock: false,
      async call(_name: string, sent: object): Promise<HostedReply> {
        // Keeps a copy, so an object that the caller changes after the call still shows here what
        // was sent at the time.
        asked.push({ ...sent });
        // With two answers the first call takes the first one off and later calls share the
        // second. Tests rely on this: splice(0, 1, reply) on the one remaining answer changes what
        // the backend says from then on. An empty list answers with a timeout.
        return (answers.length > 1 ? answers.shift() : answers[0]) ?? timeout;
      },
    },
  };
}

// The clock starts an hour after the 18:00 event that submitter() sets up, so that round has
// already begun when a finish is sent.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-06-06T19:00:00Z') }));
afterEach(() => void vi.useRealTimers());

test('a league gets the classified field, in its order and within its limits', () => {
  // The cars come in reverse order, so positions 1 to 250 in the result prove sorting as well as
  // the cut of the last 50 cars.
  const cars = Array.from({ length: 300 }, (_, index) => simCar(index)).reverse();
  // Two of these four drop out: position 999 and custId 0. Of the rest, 'A7' is kept as a number
  // while the second '#12' becomes empty, and a best lap from qualifying is not reported as one of
  // the race.
  const odd = [
    simCar(0, { carNumber: '#12', position: 999 }),
    simCar(1, { carNumber: 'A7', lapsCompleted: 12, bestLapTimeSec: 61.23456, carFlag: 'dsq' }),
    simCar(2, { carNumber: '12345', custId: 0 }),
    simCar(3, { carNumber: '#12', bestLapTimeSec: 60, bestLapFromQual: true }),
  ];
  expect(submissionRows(cars).map(({ finishPos }) => finishPos)).toEqual(
    Array.from({ length: 250 }, (_, index) => index + 1),
  );
  // The lap of 61.23456 s is rounded twice from the same source: 61235 in milliseconds and 612346
  // in ten-thousandths of a second.
  expect(submissionRows(odd)).toMatchObject([
    { custId: 101, carNumber: 'A7', laps: 12, status: 'dsq', bestLapMs: 61_235, bestLapTime: 612_346 },
    { custId: 103, carNumber: '', bestLapMs: null },
  ]);
});

test("the computer's drivers get ids of their own, one a car number", () => {
  // '7' and '#7' count as the same car number, and 'X' has no digits. That leaves '7', '8' and the
  // driver who has an id already: three distinct ids, two skipped cars.
  const drivers = ['7', '#7', 'X', '8'].map((carNumber, index) => simCar(index, { carNumber, custId: 0 }));
  const { cars, skipped } = checkCarNumbers([...drivers, simCar(9)]);
  expect(new Set(cars.map(({ custId }) => custId)).size).toBe(3);
  expect(skipped.map(({ reason }) => reason)).toEqual(['duplicate-car-number', 'no-numeric-car-number']);

  const offline = createOfflineSessions();
  // An id is the start time in whole seconds, 5000 giving 5. Going on from session 0 to 2 on the
  // same track keeps it; falling back to session 0 starts a new one, 70, and so does another
  // track, 80.
  const ids = [
    { trackId: 1, sessionNum: 0, now: 5_000 },
    { trackId: 1, sessionNum: 2, now: 60_000 },
    { trackId: 1, sessionNum: 0, now: 70_000 },
    { trackId: 2, sessionNum: 0, now: 80_000 },
  ].map((session) => {
    offline.note(session);
    return offline.current();
  });
  expect(ids).toEqual([5, 5, 70, 80]);
});

/**
 * Builds a finish submitter around a world that its callbacks read at the time of the call, so
 * changes to world take effect on the next try. Passing the same unsent file to two of them plays
 * a restart.
 */
function submitter(
  backend: ReturnType<typeof backendThat>,
  refused: string | null = null,
  unsent = unsentFinishesFile(tempFolder(), log),
) {
  const eventAt = (id: string, time: string) => ({
    ...{ id, startsAt: `2026-06-06T${time}:00Z`, subsessionId: null, status: 'scheduled' },
  });
  const world = {
    refused,
    linked: true,
    dataScope: 'default',
    seasonId: 's',
    isRead: true,
    events: [eventAt('e', '18:00')],
    sync: () => ({ ok: true }),
  };
  // Takes the place of the manager's record, to show whether a sent finish was handed on for
  // confirmation.
  const record = vi.fn(async () => {});
  const finishes = createFinishSubmitter({
    hosted: backend.hosted,
    refusal: () => world.refused,
    dataScope: () => world.dataScope,
    linkOf: () => (world.linked ? { ...link, seasonId: world.seasonId } : null),
    // Events are known just for season 's' and while isRead is true. Null stands for a season that
    // has not been read, which differs from a season without events.
    stateOf: () =>
      ({
        liveEvents: world.isRead && world.seasonId === 's' ? world.events : null,
        branding: null,
        error: 'NOT_SIGNED_IN',
      }) as unknown as SeasonState,
    sync: async () => world.sync(),
    nameOf: () => 'Cup',
    offlineSubsession: () => 0,
    manager: { record, all: async () => [['before', submission]] },
    unsent,
    usage: { noteOutcome() {}, trackEvent() {} },
    onAttempt() {},
    log,
  });
  // The subsession and session number become the capture key '9-2', by which a finish is
  // recognised when it is handed in again.
  const field = { cars: [simCar(0)], subSessionId: 9, sessionNum: 2, label: 'HEAT 1' };
  return {
    finishes,
    world,
    eventAt,
    record,
    // The link given here stays that of season 's', even after world has moved on: it belongs to
    // the race, while linkOf tells what the championship follows now.
    send: (trigger: 'auto' | 'manual', cars = field.cars) =>
      finishes.submit('c', link, { ...field, cars }, trigger),
  };
}

test('a finish reaches the league once, also when the league is away for an hour', async () => {
  const backend = backendThat(body({ ok: true }), timeout);
  const { finishes, record, send } = submitter(backend);
  // The backend said ok but gave no resultSetId, without which nothing could be confirmed later,
  // so it counts as a failure and is tried again.
  expect(await send('auto')).toEqual({ ok: false, error: 'bad response' });
  await vi.advanceTimersByTimeAsync(3_600_000);
  const tries = backend.asked.length;
  // Bounds the number of tries in the first hour, the first one included, so that the pause
  // between them has to be neither too short nor endless.
  expect([tries > 5 && tries < 15, finishes.lastSubmit('c')?.result]).toEqual([true, 'failed']);

  backend.answers.splice(0, 1, body({ ok: true, resultSetId: 'r' }));
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(backend.asked).toHaveLength(tries + 1);
  // The time of capture is still 19:00, though delivery came more than an hour later: retries
  // repeat the stored finish and don't stamp it anew.
  expect(backend.asked.at(-1)).toMatchObject({
    eventId: 'e',
    captureKey: '9-2',
    capturedAt: '2026-06-06T19:00:00.000Z',
  });
  expect(record).toHaveBeenCalledExactlyOnceWith('c', expect.objectContaining({ resultSetId: 'r' }));
  // An automatic repeat is answered from what is known, without a request. A manual one does go
  // out again, but two at the same moment share one request, hence just one more than before.
  expect(await send('auto')).toMatchObject({ ok: true, duplicate: true });
  await Promise.all([send('manual'), send('manual')]);
  expect(backend.asked).toHaveLength(tries + 2);
});

test('a finish reaches the league and the round of its race, whatever season the championship follows next', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  const backend = backendThat(refusal('INTERNAL', 500));
  const { finishes, world, record, send } = submitter(backend, null, unsent);
  await send('auto');
  expect(finishes.lastSubmit('c')).toMatchObject({ error: 'INTERNAL' });
  world.seasonId = 'next';
  // The failed try belongs to season 's', so it is not shown as the last one of the season that is
  // followed now.
  expect(finishes.lastSubmit('c')).toBeNull();
  await vi.advanceTimersByTimeAsync(60_000);
  finishes.stop();

  const later = submitter(backendThat(body({ ok: true, resultSetId: 'r' })), null, unsent);
  later.world.seasonId = 'next';
  // The second instance knows the finish from the file alone. No events are given for season
  // 'next', so the round has to come from what was saved with the finish.
  await later.finishes.resume();
  backend.answers.splice(0, 1, body({ ok: true, resultSetId: 'r' }));
  await vi.advanceTimersByTimeAsync(60_000);
  await vi.waitFor(async () => expect(await unsent.load()).toEqual([]));
  expect(backend.asked.length).toBeGreaterThan(1);
  for (const asked of backend.asked) expect(asked).toMatchObject({ seasonId: 's', eventId: 'e' });
  // Neither instance records the result for confirmation, because the championship has left the
  // season that the result belongs to.
  expect([record, later.record].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
});

test('a finish reaches its league while the data of another one are in use, also after a restart', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  // Two instances on one file: the first sends and is stopped, the second takes over what it left.
  const nights = [0, 1].map(() => {
    const backend = backendThat(timeout);
    return { backend, ...submitter(backend, null, unsent) };
  });
  const [night, nextDay] = nights as [(typeof nights)[0], (typeof nights)[0]];
  await night.send('auto');
  // The link is gone because other data are in use, not because the user removed it. The changed
  // dataScope tells the two apart, and tries go on.
  for (const { world } of nights) Object.assign(world, { linked: false, dataScope: 'other' });
  await vi.advanceTimersByTimeAsync(60_000);
  night.finishes.stop();
  await nextDay.finishes.resume();
  await vi.advanceTimersByTimeAsync(60_000);
  for (const { backend } of nights)
    expect(backend.asked.at(-1)).toMatchObject({ leagueId: 'l', eventId: 'e' });
  expect(night.backend.asked.length).toBeGreaterThan(1);
  // It can be confirmed there later.
  nextDay.backend.answers.splice(0, 1, body({ ok: true, resultSetId: 'r' }));
  await vi.advanceTimersByTimeAsync(3_600_000);
  // Unlike after a change of season, the result is recorded here, under the season of the race.
  expect(nextDay.record).toHaveBeenCalledExactlyOnceWith('c', expect.objectContaining({ seasonId: 's' }));
});

test('a league gets the places that stand a while after the flag, also when the service ends before', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  const backend = backendThat(body({ ok: true, resultSetId: 'r' }));
  const { finishes } = submitter(backend, null, unsent);
  // Hands in the field in the order of the given ids, under the same capture key each time, so a
  // later call revises the earlier one.
  const hold = (...custIds: number[]) => {
    const cars = custIds.map((custId, index) => simCar(index, { custId }));
    finishes.hold('c', link, { cars, subSessionId: 9, sessionNum: 2, label: 'HEAT 1' }, 'default');
  };
  hold(7, 8);
  await vi.advanceTimersByTimeAsync(5000);
  hold(8, 7);
  // The held finish is in the file before anything was sent; if the service ended now, the next
  // start would still find it.
  await vi.waitFor(async () => expect(await unsent.load()).toMatchObject([{ championshipId: 'c' }]));
  expect(backend.asked).toEqual([]);
  await vi.advanceTimersByTimeAsync(60_000);
  // Just one request goes out, with the order of the second call, 8 before 7.
  expect(backend.asked).toMatchObject([{ rows: [{ custId: 8 }, { custId: 7 }] }]);
  // Once sent, a finish with the same key is not sent by another hold, even though its places
  // differ.
  hold(7, 8);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(backend.asked).toHaveLength(1);
});

test('a race reaches its league and its round when the next league is up before its last car is in', async () => {
  const backend = backendThat(body({ ok: true, resultSetId: 'r' }));
  const { finishes, world } = submitter(backend);
  // World has already moved on when the finish is handed over, so league and round must be found
  // from the link and the 'default' scope passed to hold.
  Object.assign(world, { linked: false, dataScope: 'next' });
  finishes.hold('c', link, { cars: [simCar(0)], subSessionId: 9, sessionNum: 2, label: 'Race' }, 'default');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(backend.asked).toMatchObject([{ leagueId: 'l', eventId: 'e' }]);
});

test('a finish goes to the round of its race after a restart, too', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  await submitter(backendThat(timeout), null, unsent).send('auto');
  const backend = backendThat(timeout);
  const { finishes, world, eventAt } = submitter(backend, null, unsent);
  // After the restart the season has not been read yet, so the first minute passes without a list
  // of events to choose from.
  world.isRead = false;
  await finishes.resume();
  await vi.advanceTimersByTimeAsync(60_000);
  // The race had run on past the start of the next one.
  world.events.push(eventAt('next', '18:45'));
  world.isRead = true;
  await vi.advanceTimersByTimeAsync(3_600_000);
  // The added round began at 18:45, before the clock's 19:00, so choosing the latest started round
  // at the time of a retry would give 'next' instead of 'e'.
  expect(backend.asked.map(({ eventId }) => eventId)).toEqual(backend.asked.map(() => 'e'));
});

test('a finish waits for the season that is being read, though the last try had failed', async () => {
  const backend = backendThat(body({ ok: true, resultSetId: 'r' }));
  const { world, send } = submitter(backend);
  world.isRead = false;
  let asked = 0;
  // Three reads fail in a passing way and the fourth brings the events, while still reporting
  // failure. The submitter must look at the state again rather than trust the reply.
  world.sync = () => {
    asked += 1;
    world.isRead = asked > 3;
    return { ok: false, isPassing: true };
  };
  const sending = send('auto');
  // The submission is waiting inside its own promise, so time has to be moved on before that
  // promise is awaited; the other way round the test would hang.
  await vi.advanceTimersByTimeAsync(5000);
  expect(await sending).toMatchObject({ ok: true });
  expect(backend.asked).toMatchObject([{ eventId: 'e' }]);
});

test('a finish of a time without an account goes out as soon as somebody signs in', async () => {
  const backend = backendThat(refusal('NOT_SIGNED_IN', 401), body({ ok: true, resultSetId: 'r' }));
  const { finishes, send } = submitter(backend);
  await send('auto');
  finishes.retryNow();
  // No time passes here, only due timers and promises run: the repeat must come from retryNow and
  // not from the regular pause.
  await vi.advanceTimersByTimeAsync(0);
  expect(finishes.lastSubmit('c')?.result).toBe('sent');
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(backend.asked).toHaveLength(2);
});

test('a finish that is not sent yet goes out after the next start, and only then is forgotten', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  const before = submitter(backendThat(refusal('UNAUTHENTICATED', 401)), null, unsent);
  await before.send('auto');
  // Same capture key, other driver: the manual entry replaces the automatic one in the file, which
  // therefore holds one finish with custId 77.
  await before.send('manual', [simCar(0, { custId: 77 })]);
  before.finishes.stop();
  await vi.waitFor(async () => expect(await unsent.load()).toHaveLength(1));

  // An instance that refuses for a simulated race sends nothing in an hour, yet must leave the
  // stored finish alone for the next one.
  const rehearsal = backendThat(body({}));
  await submitter(rehearsal, 'simulated-race', unsent).finishes.resume();
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(rehearsal.asked).toEqual([]);

  const backend = backendThat(body({ ok: true, resultSetId: 'r' }));
  const { finishes } = submitter(backend, null, unsent);
  await finishes.resume();
  // The id 'before' comes from the list of the manager's earlier submissions, so resume also
  // restores what was sent before the start.
  expect(finishes.lastSubmit('before')).toMatchObject({ result: 'sent', resultSetId: 'r' });
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(backend.asked).toMatchObject([{ captureKey: '9-2', eventId: 'e', rows: [{ custId: 77 }] }]);
  await vi.waitFor(async () => expect(await unsent.load()).toEqual([]));
});

test('a race that ends while the service starts leaves those alone that still wait', async () => {
  const unsent = unsentFinishesFile(tempFolder(), log);
  const away = () => submitter(backendThat(refusal('UNAUTHENTICATED', 401)), null, unsent);
  await away().send('auto');
  const { finishes } = away();
  const next = { cars: [simCar(0)], subSessionId: 10, sessionNum: 2, label: 'HEAT 2' };
  // Loading the file and storing a new finish overlap on purpose. Were the new list written before
  // the old one is read in, '9-2' would be lost.
  await Promise.all([finishes.resume(), finishes.submit('c', link, next, 'auto')]);
  const keys = async () => (await unsent.load()).map((finish) => finish.submission.captureKey).sort();
  await vi.waitFor(async () => expect(await keys()).toEqual(['10-2', '9-2']));
});

test('what the league refuses, and what must not reach it, is not sent again', async () => {
  const refusing = backendThat(refusal('FORBIDDEN', 403));
  await submitter(refusing).send('auto');
  const gone = backendThat(timeout);
  const unlinked = submitter(gone);
  await unlinked.send('auto');
  // The link is removed while dataScope stays 'default', so this is a real unlinking and the
  // waiting finish is dropped after its one try. With another scope in use it would have been
  // kept.
  unlinked.world.linked = false;
  const madeUp = backendThat(body({}));
  expect(await submitter(madeUp, 'simulated-race').send('manual')).toEqual({
    ok: false,
    error: 'simulated-race',
  });
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect([refusing, gone, madeUp].map(({ asked }) => asked.length)).toEqual([1, 1, 0]);
});

async function manager(backend: ReturnType<typeof backendThat>) {
  const folder = tempFolder();
  const path = join(folder, 'last.json');
  const world = { seasonId: 's' };
  // Each call opens a new manager on the same path, which is how the tests play a restart; nothing
  // but the file carries over.
  const open = () =>
    createResultSubmissionManager({
      file: lastSubmissionsFile(jsonFileStorage(path), log),
      linkOf: () => ({ ...link, ...world }),
      hosted: backend.hosted,
      sync: async () => ({ ok: true }),
      log,
    });
  return { folder, path, open, world };
}
const ready = body({ canConfirm: true, scoringSeq: 4, summary: { drivers: 20 } });

test('only what the last check showed is confirmed, and once', async () => {
  vi.useRealTimers();
  const backend = backendThat(ready, body({ standingsVersion: 8 }));
  const results = (await manager(backend)).open();
  expect(await results.check('c')).toMatchObject({ reason: 'noSubmission' });
  await results.record('c', submission);
  expect(await results.check('c')).toMatchObject({
    reason: 'ready',
    scoringSeq: 4,
    summary: { drivers: 20 },
  });
  // Both calls start before the first has its answer, so the second meets one in progress and is
  // turned away instead of queued.
  const answers = await Promise.all([results.confirm('c', 4, 'r'), results.confirm('c', 4, 'r')]);
  expect(answers).toEqual([
    { ok: true, standingsVersion: 8, synced: true },
    { ok: false, reason: 'busy' },
  ]);
  expect(backend.asked.at(-1)).toMatchObject({ action: 'resultSetConfirm', expectedSeq: 4 });

  backend.answers.splice(0, 1, ready);
  // The backend still reports scoringSeq 4, yet the call counts as stale: the earlier check was
  // used up by the confirmation. A new check comes along in the answer, and no second confirmation
  // is sent.
  expect(await results.confirm('c', 4, 'r')).toMatchObject({ reason: 'stale', check: { canConfirm: true } });
  expect(backend.asked.filter(({ action }) => action === 'resultSetConfirm')).toHaveLength(1);
});

test('with made-up leagues a result is confirmed without asking anybody', async () => {
  vi.useRealTimers();
  const backend = backendThat(timeout);
  backend.hosted.mock = true;
  const results = (await manager(backend)).open();
  await results.record('c', submission);
  const { scoringSeq } = await results.check('c');
  expect(await results.confirm('c', scoringSeq, 'r')).toMatchObject({ ok: true, synced: true });
  expect(backend.asked).toEqual([]);
});

// After a timeout or a STALE reply nobody knows what the league holds now, so both answers carry a
// fresh check. Other refusals are passed on by code, except the one that has a reason of its own.
test.each<[string, HostedReply, object]>([
  ['no answer', timeout, { reason: 'uncertain', check: { reason: 'ready' } }],
  ['another change', refusal('STALE', 409), { reason: 'stale', check: { reason: 'ready' } }],
  ['a refusal', refusal('LOCKED', 409), { reason: 'refused', code: 'LOCKED' }],
  ['no word of the simulator', refusal('IRACING_UNAVAILABLE', 503), { reason: 'iracingUnavailable' }],
])('a confirmation that meets %s says so', async (_, reply, answer) => {
  vi.useRealTimers();
  // The three answers serve the first check, the confirmation and the check that may follow it.
  const results = (await manager(backendThat(ready, reply, ready))).open();
  await results.record('c', submission);
  await results.check('c');
  expect(await results.confirm('c', 4, 'r')).toMatchObject({ ok: false, ...answer });
});

test('what was handed in last is known after a restart; a damaged file is kept, and another season has none', async () => {
  vi.useRealTimers();
  const { folder, path, open, world } = await manager(backendThat(ready));
  await open().record('c', submission);
  expect(await open().all()).toEqual([['c', submission]]);
  // The entry stays in the file but belongs to season 's', so it is hidden while the link names
  // another season.
  world.seasonId = 'next';
  expect([await open().lastSubmission('c'), await open().all()]).toEqual([null, []]);
  world.seasonId = 's';
  // A time that is not a number spoils just its own entry: 'c' is dropped and 'd' is still read.
  await writeFile(path, JSON.stringify({ c: { ...submission, at: 'now' }, d: submission }));
  const partly = open();
  expect([await partly.lastSubmission('c'), await partly.lastSubmission('d')]).toEqual([null, submission]);
  await writeFile(path, '{"c":');
  const fresh = open();
  expect(await fresh.lastSubmission('c')).toBeNull();
  await fresh.record('c', submission);
  // One file is the new one, the other the broken one that was set aside rather than overwritten.
  expect(await readdir(folder)).toHaveLength(2);
});

test('standings are published when they change, and a refusal waits for the operator', async () => {
  const backend = backendThat(body({}));
  const world = { on: true, active: 'c', points: 1 };
  const publisher = createStandingsPublisher({
    getSettings: () => ({ publishStandings: world.on, standingsChampionshipId: 'c', leagueId: 'l' }),
    activeChampionshipId: () => world.active,
    championshipName: () => 'Cup',
    unavailableReason: () => null,
    getUpload: () => ({ rows: [{ points: world.points }] }) as unknown as StandingsBlock,
    hosted: backend.hosted,
    log,
  });
  publisher.start();
  const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);
  // The first publication comes after ten seconds. The following ticks find the same standings and
  // send nothing, and as the reply names no count, drivers is the number of rows sent.
  await minutes(5);
  expect([backend.asked.length, publisher.status()]).toMatchObject([
    1,
    { state: 'published', drivers: 1, championship: 'Cup' },
  ]);
  world.active = 'other';
  await minutes(1);
  expect(publisher.status()).toMatchObject({ state: 'waiting', reason: 'otherChampionship', drivers: 1 });
  world.active = 'c';
  world.on = false;
  expect(publisher.status()).toMatchObject({ state: 'off' });
  // A tick while publishing is off makes the publisher forget what it sent, so unchanged standings
  // go out again once it is back on.
  await minutes(1);
  world.on = true;
  await minutes(1);
  expect(backend.asked).toHaveLength(2);

  world.points = 2;
  backend.answers.splice(0, 1, refusal('FORBIDDEN', 403));
  // An hour of ticks adds one request, because FORBIDDEN stops further tries until poke is called.
  await minutes(60);
  expect([backend.asked.length, publisher.status()]).toMatchObject([3, { state: 'error', stopped: true }]);
  backend.answers.splice(0, 1, timeout);
  publisher.poke();
  // The poke leads to a try after 1.5 seconds, and the five-minute pause, checked once a minute,
  // allows two more: six requests in all.
  await minutes(12);
  expect(publisher.status()).toMatchObject({ reason: 'offline', stopped: false });
  expect(backend.asked.length).toBeLessThan(8);
  backend.answers.splice(0, 1, body({ drivers: 7 }));
  // A forced run ignores the pause, and the count of 7 from the reply wins over the single row
  // sent.
  expect(await publisher.publishNow()).toMatchObject({ state: 'published', drivers: 7 });
  publisher.stop();
});
