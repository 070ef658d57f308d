/*
 * Checks what a guest may do in a relay room by sending commands into a test room and looking at
 * the answers. Each row of the table arranges a situation, and `whatPasses` then tries one command
 * of every kind and compares the accepted kinds with those expected. Rights come from several
 * sources that can disagree, namely the guest's own claim, the backend's list, the invitation and
 * the operator's later decisions, and the rows pin down which of them wins. The tests after the
 * table cover the reasons for refusals, repeated commands, limits on how often a guest may send,
 * and names.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { openTestRoom, settle, type TestRoom } from '../../../../tests/lib/openTestRoom.ts';
import type { RemoteCommand } from './contracts.ts';

// The clock stands still until a test moves it, so limits over time can't run out by chance while
// commands are sent.
beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));

/** One of every kind. */
const commands: readonly RemoteCommand[] = [
  { kind: 'cam', action: 'leader' },
  { kind: 'autoDirector', action: 'arm' },
  { kind: 'sting', id: 'x' },
  { kind: 'bumper', action: 'clear' },
  { kind: 'flag', action: 'clear' },
  { kind: 'replay', action: 'live' },
  { kind: 'incident', action: 'jump', sessionTime: 5 },
  { kind: 'overlay', action: 'show', key: 'battle' },
  { kind: 'popout', action: 'hide' },
  { kind: 'hLeaderboard', topCount: 3 },
  { kind: 'theme', themeId: 'x' },
  { kind: 'customGraphic', action: 'take', docId: 'x' },
  { kind: 'overlayCue', key: 'battle', mode: 'show' },
  { kind: 'stewardMessage', text: 'x', cls: 'info' },
  { kind: 'raceAdmin', command: { kind: 'pitclose' } },
  { kind: 'stewardChat', text: 'x' },
  { kind: 'stewardDirectAir', text: 'x' },
];
const everything = commands.map(({ kind }) => kind);
const cameras = ['cam', 'autoDirector', 'sting', 'bumper'];
const overlays = ['overlay', 'popout', 'hLeaderboard', 'theme', 'customGraphic', 'overlayCue'];
/**
 * Taken from the list of commands, so a new kind is expected to pass for a controller without
 * limits unless it is left out here. Now 17 kinds less 2 make 15.
 */
const controllers = everything.filter((kind) => kind !== 'stewardChat' && kind !== 'stewardDirectAir');

const invite = (room: TestRoom, fields: object) =>
  room.room.manage({ action: 'inviteCreate', role: 'controller', ...fields });

/** Everything that the guest gets through, whichever channel he tries. */
function whatPasses(room: TestRoom, guestId = 'g') {
  // A kind counts if either channel accepts it, so a right that is checked on one channel only
  // would show up. `some` stops at the first success, so an accepted command isn't sent again on
  // 'scmd'.
  return commands
    .filter((command) =>
      (['cmd', 'scmd'] as const).some(
        (channel) => room.say(guestId, command, channel)?.status === 'accepted',
      ),
    )
    .map(({ kind }) => kind);
}

