/*
 * Runs director commands against a simulated race and checks what they do to the camera, the
 * replay, the chat and the penalties on air. Most tests send a request through the server's route,
 * let the race run on a moment and read the hub's state; a few call the action runner directly.
 * Spies on the runtime and its director count what reaches the simulator. Each call to the setup
 * opens its own runtime, and two of them share rulings only when they are given the same folder.
 * The later tests put a forwarding function on the runtime, which makes it hand its commands to
 * another machine.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { readVisit } from '../../../pages/control/visits/readVisit.ts';
import { OWN_REQUEST } from '../../lib/guardRequests.ts';
import { openRulings } from '../stores/openRulings.ts';
import { directorRoutes, runDirectorAction } from './director.ts';

/**
 * The cockpit group, which a cut by car number falls back to when the request has no group at all.
 */
const ONBOARD = 7;
const CHASE = 17;

/**
 * Pass a folder to open a second runtime on the rulings that an earlier one wrote, as after a
 * restart.
 */
async function direct(folder = tempFolder()) {
  const rulings = await openRulings(folder, { warn: console.error });
  const noteRequest = vi.fn();
  const { runtime, mock } = await openRuntime({
    race: { start: 'restart', cars: 12 },
    routes: (started) => [directorRoutes(started, rulings, noteRequest)],
  });
  const get = askServer(runtime.server);
  // Lets the race run before the first command, so that there are cars and positions to read.
  mock.advance(10);
  return {
    runtime,
    mock,
    noteRequest,
    /** The answer, and the race a moment later. */
    async ask(path: string, headers = {}) {
      const { status, json, headers: told } = await get(`/api/director/${path}`, { headers });
      // A command shows in the state only once the simulation has moved on, so the state must be
      // read after this step.
      mock.advance(0.2);
      const state = runtime.hub.publisher.latestState() as SimState;
      return {
        status,
        state,
        answer: json as Record<string, unknown>,
        headers: told,
        focused: state.cars.find((car) => car.carIdx === state.focusedCarIdx),
      };
    },
  };
}

test('the camera goes where it is sent, and keeps the group that is named as empty or 0', async () => {
  const { ask, runtime } = await direct();
  const third = await ask(`cam-position?p=3&group=${CHASE}`);
  expect(third.focused?.position).toBe(3);
  expect(third.state.camGroupNumber).toBe(CHASE);
  const other = third.state.cars.find((car) => car.position === 5)?.carNumber;

  // Only a group that is absent gets the default. An empty one is still a string, so it passes
  // through and the chase camera from the cut above stays.
  for (const group of ['&group=', '&group=0']) {
    const { state, focused } = await ask(`cam-number?n=${other}${group}`);
    expect([focused?.carNumber, state.camGroupNumber]).toEqual([other, CHASE]);
  }
  expect((await ask(`cam-number?n=${other}`)).state.camGroupNumber).toBe(ONBOARD);
  // Moves the picture off the car first; otherwise the next cut to it would prove nothing.
  expect((await ask('cam-leader')).focused?.carNumber).not.toBe(other);
  // With car 12, say, this asks for "0012": the number is matched to a car and replaced by the
  // car's own before the simulator gets it.
  expect((await ask(`cam-number?n=00${other}`)).focused?.carNumber).toBe(other);
  const leader = (await ask('cam-leader')).focused;
  expect(leader?.position).toBe(1);
  expect((await ask('cam-next-on-track')).focused?.carNumber).not.toBe(leader?.carNumber);
  expect((await ask('cam-prev-on-track')).focused?.carNumber).toBe(leader?.carNumber);
  const shown = () => runtime.hub.meta.operatorCut;
  const before = shown();
  // Nobody drives here, so the action ends before the cut is noted: it answers ok with no
  // position, and the key last shown as on air stays.
  expect((await ask('cam-my-car')).answer).toEqual({ ok: true, action: 'cam-my-car', position: null });
  expect(shown()).toBe(before);
  expect((await ask('cameras')).answer.groups).toContainEqual({ num: ONBOARD, name: 'Cockpit' });
});

test('places mean the cars that viewers see in them, whomever the simulator still counts', async () => {
  const { ask, runtime } = await direct();
  const { hub } = runtime;
  const numberIn = (place: number) =>
    hub.publisher.latestState()?.cars.find((car) => car.position === place)?.carNumber ?? '';
  // Takes the cars in places 1, 2 and 4; the gap skips place 3. With the first car hidden, place 2
  // is seen as 1 and place 4 as 3.
  const [hidden, first, , third] = [1, 2, 3, 4].map(numberIn);
  hub.setSceneConfig({ excludedEntities: { drivers: [hidden ?? ''], classes: [] } });
  expect((await ask('cam-position?p=3')).focused?.carNumber).toBe(third);
  expect((await ask('cam-leader')).focused?.carNumber).toBe(first);
});

