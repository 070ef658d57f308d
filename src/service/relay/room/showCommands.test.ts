/*
 * Checks that commands of guests and stewards reach the show, and that refusals name their reason.
 * Each test opens its own mock race through openShow(), sends commands with room.say() and then
 * reads the hub, the scene config or the chat. Where the effect is a call to the director, a spy
 * records it. Outcomes are compared in part, through accepted and refused(), so further fields of
 * an answer do not matter.
 */
import { expect, test, vi } from 'vitest';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { openTestRoom, type TestRoom } from '../../../../tests/lib/openTestRoom.ts';
import { runDirectorAction } from '../../hub/server/director.ts';
import { createShowCommands } from './showCommands.ts';

/** A guest and a steward at the made-up race, some laps after its start. */
async function openShow() {
  const { runtime, mock } = await openRuntime({ race: { start: 'green' } });
  mock.advance(120);
  const room = await openTestRoom({
    showCommands: (desk) => createShowCommands(runtime, desk),
    holdMessages: runtime.hub.holdStewardCues,
  });
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' }, { guest_id: 'g' });
  await room.arrive('g', 'ann');
  const { hub } = runtime;
  // config is a function because the scene config has to be read anew after each command.
  return { ...{ runtime, mock, room, hub }, config: () => hub.meta.sceneConfig };
}
const accepted = { status: 'accepted' };
const refused = (reason: string) => ({ status: 'rejected', reason });

test('a guest takes the camera to a car and its angle, and the automatic director makes room', async () => {
  const { runtime, mock, room, hub } = await openShow();
  const toNumber = vi.spyOn(runtime.director, 'camToCarNumber');
  // The mock moves on by one step first, so that the latest state can show what the command did to
  // the camera.
  const focused = () => {
    mock.advance(1);
    const state = hub.publisher.latestState();
    return state?.cars.find(({ carIdx }) => carIdx === state.focusedCarIdx);
  };
  const cars = hub.publisher.latestState()?.cars ?? [];
  const car = cars.find(({ position }) => position === 9);
  const cam = (action: string, fields: object = {}) => room.say('g', { kind: 'cam', action, ...fields });

  expect(cam('number', { carNumber: car?.carNumber })).toMatchObject(accepted);
  expect(focused()?.carIdx).toBe(car?.carIdx);
  expect(hub.meta.externalOverrideUntil).toBeGreaterThan(Date.now());
  // The number must arrive as text: as a number, '0999' would lose its leading zero.
  cam('number', { carNumber: '0999' });
  expect(toNumber).toHaveBeenLastCalledWith('0999', 0, 0);
  // Number('') and Number(' ') are 0, so only the check for empty text refuses them; 'x' fails as
  // NaN.
  for (const carNumber of ['', ' ', 'x']) {
    expect(cam('number', { carNumber })).toMatchObject(refused('invalid_args'));
  }

  // Set back to 0, because the cut to a car above has raised it and the check further down needs
  // to see that the angle does not.
  hub.setRuntimeMeta({ externalOverrideUntil: 0 });
  const group = hub.publisher.latestState()?.cameraGroups.at(-1)?.num;
  expect(cam('group', { group })).toMatchObject(accepted);
  expect(focused()?.carIdx).toBeDefined();
  expect(hub.publisher.latestState()?.camGroupNumber).toBe(group);
  // Another angle is no cut.
  expect(hub.meta.externalOverrideUntil).toBe(0);
  expect(cam('group', { group: 64 })).toMatchObject(refused('unknown_target'));
});