test.each<[who: string, arrange: (room: TestRoom) => unknown, passes: readonly string[]]>([
  ['a viewer', (room) => room.arrive({ guestId: 'g', label: '', role: 'viewer' }), []],
  ['somebody who never came', () => {}, []],
  ['a controller without limits', (room) => room.arrive('g'), controllers],
  [
    'a controller with a role',
    async (room) => {
      // Each `arrive` names everybody who is present, so the empty call below means that he has
      // left.
      await room.arrive('g');
      room.room.setGuestRole('g', 'timing');
      // His page comes back by itself: the role stays.
      await room.arrive();
      await room.arrive('g');
    },
    [...overlays, 'stewardMessage', 'raceAdmin'],
  ],
  [
    'a controller who was invited for the cameras, whatever his role',
    async (room) => {
      await invite(room, { capabilities: ['cameras'] });
      room.listed.push({ guest_id: 'g', capabilities: ['cameras'] });
      await room.arrive('g');
      // 'timing' alone would give overlays, messages and race admin, as in the row above. Only the
      // cameras are expected, so the invited capabilities win over the role.
      room.room.setGuestRole('g', 'timing');
    },
    cameras,
  ],
  [
    'a controller who was invited for something that only a newer version knows',
    async (room) => {
      // A list without any usable capability must end as no rights, not as no limits. The word
      // 'steward' among the capabilities doesn't make him a steward either.
      room.listed.push({ guest_id: 'g', capabilities: ['weather', 'steward'] });
      await room.arrive('g');
    },
    [],
  ],
  [
    'somebody whom the backend has not listed yet, in a room with limited guests',
    async (room) => {
      // With a limited invitation about, an unlisted guest might be the limited one, so he gets
      // nothing. Without that invitation the same arrival passes as a controller without limits.
      await invite(room, { capabilities: ['cameras'] });
      await room.arrive('g');
    },
    [],
  ],
  [
    'a steward whom the backend has not listed yet',
    async (room) => {
      await invite(room, { steward: true, label: 'Ann', grants: { raceAdmin: true } });
      // Set after the invitation, which needs this call to succeed. From here on the room can't
      // learn from the backend who the guest is.
      room.answers['relay-manage'] = () => ({ ok: false, error: 'timeout', status: null });
      await room.arrive('g');
    },
    [],
  ],
  [
    'a steward',
    async (room) => {
      // Without grants a steward has messages and chat; race admin and direct air have to be
      // given.
      room.listed.push({ guest_id: 'g', steward: true, label: 'Ann' });
      await room.arrive('g');
    },
    ['stewardMessage', 'stewardChat'],
  ],
  [
    'a steward who was invited for everything',
    async (room) => {
      const grants = { directAir: true, raceAdmin: true };
      await invite(room, { steward: true, label: 'Ann', grants });
      // The entry carries no grants, so the label is what leads from this guest to his invitation.
      room.listed.push({ guest_id: 'g', steward: true, label: 'Ann' });
      await room.arrive('g');
    },
    ['stewardMessage', 'raceAdmin', 'stewardChat', 'stewardDirectAir'],
  ],
  [
    'a namesake of that steward',
    async (room) => {
      await invite(room, { steward: true, label: 'Ann', grants: { directAir: true, raceAdmin: true } });
      // Two listed guests share the label of a single invitation. The name alone must not hand its
      // grants to 'g', who gets what a plain steward has.
      room.listed.push({ guest_id: 'first', steward: true, label: 'Ann' });
      room.listed.push({ guest_id: 'g', steward: true, label: 'Ann' });
      await room.arrive('first', 'g');
    },
    ['stewardMessage', 'stewardChat'],
  ],
  [
    'one of two invited namesakes with different rights',
    async (room) => {
      await invite(room, { steward: true, label: 'Ann', grants: { raceAdmin: true } });
      // The two invitations disagree about race admin and the label can't tell which is his, so
      // the expected rights are those without it.
      await invite(room, { steward: true, label: 'Ann', grants: { raceAdmin: false } });
      room.listed.push({ guest_id: 'g', steward: true, label: 'Ann' });
      await room.arrive('g');
    },
    ['stewardMessage', 'stewardChat'],
  ],
  [
    'a steward whose chat and messages were taken away',
    async (room) => {
      room.listed.push({ guest_id: 'g', steward: true });
      await room.arrive('g');
      const { epoch } = room.room.chat.get();
      const none = {
        chat: false,
        important: false,
        approvalMessage: false,
        directAir: false,
        raceAdmin: false,
      };
      // Even what a steward has without grants can be taken away: all five set to false leave
      // nothing.
      room.room.setStewardGrants(epoch, 'g', none);
    },
    [],
  ],
  [
    'somebody who was sent away and whose page stays',
    async (room) => {
      await room.arrive('g');
      await room.room.manage({ action: 'kick', guestId: 'g' });
      // Brings a new list of those present with 'g' still in it. Being named there again must not
      // undo the kick.
      await room.arrive('g', 'another');
    },
    [],
  ],
  [
    'somebody who may only watch from now on, but calls himself a controller',
    async (room) => {
      await room.arrive('g');
      await room.room.manage({ action: 'setRole', guestId: 'g', role: 'viewer' });
      // A bare id arrives as a controller, so 'g' claims that role once more. The operator's
      // 'viewer' has to win.
      await room.arrive('g', 'another');
    },
    [],
  ],
  [
    'somebody who was sent away, left, and came back by himself',
    async (room) => {
      await room.arrive('g');
      await room.room.manage({ action: 'kick', guestId: 'g' });
      // Forgetting a guest when he leaves would let him back in with full rights, so the kick has
      // to outlast his absence.
      await room.arrive();
      await room.arrive('g');
    },
    [],
  ],
  [
    'a controller whom the backend takes its time to send away',
    async (room) => {
      await room.arrive('g');
      // This promise never settles, so the row passes only if his rights end at the call itself
      // and not with the backend's answer. Awaiting `manage` here would hang the test.
      room.answers['relay-manage'] = () => new Promise(() => {});
      void room.room.manage({ action: 'kick', guestId: 'g' });
    },
    [],
  ],
  [
    'somebody who watched for a while until the operator let him take part again',
    async (room) => {
      await room.arrive('g');
      await room.room.manage({ action: 'setRole', guestId: 'g', role: 'viewer' });
      await room.arrive({ guestId: 'g', label: '', role: 'viewer' });
      // Lifts the earlier 'viewer'. Only after this does his own claim to be a controller count
      // again.
      await room.room.manage({ action: 'setRole', guestId: 'g', role: 'controller' });
      await room.arrive('g');
    },
    controllers,
  ],
  [
    'one of more controllers than there are places, whom the backend does not know',
    (room) => room.arrive('a', 'b', 'c', 'd', 'e', 'g'),
    [],
  ],
  [
    'a controller who comes after a crowd that the backend does not know',
    async (room) => {
      // He comes last of six, which leaves him without a place in the row above. Being listed puts
      // him ahead of the five whom the backend doesn't know.
      room.listed.push({ guest_id: 'g' });
      await room.arrive('a', 'b', 'c', 'd', 'e', 'g');
    },
    controllers,
  ],
  [
    'a controller while control is frozen',
    async (room) => {
      await room.arrive('g');
      room.room.setControlFrozen(true);
    },
    [],
  ],
  [
    'a steward while control is frozen',
    async (room) => {
      room.listed.push({ guest_id: 'g', steward: true });
      await room.arrive('g');
      // Freezing stops the steward's messages, which pass otherwise, but leaves the chat open.
      room.room.setControlFrozen(true);
    },
    ['stewardChat'],
  ],
])('%s gets through only what the operator gave', async (_who, arrange, passes) => {
  const room = await openTestRoom();
  await arrange(room);
  await settle();
  // Sorting makes the order in the table irrelevant, and comparing whole lists means that one kind
  // too many fails like one too few.
  expect(whatPasses(room).toSorted()).toEqual(passes.toSorted());
});

