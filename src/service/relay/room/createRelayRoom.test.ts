/*
 * Drives a whole room against a fake backend, line and clock: the tests change what is answered,
 * move the time and read the status, the requests and what guests were told. room.answers holds
 * the reply to each named request, room.asked lists the requests made and room.told what went to
 * guests. Time stands still unless a test moves it, so heartbeats, retries and token ends come at
 * exact moments.
 */
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { accept, openTestRoom, refuse, settle } from '../../../../tests/lib/openTestRoom.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { openRoomMemory, type RoomMemory } from './roomMemory.ts';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));

const HEARTBEAT_MS = 30_000;
const HOUR_MS = 3_600_000;
const leader = { kind: 'cam', action: 'leader' };
/**
 * Room id and code match those of the first room, so it counts as the same room unless fields
 * change them. The end of the token is counted from the moment of the call, which is why tests
 * that move the clock wrap it in a function.
 */
const newLease = (fields: object = {}) =>
  accept({
    roomId: 'r1',
    roomCode: 'CODE',
    codeVersion: 1,
    accessToken: 'a2',
    refreshToken: 'f2',
    expiresAt: new Date(Date.now() + HOUR_MS).toISOString(),
    rateCeilingHz: 10,
    ...fields,
  });

test('a cut line is opened again, later each time, and everybody is heard as before', async () => {
  const room = await openTestRoom();
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' }, { guest_id: 'bob' });
  await room.arrive('ann', 'bob');
  room.room.setGuestRole('bob', 'director');

  room.trouble.connect = true;
  room.cut();
  // A second report of the same cut must not start another wait: one new line follows, not two.
  room.cut();
  const cut = 'transport: gone (reconnecting in 1s)';
  expect(room.room.getStatus()).toMatchObject({ state: 'open', lastError: cut, cut });
  // The first wait is 1000 ms plus up to 30 % by chance, so 1300 ms are enough for it.
  await vi.advanceTimersByTimeAsync(1300);
  expect(room.transports.map(({ isOpen }) => isOpen)).toEqual([false, true]);
  // The second line was tried between 1000 and 1300 ms and failed; the next is due 2000 to 2600 ms
  // later, so between 3000 and 3900 ms. At 2600 ms it can't have come, at 3900 ms it must have.
  await vi.advanceTimersByTimeAsync(1300);
  // The second wait is twice as long.
  expect(room.transports).toHaveLength(2);
  room.trouble.connect = false;
  await vi.advanceTimersByTimeAsync(1300);

  expect(room.transports).toHaveLength(3);
  expect(room.room.getStatus()).toMatchObject({ lastError: null, cut: null });
  expect([...room.line().channels].toSorted()).toEqual(['cmd:bob', 'scmd:ann']);
  expect(room.told.at(-1)).toMatchObject({ guestId: 'ann', payload: { kind: 'roleUpdate' } });
  // The role set before the cut still holds: a director may steer the camera but not the popout.
  expect(room.say('bob', leader)?.status).toBe('accepted');
  expect(room.say('bob', { kind: 'popout', action: 'hide' })?.status).toBe('rejected');
});