test('what a guest changes is changed in the show; what there is not he is told', async () => {
  const { runtime, room, hub, config } = await openShow();
  const { cars = [], sessionNum } = hub.publisher.latestState() ?? {};
  const classId = cars[0]?.classId ?? 0;
  // Gives the class of the first car the name that selectClasses uses below.
  hub.applyStateMessage({ kind: 'setClassName', classId, name: 'Masters' });
  // battle starts off, so showing it is a visible change; results is on, so its cue can be held.
  hub.setSceneConfig({
    features: { battle: false, results: true },
    autoDirector: { enabled: false, armed: false },
    media: {
      enabled: true,
      items: [{ id: 'ad1', name: 'Ad', role: 'ad', mediaUrl: '/media/x.mp4', mediaKind: 'video' }],
    },
  });
  // old and new share the lower third while apart sits in the top bar, so taking new has to switch
  // old off and leave apart on.
  for (const id of ['old', 'new', 'apart']) {
    const region = { region: id === 'apart' ? 'topBar' : 'lowerThird', priority: 50 };
    const graphic = { id, name: id, region };
    runtime.settings.graphics.published.save(graphic);
  }
  hub.setSceneConfig({ features: { 'custom:old': true, 'custom:apart': true } });
  const graphicsOn = () =>
    ['old', 'new', 'apart'].filter((id) => config().features[`custom:${id}`]).join(' ');
  const sent = vi.spyOn(hub, 'applyStateMessage');
  // Each case gives a command, its outcome and, where something should change, how to read it and
  // the value expected. They run in order on one show: 'toggle' finds apart on after 'take', and
  // 'clear' ends the bumper that 'play' started.
  const cases: [command: object, outcome: object, seen?: () => unknown, value?: unknown][] = [
    [{ kind: 'overlay', action: 'show', key: 'battle' }, accepted, () => config().features.battle, true],
    [{ kind: 'overlay', action: 'show', key: 'constructor' }, refused('unknown_target')],
    [
      { kind: 'overlayCue', key: 'results', mode: 'hold' },
      accepted,
      () => config().overlayCues.results?.mode,
      'hold',
    ],
    [
      { kind: 'overlayCue', key: 'penalty', mode: 'show' },
      { ...refused('cue_refused'), cue: { key: 'penalty', why: 'off' } },
    ],
    [{ kind: 'overlayCue', key: 'leaderboard', mode: 'show' }, refused('unknown_target')],
    [
      { kind: 'popout', action: 'show', column: 'last' },
      accepted,
      () => config().leaderboard.popout.held,
      'last',
    ],
    [
      { kind: 'popout', action: 'fire', column: 'best' },
      accepted,
      () => config().leaderboard.popout.fire,
      { column: 'best', nonce: 1 },
    ],
    [{ kind: 'popout', action: 'fire', column: 'name' }, refused('unknown_target')],
    [{ kind: 'hLeaderboard', metric: 'gap' }, accepted, () => config().horizontalLeaderboard.metric, 'gap'],
    [{ kind: 'theme', themeId: 'no-such' }, refused('unknown_target')],
    [{ kind: 'customGraphic', action: 'show', docId: 'no-such' }, refused('unknown_target')],
    [{ kind: 'customGraphic', action: 'take', docId: 'new' }, accepted, graphicsOn, 'new apart'],
    [{ kind: 'customGraphic', action: 'toggle', docId: 'apart' }, accepted, graphicsOn, 'new'],
    [{ kind: 'sting', id: 'no-such' }, refused('unknown_target')],
    [{ kind: 'bumper', action: 'play', id: 'no-such' }, refused('unknown_target')],
    [{ kind: 'bumper', action: 'play', id: 'ad1' }, accepted, () => hub.meta.activeBumper?.ids, ['ad1']],
    [{ kind: 'bumper', action: 'clear' }, accepted, () => hub.meta.activeBumper, null],
    [
      { kind: 'autoDirector', action: 'arm' },
      accepted,
      () => hub.getAutoDirectorState(),
      { enabled: true, armed: true },
    ],
    [
      { kind: 'autoDirector', action: 'selectClasses', classNames: ['Masters', 'no such'] },
      accepted,
      () => config().autoDirector.selection.classIds,
      [classId],
    ],
    [
      { kind: 'autoDirector', action: 'setSituationCamera', situation: 'pit', enabled: true },
      accepted,
      () => config().autoDirector.cameraPrefs.situations.pit.enabled,
      true,
    ],
    [
      { kind: 'flag', flag: 'fcy' },
      accepted,
      () => sent.mock.lastCall?.[0],
      { kind: 'setTestFlag', flag: 'caution' },
    ],
    [
      { kind: 'flag', action: 'clear' },
      accepted,
      () => sent.mock.lastCall?.[0],
      { kind: 'setTestFlag', flag: null },
    ],
  ];
  for (const [command, outcome, seen, value] of cases) {
    expect(room.say('g', command), JSON.stringify(command)).toMatchObject(outcome);
    if (!seen) continue;
    // Objects need only contain the fields named in the case; null and plain values must match
    // whole.
    const matches = typeof value === 'object' && value !== null ? expect.objectContaining(value) : value;
    expect(seen(), JSON.stringify(command)).toEqual(matches);
  }

  const jump = vi.spyOn(runtime.director, 'replayJumpToSessionTime');
  // 61.6 is rounded to 62 for the jump. No car number is given, so the camera is not moved to one.
  expect(room.say('g', { kind: 'incident', action: 'jump', sessionTime: 61.6 })).toMatchObject(accepted);
  expect(jump).toHaveBeenCalledWith(sessionNum, 62);
});

