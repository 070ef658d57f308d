/*
 * Sends plain objects through the real encoder and then through `readFrame`, so that the shape
 * check, the decoder and the reader of each kind are tried together. The tables hold messages that
 * come out unchanged, those that lose a part, and those that are refused. The tests after them
 * build frames by hand or of great size, to reach the limits that apply before decoding.
 */
import { encode } from '@msgpack/msgpack';
import { expect, test } from 'vitest';
import { GUEST_FRAMES, OPERATOR_FRAMES } from './constants.ts';
import { readFrame } from './messages.ts';

/**
 * Under the operator's limits, unless a test calls `readFrame` itself.
 */
const read = (message: unknown) => readFrame(encode(message), OPERATOR_FRAMES);
const text = (length: number) => 'x'.repeat(length);
/**
 * Has the two things that `isAnswer` looks for: `v=0` as the first line, and a later line that
 * begins with `m=`.
 */
const sdp = 'v=0\r\no=- 1 2 IN IP4 127.0.0.1\r\nm=video 9 UDP/TLS/RTP/SAVPF 96\r\n';

// Several of these sit right on a limit: 16 topics, 1024 characters of announcement, a caution
// moved by -1000. The refused ones below go one step further.
test.each([
  { kind: 'subscribe', topics: Array(16).fill('session'), configOnChange: true },
  { kind: 'getSnapshot', topic: 'regions' },
  { kind: 'reportViewport', width: 1920, height: 1080.5 },
  { kind: 'reportSeen', keys: ['ticker', 'custom:ab_9'] },
  { kind: 'reportSeen', keys: ['ticker'], covered: { status: 'ticker' } },
  { kind: 'regionClaim', key: 'custom:ab_9', want: true },
  { kind: 'localCamOpen', ref: 's1', custId: 7 },
  { kind: 'localCamAnswer', ref: 's1', sdp },
  { kind: 'setTheme', theme: { brand: { leagueLogo: text(3_000_000) } } },
  { kind: 'setSceneConfig', config: { grid: { active: true } }, forceGrid: true },
  { kind: 'setAnnouncement', text: null },
  { kind: 'setAnnouncement', text: text(1024) },
  { kind: 'setCautionCause', cause: { carIdx: 3, note: 'turn 4' } },
  { kind: 'adjustCaution', delta: -1000 },
  { kind: 'annotatePenalty', reason: null },
  { kind: 'annotatePenalty', seq: 2, type: 'stopGo' },
  { kind: 'setTrackCorners', trackId: 5, corners: [{ lapPct: 0.5, name: 'Hairpin', dx: 0, dy: 4 }] },
  { kind: 'bumperEnded', nonce: 1, failed: true },
  { kind: 'setSequenceState', id: 'intro', frame: null },
  {
    kind: 'setSequenceState',
    id: 'intro',
    frame: { features: {}, layout: {}, moves: [], commands: [], resting: [] },
    holdMs: 6000,
  },
  { kind: 'setTestReplayState', state: 'playing' },
])('takes $kind as it stands', (message) => expect(read(message)).toEqual(message));

// Here the message survives without the odd part. That holds only for parts that it can do
// without; a wrong required field refuses it as a whole.
test.each([
  ['extra fields', { kind: 'clearBumper', id: 'x' }, { kind: 'clearBumper' }],
  [
    'a switch that is not exactly true',
    { kind: 'setSceneConfig', config: {}, forceGrid: 'true' },
    { kind: 'setSceneConfig', config: {} },
  ],
  [
    'names of no overlay',
    { kind: 'reportSeen', keys: ['ticker', 'no-such-overlay', 7], covered: { status: 'nobody', 7: 'grid' } },
    { kind: 'reportSeen', keys: ['ticker'], covered: {} },
  ],
  [
    'keys that reach into prototypes',
    { kind: 'setTheme', theme: { constructor: { a: 1 }, colors: { prototype: 1, text: '#fff' } } },
    { kind: 'setTheme', theme: { colors: { text: '#fff' } } },
  ],
])('drops %s', (_, message, kept) => expect(read(message)).toEqual(kept));