test('a room that a crash left open comes back by itself, and nobody may do more than before', async () => {
  const room = await openTestRoom();
  room.listed.push(
    { guest_id: 'ann', steward: true, label: 'Ann' },
    { guest_id: 'bob' },
    { guest_id: 'carl' },
  );
  await room.arrive('ann', 'bob', 'carl');
  room.room.setGuestRole('bob', 'director');
  const grants = {
    chat: false,
    important: false,
    approvalMessage: false,
    directAir: false,
    raceAdmin: false,
  };
  room.room.setStewardGrants(room.room.chat.get().epoch, 'ann', grants);
  await room.room.manage({ action: 'kick', guestId: 'carl' });
  room.room.setStewardChatMuted(true);
  const { chat } = room.room;
  chat.push({ guestId: 'ann', senderLabel: 'Ann', text: 'Car 7?', important: true });
  chat.sendAsOperator(chat.get().epoch, 'Seen.', 0);
  room.room.logRaceControl('Car 7 under investigation', 'crawl');
  chat.acknowledge(chat.get().epoch, 0);
  const talk = chat.get();
  const before = room.room.getStatus();
  // Taken before close, which makes the room forget its memory, and sent through a real file so
  // that whatever doesn't survive storing would show.
  const left = await throughFile(room.kept());
  await room.room.close();
  expect(room.kept()).toBeNull();
  expect(chat.get().entries).toEqual([]);
  room.asked.length = 0;

  // The network comes up later than the machine.
  const answer = room.answers['relay-open'];
  room.answers['relay-open'] = () => refuse('unreachable');
  void room.room.resume(left as NonNullable<typeof left>);
  await settle();
  expect(room.room.getStatus()).toMatchObject({ state: 'error', stranded: 'waiting' });
  room.answers['relay-open'] = answer as NonNullable<typeof answer>;
  await vi.advanceTimersByTimeAsync(10_000);

  expect(room.asked[0]?.body).toMatchObject({ nonce: left?.nonce, accessMode: 'open', maxControllers: 5 });
  expect(room.room.getStatus()).toMatchObject({
    state: 'open',
    viewerLink: before.viewerLink,
    stewardChatMuted: true,
    lastError: 'relay reconnected after a restart',
    stranded: null,
  });
  expect(chat.get()).toEqual(talk);
  // The two messages and the race control line took ids 0 to 2, so the numbering goes on with 3.
  expect(chat.push({ guestId: 'ann', senderLabel: 'Ann', text: 'Thanks' }).id).toBe(3);
  await room.arrive('ann', 'bob', 'carl');
  expect(room.say('bob', leader)?.status).toBe('accepted');
  expect(room.say('bob', { kind: 'popout', action: 'hide' })?.status).toBe('rejected');
  // Carl was kicked before the crash and gets no channel, although he is present again.
  expect(room.line().channels).toEqual(new Set(['cmd:bob', 'scmd:ann']));
  expect(room.room.getStatus().guests.find(({ guestId }) => guestId === 'ann')).toMatchObject({ grants });
});

test('a room that comes back with a made-up race leaves the public list', async () => {
  let told: Record<string, string> | null = {};
  const room = await openTestRoom({ listing: () => told });
  await room.room.setPublicListed(true);
  await room.room.leave();
  const left = room.kept();
  // resume does nothing unless the room is closed, and leave keeps the status open; closing here
  // stands in for the end of the program.
  await room.room.close();
  // Null means there is nothing to list, so refreshing the listing after the opening takes the
  // room off the public list.
  told = null;
  await room.room.resume(left as NonNullable<typeof left>);
  await settle();
  expect(room.asked.at(-1)?.body).toMatchObject({ action: 'setPublicListed', on: false });
  expect(room.room.getStatus()).toMatchObject({ state: 'open', publicListed: false });
});

test('a program that starts again leaves its room open, unless it has no room any more afterwards', async () => {
  let why: string | null = null;
  const room = await openTestRoom({ refusal: () => why });
  const closed = () => room.asked.filter(({ name }) => name === 'relay-close').map(({ body }) => body.roomId);
  await room.arrive('ann');
  await room.room.leave();
  const left = room.kept();
  expect(left).toMatchObject({ roomId: 'r1', aliveAtMs: Date.now() });
  // Leaving cuts the line but sends no relay-close and doesn't close what is written for viewers.
  expect([room.line().isOpen, closed(), vi.mocked(room.viewers.close).mock.calls]).toEqual([false, [], []]);

  await room.room.close();
  why = 'another machine has the race';
  await room.room.resume(left as NonNullable<typeof left>);
  // The first comes from close, the second from resume, which gives the room back when this
  // machine may not open it.
  expect(closed()).toEqual(['r1', 'r1']);
  expect(room.kept()).toBeNull();
});