test('who jumps right after the way back to the race stays where he jumped to', async () => {
  const { mock, runtime } = await direct();
  // Gives the replay a past to jump into, since both jumps go to second 5.
  mock.advance(30);
  const goLive = vi.spyOn(runtime.director, 'replayGoLive');
  // Must come before the actions, so that timers they start run on the fake clock and can be
  // played out below.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  for (const [action, params] of [
    ['jump', { time: '5' }],
    ['live', {}],
    ['jump', { time: '5' }],
  ] as const) {
    runDirectorAction(runtime, action, params);
    mock.advance(0.1);
  }
  // Time enough for a pending return to the race to act. The second jump has called it off, so the
  // one call made by the live action itself remains.
  vi.advanceTimersByTime(2000);
  expect(goLive).toHaveBeenCalledTimes(1);
});

test('the replay obeys, in this session unless another is named', async () => {
  const { ask, mock, runtime } = await direct();
  mock.advance(30);
  const jump = vi.spyOn(runtime.director, 'replayJumpToSessionTime');
  const { state } = await ask('pause');
  expect(state.replay).toMatchObject({ state: 'paused', speed: 0 });
  // Twenty seconds back is about 1200 frames at 60 a second; the check asks for more than 1140,
  // which leaves a second for rounding.
  const then = Math.floor(state.sessionTime) - 20;
  expect((await ask(`jump?time=${then}`)).state.replay?.framesToLive).toBeGreaterThan(19 * 60);
  await ask('jump?time=30&session=0');
  // The first jump named no session and got the current one. The "0" of the second is a string
  // that is not empty, so it counts as named.
  expect(jump.mock.calls).toEqual([
    [state.sessionNum, then],
    [0, 30],
  ]);
});

test('the way back to the race ends a replay that is only tried out on air, too', async () => {
  const { ask, runtime } = await direct();
  const shown = () => runtime.hub.publisher.shownState()?.replay.state;
  runtime.hub.setTestReplayState('playing');
  expect(shown()).toBe('playing');
  await ask('live');
  expect(shown()).toBe('live');
});

test.each([
  ['sim-ui?hidden=yes', 'missing/invalid ?hidden (1 or 0)'],
  ['jump', 'missing numeric ?time (seconds)'],
  ['chat-send?line=!restart', 'missing/invalid ?line (admin chat command)'],
  ['explode', 'unknown action'],
])('refuses %s', async (path, error) => {
  const { status, answer } = await (await direct()).ask(path);
  expect({ status, ...answer }).toEqual({ status: 400, ok: false, action: path.split('?')[0], error });
});

test('a penalty goes on air when its line goes out, never while the simulator refuses it', async () => {
  const { ask, runtime } = await direct();
  const penalties = () => runtime.hub.publisher.latestState()?.raceControl?.penalties ?? [];
  const number = runtime.hub.publisher.latestState()?.cars[2]?.carNumber;
  // The line must be encoded: a bare # would begin the fragment of the address and cut off the car
  // number.
  const line = `chat-send?line=${encodeURIComponent(`!black #${number} D`)}&reason=contact&by=auto`;

  // While the argument is built the spy still calls the real status, so only the blocked keys
  // differ from it.
  const status = vi.spyOn(runtime, 'status').mockReturnValue({ ...runtime.status(), simKeyBlocked: true });
  expect(await ask(line)).toMatchObject({ status: 400, answer: { ok: false } });
  expect(penalties()).toHaveLength(0);
  status.mockRestore();
  const state = runtime.hub.publisher.latestState() as SimState;
  const latest = vi.spyOn(runtime.hub.publisher, 'latestState');
  latest.mockReturnValue({ ...state, capabilities: simCapabilities.acc });
  expect(runDirectorAction(runtime, 'chat-send', { line: `!black #${number} D` }).code).toBe(400);
  // Must be undone before the penalties are counted, because they are read through the same
  // method.
  latest.mockRestore();
  expect(penalties()).toHaveLength(0);

  expect((await ask(line)).answer).toEqual({ ok: true, action: 'chat-send', status: 'queued' });
  expect(penalties()).toMatchObject([
    { carNumber: number, type: 'driveThrough', reason: 'contact', source: 'auto' },
  ]);
});