// `toString` is a name that every object inherits, so it shows that kinds are looked up among own
// keys only. The date is encoded as an extension and not as a record.
test.each([
  'clearBumper',
  [],
  { kind: 'toString' },
  { kind: 'launch' },
  { kind: 'subscribe', topics: Array(17).fill('session') },
  { kind: 'reportViewport', width: 0, height: 1080 },
  { kind: 'regionClaim', key: 'no-such-overlay', want: true },
  { kind: 'localCamAnswer', ref: 's1', sdp: 'hello' },
  { kind: 'setAnnouncement', text: text(1025) },
  { kind: 'setAnnouncement' },
  { kind: 'setCautionCause', cause: { driverName: { first: 'A' } } },
  { kind: 'adjustCaution', delta: 1000.5 },
  { kind: 'adjustCaution', delta: Number.NaN },
  { kind: 'annotatePenalty', seq: 0 },
  { kind: 'annotatePenalty', type: 'fine' },
  { kind: 'strategyCommand', cmd: 'box' },
  { kind: 'bumperEnded', nonce: 0 },
  { kind: 'setTestFlag', flag: 'purple' },
  { kind: 'setTheme', theme: { brand: new Date() } },
])('refuses %j', (message) => expect(read(message)).toBeNull());

test('refuses frames that claim more than they hold, before the decoder asks for the memory', () => {
  // 0xdc opens a list with a length of two bytes, here 0x2710 or 10,000. Each list thus claims
  // 10,000 items, and the first of them is another such list.
  const lists = Buffer.alloc(4 * 1024 * 1024, Buffer.from([0xdc, 0x27, 0x10]));
  // Each byte opens a list of one item. What is owed stays at 1 and never outgrows the frame, so
  // only the limit on nesting tells this from a real message.
  const nested = Buffer.alloc(4 * 1024 * 1024, 0x91);
  const started = performance.now();
  expect(readFrame(lists, OPERATOR_FRAMES)).toBeNull();
  expect(readFrame(nested, OPERATOR_FRAMES)).toBeNull();
  // Five bytes that claim a list of 4,294,967,295 items.
  expect(readFrame(Buffer.from([0xdd, 0xff, 0xff, 0xff, 0xff]), OPERATOR_FRAMES)).toBeNull();
  expect(performance.now() - started).toBeLessThan(500);
});

test('refuses a configuration that it could only keep in part', () => {
  // Makes the keys "0" to "20000", about 40,000 values with what belongs to them. The last test
  // gets more values than that through the shape check, so it is `clampWhole` that refuses here.
  const features = Object.fromEntries(Array(20_001).fill(true).entries());
  expect(read({ kind: 'setSceneConfig', config: { features } })).toBeNull();
});

test('takes from those who only watch what their pages need, and no more', () => {
  // Each key has 71 characters, "custom:" and 64 more, which is the longest that `isCustomKey`
  // takes. With two bytes of head for each, the list comes to 18,688 bytes.
  const keys = Array(256).fill(`custom:${text(64)}`);
  const asked = [
    { kind: 'reportSeen', keys },
    { kind: 'localCamAnswer', ref: 's1', sdp: sdp + text(60_000) },
    { kind: 'getSnapshot', topic: 'regions', more: Array(1000).fill(1) },
    { kind: 'getSnapshot', topic: 'regions', more: text(100_000) },
  ];
  // The reader would simply drop the field `more`. The last two are refused earlier, for the
  // number of values and for the bytes of the frame.
  const taken = asked.map((message) => readFrame(encode(message), GUEST_FRAMES) !== null);
  expect(taken).toEqual([true, true, false, false]);
});

test('knows every form of value that a page may send', () => {
  // The sizes are picked so that the encoder must change its form: numbers of one to nine bytes,
  // texts with a length in the first byte and in one, two and four bytes more, short and long
  // lists, and a record of 15,000 fields. A wrong entry in the tables of the shape check would
  // refuse this whole message.
  const values = [1, -1, 200, -200, 70_000, -70_000, 2 ** 40, -(2 ** 40), 1.5, true, null];
  const texts = [1, 40, 300, 70_000].map(text);
  const lists = [3, 20, 15_000].map((length) => Array(length).fill(0));
  const record = Object.fromEntries(Array.from({ length: 15_000 }, (_, at) => [`k${at}`, at]));
  const config = { values, texts, lists, record };
  expect(read({ kind: 'setSceneConfig', config })).toEqual({ kind: 'setSceneConfig', config });
});