test('a refusal says why, and a command that comes twice is done once', async () => {
  const room = await openTestRoom();
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' }, { guest_id: 'g' });
  await room.arrive('g', 'ann');
  const leader = { kind: 'cam', action: 'leader' };
  // Gives the reason of a refusal, otherwise the status, and null when no answer came at all.
  // `toBeNull` below therefore means silence, not a refusal.
  const why = (...given: Parameters<TestRoom['say']>) => {
    const answer = room.say(...given);
    return answer && (answer.status === 'rejected' ? answer.reason : answer.status);
  };

  expect(why('g', leader, 'cmd', { protocolVersion: 22 })).toBe('protocol_mismatch');
  expect(why('g', { kind: 'cam', action: 'everywhere' })).toBe('invalid_args');
  expect(why('g', { kind: 'stewardChat', text: 'x' })).toBe('not_authorized');
  expect(why('g', leader, 'cmd', { cmdId: 'same' })).toBe('accepted');
  // The repeated id gets no second answer, and neither does a command with an empty id.
  expect(why('g', leader, 'cmd', { cmdId: 'same' })).toBeNull();
  expect(why('g', leader, 'cmd', { cmdId: '' })).toBeNull();

  const chat = { kind: 'stewardChat', text: 'x' };
  room.room.setStewardChatMuted(true);
  expect(why('ann', chat, 'scmd')).toBe('chat_muted');
  room.room.setStewardChatMuted(false);
  const important = { ...chat, important: true };
  // Important messages have a limit of three of their own and also count towards that of the whole
  // chat: 3 here and 7 of the plain ones below make 10.
  const saidImportant = Array.from({ length: 4 }, () => why('ann', important, 'scmd'));
  expect(saidImportant).toEqual(['accepted', 'accepted', 'accepted', 'rate_limited']);
  // The refused one has taken no place of the seven that are left.
  const said = Array.from({ length: 8 }, () => why('ann', chat, 'scmd'));
  expect(said).toEqual([...Array(7).fill('accepted'), 'rate_limited']);
  // Everything above happened at one instant of the fake clock. Five seconds later a message
  // passes again.
  vi.advanceTimersByTime(5000);
  expect(why('ann', chat, 'scmd')).toBe('accepted');
});

test('a flood gets 30 commands through, and soon no answers, also from who leaves and comes back', async () => {
  const room = await openTestRoom();
  const answers: unknown[] = [];
  // Five visits of 40 make 200 tries at one instant: 30 accepted, 30 refused, 140 unanswered. The
  // first visit ends at try 40, amid the refusals, so a count that began anew with each visit
  // would show as further accepted commands.
  for (let visit = 0; visit < 5; visit += 1) {
    await room.arrive('g');
    for (let count = 0; count < 40; count += 1) {
      answers.push(room.say('g', { kind: 'cam', action: 'leader' })?.status);
    }
    await room.arrive();
  }
  expect(answers.slice(0, 30)).toEqual(Array(30).fill('accepted'));
  expect(answers.slice(30, 60)).toEqual(Array(30).fill('rejected'));
  expect(answers.slice(60)).toEqual(Array(140).fill(undefined));
  vi.advanceTimersByTime(5000);
  // The last visit ended with him gone, so he has to arrive again before he can be heard.
  await room.arrive('g');
  expect(room.say('g', { kind: 'cam', action: 'leader' })?.status).toBe('accepted');
});

test('a guest goes by the name he was invited with, whatever his page says', async () => {
  const room = await openTestRoom();
  room.listed.push({ guest_id: 'g', label: 'Ben' });
  // The label sent here contradicts the listed one on purpose; the status must show the name from
  // the backend's list.
  await room.arrive({ guestId: 'g', label: 'Chief steward', role: 'controller' });
  expect(room.room.getStatus().guests).toMatchObject([{ guestId: 'g', label: 'Ben' }]);
});