test('a ruling that two pages send is typed once, and never when one has stopped it', async () => {
  const folder = tempFolder();
  const { ask, runtime } = await direct(folder);
  const chat = vi.spyOn(runtime.director, 'sendChatLine');
  const line = `chat-send?line=${encodeURIComponent('!yellow')}&once=`;
  // The repeated name is answered with 200 as well, but only two lines are typed for the three
  // requests.
  for (const name of ['first', 'first', 'second']) expect((await ask(line + name)).status).toBe(200);
  expect(chat).toHaveBeenCalledTimes(2);
  // A stop types nothing itself; it only notes the name, so that a later request to send it is
  // refused.
  await ask(`${line}third&stop=1`);
  expect((await ask(`${line}third`)).answer).toMatchObject({ ok: false, error: 'stopped' });
  expect(chat).toHaveBeenCalledTimes(2);

  // The file is written some time after the answer. The second runtime must not open the folder
  // before the last ruling is in it.
  await expect.poll(() => readFileSync(join(folder, 'rulings.json'), 'utf8')).toContain('third');
  const restarted = await direct(folder);
  const chatAgain = vi.spyOn(restarted.runtime.director, 'sendChatLine');
  // Known as sent from the file, so the answer is ok although nothing is typed again.
  expect((await restarted.ask(`${line}second`)).answer).toMatchObject({ ok: true });
  expect((await restarted.ask(`${line}third`)).answer).toMatchObject({ ok: false, error: 'stopped' });
  expect(chatAgain).not.toHaveBeenCalled();
});