test('the token is renewed before it ends; when it has ended, the same room is opened again', async () => {
  const room = await openTestRoom();
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' });
  await room.arrive('ann');
  const { epoch } = room.room.chat.get();
  const renewed = () => room.asked.filter(({ body }) => body.refreshToken);
  // Of an hour-long token 150 s are left here, more than REFRESH_LEAD_MS.
  await vi.advanceTimersByTimeAsync(HOUR_MS - 5 * HEARTBEAT_MS);
  expect(renewed()).toEqual([]);
  room.answers['relay-heartbeat'] = ({ refreshToken }) =>
    accept(
      refreshToken
        ? { accessToken: 'a2', refreshToken: 'f2', expiresAt: new Date(Date.now() + HOUR_MS).toISOString() }
        : {},
    );
  // The next beat finds exactly 120 s left, which isn't under the lead yet; the one after finds 90
  // s and renews.
  await vi.advanceTimersByTimeAsync(2 * HEARTBEAT_MS);
  expect(renewed()).toMatchObject([{ body: { roomId: 'r1', refreshToken: 'f1' } }]);
  expect(room.line().token).toBe('a2');

  // The machine slept through the end of the token.
  room.answers['relay-heartbeat'] = () => refuse('timeout');
  await room.room.manage({ action: 'setAccessMode', accessMode: 'invite' });
  // Moves the clock without running timers, so the next beat is the first to see that the token is
  // over.
  vi.setSystemTime(Date.now() + 2 * HOUR_MS);
  room.answers['relay-open'] = () => refuse('BUSY');
  // This beat fails with a timeout, sees that the token has ended and tries relay-open, which is
  // refused as well. The room stays open with the cut noted, and the next beat tries again.
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.room.getStatus()).toMatchObject({
    state: 'open',
    cut: 'relay re-open failed: BUSY — retrying',
  });
  // The backend may still renew it; the line was cut with the old one.
  const lines = room.transports.length;
  room.answers['relay-heartbeat'] = () =>
    accept({
      accessToken: 'a4',
      refreshToken: 'f4',
      expiresAt: new Date(Date.now() + HOUR_MS).toISOString(),
    });
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.room.getStatus()).toMatchObject({ cut: null, lastError: null });
  // A renewed token on a cut line brings a new connection; it isn't just set on the old one.
  expect(room.transports).toHaveLength(lines + 1);

  room.answers['relay-heartbeat'] = () => refuse('timeout');
  vi.setSystemTime(Date.now() + 2 * HOUR_MS);
  room.answers['relay-open'] = () => newLease({ accessToken: 'a3' });
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  const opened = room.asked.filter(({ name }) => name === 'relay-open').map(({ body }) => body);
  expect(new Set(opened.map(({ nonce }) => nonce)).size).toBe(1);
  // What the operator closed to the public stays closed.
  expect(opened.at(-1)).toMatchObject({ accessMode: 'invite', maxViewers: 200, maxControllers: 5 });
  expect(room.room.getStatus()).toMatchObject({
    state: 'open',
    roomCode: 'CODE',
    lastError: 'relay reconnected after a token lapse',
    cut: null,
  });
  expect(room.line()).toMatchObject({ token: 'a3', channels: new Set(['scmd:ann']) });
  // An unchanged epoch shows that the chat went on instead of beginning anew.
  expect(room.room.chat.get().epoch).toBe(epoch);
});

test('when the old room is gone, the new one starts without its stewards and what was written for viewers', async () => {
  const room = await openTestRoom();
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' });
  await room.arrive('ann');
  const { epoch } = room.room.chat.get();
  // Empties the backend's list, so ann can't return as a steward through it.
  room.listed.length = 0;
  // Another room code is what makes the reopening treat it as a new room.
  room.answers['relay-open'] = () => newLease({ roomId: 'r2', roomCode: 'NEW CODE' });
  vi.setSystemTime(Date.now() + 2 * HOUR_MS);
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.room.getStatus()).toMatchObject({
    roomId: 'r2',
    viewerLink: 'https://timing.example/#room=NEW%20CODE&v=1',
    guests: [],
    lastError: 'relay reconnected on a NEW room link (old room expired) — reshare the link',
    stranded: 'oldLink',
  });
  expect(room.room.chat.sendAsOperator(epoch, 'hello')).toEqual({ ok: false, error: 'stale_epoch' });
  expect(room.viewers.close).toHaveBeenCalledOnce();
  expect(room.publishing.startNewRoom).toHaveBeenCalledOnce();
  expect(room.viewers.open).toHaveBeenLastCalledWith('r2', { token: 'w1' });
});

test.each(['relay-open', 'relay-heartbeat', 'viewer-publish-grant'])(
  'a room that is closed while "%s" is on its way stays closed',
  async (name) => {
    const room = await openTestRoom();
    await room.room.close();
    room.asked.length = 0;
    const answer = room.answers[name];
    // Holds back the answers to the named request until the closing has begun.
    const waiting: (() => void)[] = [];
    room.answers[name] = async (body) => {
      await new Promise<void>((resolve) => waiting.push(resolve));
      return (await answer?.(body)) ?? refuse('NOT_FOUND');
    };
    const opening = room.open();
    // Heartbeats start once the room is open, so here the opening must finish first; with the
    // other two it is the opening itself that hangs.
    if (name === 'relay-heartbeat') await opening;
    await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
    const closing = room.room.close();
    // close has already reset the room when the answers arrive, so what was waiting must notice
    // and stop.
    for (const release of waiting) release();
    await Promise.all([opening, closing]);
    // A heartbeat that was still running would ask again within this time and show up after
    // relay-close.
    await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
    expect(room.room.getStatus()).toMatchObject({ state: 'closed', roomCode: '', guests: [] });
    expect(room.asked.at(-1)).toEqual({ name: 'relay-close', body: { roomId: 'r1' } });
    expect(room.transports.filter(({ isOpen }) => isOpen)).toEqual([]);
  },
);