test('a message of the stewards waits for the operator, and what goes straight on air needs free air', async () => {
  const { room, hub } = await openShow();
  const { chat } = room.room;
  // hold is false here, yet the message still waits: only a true hold is passed on, so a sender
  // can't use false to skip the operator.
  const message = { kind: 'stewardMessage', text: 'Car 7: drive through', rc: true, hold: false };
  expect(room.say('ann', message, 'scmd')).toMatchObject({ ...accepted, result: 'sent_for_approval' });
  expect(hub.meta).toMatchObject({ announcement: null, stewardCue: { sender: 'Ann', action: 'hold' } });
  hub.fireStewardCue(hub.meta.stewardCue?.id ?? '');
  expect(hub.meta.announcement).toBe('Car 7: drive through');
  // The request is logged when the message is sent, the second line when it airs, so their order
  // is fixed.
  expect(chat.get().entries.map(({ text }) => text)).toEqual([
    'Race control (requested): Car 7: drive through',
    'Race control (on air): Car 7: drive through',
  ]);

  const air = { kind: 'stewardDirectAir', text: 'Session stopped' };
  const grants = { chat: true, important: true, approvalMessage: true, directAir: true, raceAdmin: true };
  room.room.setStewardGrants(chat.get().epoch, 'ann', grants);
  // The first message is still on air, so the right to direct air alone is not enough.
  expect(room.say('ann', air, 'scmd')).toMatchObject(refused('air_occupied'));
  hub.applyAnnouncement(null);
  expect(room.say('ann', air, 'scmd')).toMatchObject({ ...accepted, result: 'aired' });
  expect(hub.meta.announcement).toBe('Session stopped');
});

test.each<[what: string, stop: (room: TestRoom['room']) => unknown]>([
  ['all guests are frozen', (room) => room.setControlFrozen(true)],
  [
    'its sender has lost the right to it',
    (room) => {
      // Everything but approvalMessage stays granted, so the loss of that one right has to stop
      // the message.
      const grants = { chat: true, important: true, directAir: true, raceAdmin: true };
      room.setStewardGrants(room.chat.get().epoch, 'ann', { ...grants, approvalMessage: false });
    },
  ],
  ['the room is closed', (room) => room.close()],
  ['its sender is sent away', (room) => room.manage({ action: 'kick', guestId: 'ann' })],
])('a message that would go on air by itself waits once %s', async (_what, stop) => {
  const { room, hub } = await openShow();
  // Has to come before the message is sent, so that the timer of its cue is a fake one.
  vi.useFakeTimers();
  room.say('ann', { kind: 'stewardMessage', text: 'Red flag', cls: 'urgent' }, 'scmd');
  // Proves that the message would go by itself; without this the checks at the end would say
  // little.
  expect(hub.meta.stewardCue?.action).toBe('autofire');
  await stop(room.room);
  vi.advanceTimersByTime(60_000);
  // A minute later nothing has aired, and the cue is still there, turned from 'autofire' to
  // 'hold'.
  expect(hub.meta).toMatchObject({ announcement: null, stewardCue: { text: 'Red flag', action: 'hold' } });
});

test('race administration needs the word of the operator beside the right of the guest', async () => {
  const { runtime, room } = await openShow();
  const typed = vi.spyOn(runtime.director, 'sendChatLine');
  // The doubled space is there to show that the typed line has single ones.
  const broadcast = { kind: 'raceAdmin', command: { kind: 'broadcast', message: 'Pits  are open' } };
  expect(room.say('g', broadcast)).toMatchObject(refused('unknown_target'));
  expect(typed).not.toHaveBeenCalled();
  runtime.settings.update({ allowRemoteRaceAdmin: true });
  expect(room.say('g', broadcast)).toMatchObject(accepted);
  expect(typed).toHaveBeenCalledWith('/all Pits are open');
  // A single entry: the refused attempt has left none.
  expect(room.room.chat.get().entries).toMatchObject([
    { text: 'Race control (in the simulator): Pits are open' },
  ]);
});

test('a guest and the operator who press for one offence give one penalty', async () => {
  const { runtime, room, hub } = await openShow();
  runtime.settings.update({ allowRemoteRaceAdmin: true });
  const typed = vi.spyOn(runtime.director, 'sendChatLine');
  const driver = `#${hub.publisher.latestState()?.cars[2]?.carNumber}`;
  // The operator's press goes first, through the same director action that the guest's command
  // uses.
  runDirectorAction(runtime, 'chat-send', { line: `!black ${driver} D`, from: 'desk' });
  const penalty = { kind: 'raceAdmin', command: { kind: 'blackDriveThrough', driver } };
  expect(room.say('g', penalty)).toMatchObject(accepted);
  // The guest is told 'accepted' although nothing more is typed: the penalty he asked for is
  // already given.
  expect(typed).toHaveBeenCalledTimes(1);
});