test('two hands give a car one penalty for one offence; who wants to give it twice can', async () => {
  const { ask, runtime } = await direct();
  const typed: ChatLine[] = [];
  // Stands in for the simulator's chat: it numbers the lines from 1 and reports the whole list
  // each time, as a copy that later lines can't change.
  const chat = vi.spyOn(runtime.director, 'sendChatLine').mockImplementation((line) => {
    typed.push({ id: typed.length + 1, line, status: 'queued' });
    runtime.hearChat([...typed]);
  });
  const number = runtime.hub.publisher.latestState()?.cars[2]?.carNumber;
  const give = async (from: string, reason = '') =>
    (await ask(`chat-send?line=${encodeURIComponent(`!black #${number} D`)}&from=${from}&reason=${reason}`))
      .answer.ok;
  // The second hand hears ok too, though its line is not typed: the same penalty already stands
  // from someone else.
  expect([await give('desk'), await give('stewards')]).toEqual([true, true]);
  expect(chat).toHaveBeenCalledTimes(1);
  expect(runtime.hub.publisher.latestState()?.raceControl?.penalties).toHaveLength(1);
  await give('desk');
  expect(chat).toHaveBeenCalledTimes(2);
  await ask(`chat-send?line=${encodeURIComponent(`!clear #${number}`)}&from=desk`);
  await give('stewards');
  expect(chat, 'given anew after it was taken back').toHaveBeenCalledTimes(4);
  runtime.hearChat(typed.map((one) => ({ ...one, status: one.id === 4 ? 'failed' : 'sent' })));
  const open = () =>
    runtime.hub.publisher.latestState()?.raceControl?.penalties.filter(({ cleared }) => !cleared);
  expect(open(), 'the simulator never got it').toEqual([]);
  await give('desk', 'cut');
  await give('stewards', 'contact');
  expect(chat, 'two offences').toHaveBeenCalledTimes(6);
  expect(open()).toMatchObject([{ reason: 'cut' }, { reason: 'contact' }]);
});

test('no address that the service itself asks is taken for a command', async () => {
  const { ask, runtime } = await direct();
  const chat = vi.spyOn(runtime.director, 'sendChatLine');
  const { status } = await ask(`chat-send?line=${encodeURIComponent('!dq #15')}`, { [OWN_REQUEST]: '1' });
  expect([status, chat.mock.calls]).toEqual([403, []]);
});

test('the automatic director makes room for people, not for itself or another angle', async () => {
  const { ask, runtime } = await direct();
  await ask('cam-position?p=2&src=engine&sit=battle&ci=4');
  // A change of angle notes nothing, so the automatic shot stands and no pause for an operator
  // begins.
  await ask('cam-position?p=2&src=operator-angle&group=9');
  expect(runtime.hub.meta).toMatchObject({ autoShot: { situation: 'battle', carIdx: 4 } });
  expect(runtime.hub.meta.externalOverrideUntil ?? null).toBeNull();
  await ask('cam-position?p=2');
  expect(runtime.hub.meta.autoShot).toBeNull();
  expect(runtime.hub.meta.externalOverrideUntil).toBeGreaterThan(Date.now());
});

test('pages hear by which key the picture was chosen, until anybody cuts again', async () => {
  const { ask, runtime } = await direct();
  const cuts = ['cam-leader', 'cam-leader?src=operator-angle&group=9', 'cam-number?n=4'];
  const told: unknown[] = [];
  for (const cut of [...cuts, 'cam-leader', 'cam-position?p=2&src=engine&sit=battle&ci=4']) {
    await ask(cut);
    told.push(runtime.hub.meta.operatorCut);
  }
  // The change of angle keeps the key of the cut before it, and the automatic director's cut
  // clears it.
  expect(told).toEqual(['cam-leader', 'cam-leader', 'cam-number', 'cam-leader', null]);
});

test('a link that somebody follows only asks; the answer goes out like that of a button box', async () => {
  const { ask, runtime } = await direct();
  const chat = vi.spyOn(runtime.director, 'sendChatLine');
  const line = `chat-send?line=${encodeURIComponent('!dq #3 & more')}`;
  // Browsers leave out the sec-fetch headers at a plain http address in the network, so there this
  // header is the mark of a page being opened.
  const atNetworkAddress = { 'upgrade-insecure-requests': '1' };
  expect((await ask(line, atNetworkAddress)).status).toBe(303);
  const visit = { ...atNetworkAddress, 'sec-fetch-site': 'none', 'sec-fetch-dest': 'document' };
  // The key must come back in the address of the page, but not among the words of the command that
  // is shown.
  const { status, headers } = await ask(`${line}&key=secret`, visit);
  expect([status, chat.mock.calls]).toEqual([303, []]);
  const [, key, hash = ''] = /^\/\?key=(\w+)(#.*)$/.exec(String(headers.location)) ?? [];
  expect(key).toBe('secret');
  const { address = '', words } = readVisit(hash) ?? {};
  expect(words).toBe('chat-send line=!dq #3 & more');
  // Sent without a browser's headers, as a button box would, the same command is carried out. The
  // & in the line has survived the way through the fragment.
  expect((await ask(address.replace('/api/director/', ''))).status).toBe(200);
  expect(chat).toHaveBeenCalledWith('!dq #3 & more');
});

test.each([
  ['on a page of this server', { 'sec-fetch-site': 'same-origin', 'sec-fetch-dest': 'image' }],
  ['on another page in an old browser', { referer: 'https://evil.example/' }],
])('a picture %s commands nothing', async (_, headers) => {
  const { ask, runtime } = await direct();
  const chat = vi.spyOn(runtime.director, 'sendChatLine');
  expect((await ask(`chat-send?line=${encodeURIComponent('!dq #3')}`, headers)).status).toBe(403);
  expect(chat).not.toHaveBeenCalled();
});

test('on a receiver every action goes to the other machine, with its intent', async () => {
  const { runtime } = await direct();
  const forwardDirector = vi.fn();
  const params = { p: '1', src: 'engine' };
  // Forwarding comes before any check of the action, so even an unknown one is answered with 200;
  // judging it is left to the other machine.
  expect(runDirectorAction({ ...runtime, forwardDirector }, 'explode', params)).toEqual({
    code: 200,
    body: { ok: true, action: 'explode', forwarded: true },
  });
  expect(forwardDirector).toHaveBeenCalledWith('explode', params, 'engine');
});

test('on a receiver a penalty is given once the other machine has it', async () => {
  const { runtime, ask } = await direct();
  for (const hasArrived of [true, false]) {
    runtime.forwardDirector = async () => hasArrived;
    const { status, answer } = await ask(`chat-send?line=${encodeURIComponent('!dq #3')}`);
    expect([status, answer.ok]).toEqual(hasArrived ? [200, true] : [400, false]);
  }
});

test('on a receiver a ruling that was lost is told to all that sent it, and can be sent again', async () => {
  const { runtime, ask, noteRequest } = await direct();
  const ruling = `chat-send?line=${encodeURIComponent('!dq #3')}&once=lost`;
  // Held open by hand, so that the second request arrives while the first is still underway.
  const link = Promise.withResolvers<boolean>();
  const forward = vi.fn(() => link.promise);
  runtime.forwardDirector = forward;
  const both = Promise.all([ask(ruling), ask(ruling)]);
  // Once both are noted, both wait for the same promise. Resolved earlier, the loss could be
  // forgotten before the second request came, which would then forward the ruling itself.
  await vi.waitFor(() => expect(noteRequest).toHaveBeenCalledTimes(2));
  link.resolve(false);
  expect([(await both).map(({ status }) => status), forward.mock.calls.length]).toEqual([[400, 400], 1]);
  // The loss made the store forget the name, so the third request is forwarded anew instead of
  // passing for sent.
  forward.mockResolvedValue(true);
  expect([(await ask(ruling)).status, forward.mock.calls.length]).toEqual([200, 2]);
});