test('the backend can close the room and set its rate, and a lost answer of it ends nothing', async () => {
  const room = await openTestRoom();
  const rate = { kind: 'rate', rateCeilingHz: 4, rateAuthority: 'admin', capsVersion: 2 };
  room.line().on?.control(rate);
  // Has the same capsVersion as the one before, so its 8 Hz are ignored.
  room.line().on?.control({ ...rate, rateCeilingHz: 8 });
  expect(room.room.getStatus()).toMatchObject({ rateCeilingHz: 4, capsVersion: 2 });

  room.answers['viewer-publish-grant'] = () => refuse('timeout');
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.lines).toContain('[relay] viewer grant refresh failed: no token');
  expect(room.viewers.close).not.toHaveBeenCalled();
  const { 'relay-heartbeat': beat } = room.answers;
  room.answers['relay-heartbeat'] = () => refuse('timeout');
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  // A timeout is noted but closes nothing; ROOM_CLOSED further down does.
  expect(room.room.getStatus()).toMatchObject({ state: 'open', lastError: 'heartbeat: timeout' });
  if (beat) room.answers['relay-heartbeat'] = beat;
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.room.getStatus().lastError).toBeNull();

  room.answers['relay-heartbeat'] = () => refuse('ROOM_CLOSED');
  await vi.advanceTimersByTimeAsync(HEARTBEAT_MS);
  expect(room.room.getStatus().state).toBe('closed');
  expect(room.viewers.close).toHaveBeenCalledOnce();
});

test('the stewards read what the operator writes, and that he has read them', async () => {
  const room = await openTestRoom({ operator: () => ({ name: 'Kim', color: '#ff0000' }) });
  room.listed.push({ guest_id: 'ann', steward: true, label: 'Ann' });
  await room.arrive('ann');
  const { chat } = room.room;
  const { epoch } = chat.get();
  const first = chat.push({ guestId: 'ann', senderLabel: 'Ann', text: 'Car 7?' });
  const answer = chat.sendAsOperator(epoch, ' Seen. ', first.id);
  expect(answer).toMatchObject({
    ok: true,
    data: { entry: { senderLabel: 'Kim', text: 'Seen.', replyToId: 0 } },
  });
  // Entry 1 is itself an answer to 0, so this reply is hung on 0. Entry 99 doesn't exist, so the
  // next message goes out without a reply id.
  expect(chat.push({ guestId: 'ann', senderLabel: 'Ann', text: 'Thanks', replyToId: 1 }).replyToId).toBe(0);
  expect(chat.push({ guestId: 'ann', senderLabel: 'Ann', text: 'New', replyToId: 99 })).not.toHaveProperty(
    'replyToId',
  );

  room.told.length = 0;
  expect([chat.acknowledge(epoch, 0), chat.acknowledge(epoch, 0)]).toEqual([{ ok: true }, { ok: true }]);
  expect(room.told).toMatchObject([{ guestId: 'ann', payload: { kind: 'ackReceipt', entryId: 0 } }]);
  for (let count = 0; count < 200; count += 1) chat.push({ guestId: null, senderLabel: 'Kim', text: 'x' });
  // Ids 0 to 3 existed before the loop; 200 more make 204, of which the latest 200 are kept: 4 to
  // 203.
  expect(chat.get().entries.map(({ id }) => id)).toEqual(
    Array.from({ length: 200 }, (_, index) => index + 4),
  );

  await room.arrive();
  expect(room.room.getStatus().guests).toMatchObject([{ guestId: 'ann', connection: 'reconnecting' }]);
  room.told.length = 0;
  await room.arrive('ann');
  await settle();
  expect(room.told.map(({ payload }) => payload.kind)).toEqual(['roleUpdate', 'chatHistory']);
});

/** What the next run reads. */
async function throughFile(room: RoomMemory | null): Promise<RoomMemory | null> {
  // A warning while writing or reading fails the test.
  const memory = openRoomMemory(join(tempFolder(), 'room.json'), { warn: expect.unreachable });
  memory.keep(room);
  await memory.whenSaved();
  return memory.read();
}
