/*
 * Checks `inspectRallySave` on saves built in memory and `readStableFile` on real files in a
 * temporary folder. Small builders turn numbers and texts into little-endian, length-prefixed
 * pieces, and `saveFile` joins them in the order in which the parser reads them. A case replaces
 * some of the named parts and expects an error code with a byte offset, or null. Those offsets
 * follow from the default parts, so changing the size of one moves those after it.
 */
import { appendFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { inspectRallySave } from './save.ts';
import { readStableFile } from './stableFile.ts';

const names = { saveGameClass: 'SlotSave', playerData: 'Player' };
const i32 = (value: number) => {
  const bytes = Buffer.alloc(4);
  bytes.writeInt32LE(value);
  return bytes;
};
/**
 * Keeps the two low bytes, which come first in little-endian order: 5 becomes 05 00.
 */
const u16 = (value: number) => i32(value).subarray(0, 2);
/**
 * The length counts the closing NUL: `UE5` is written as 4 and then four bytes, eight in all.
 */
const text = (value: string) => Buffer.concat([i32(value.length + 1), Buffer.from(`${value}\0`, 'latin1')]);
const component = (name: string, payload: Buffer) =>
  Buffer.concat([text(name), i32(payload.length), payload]);

/** A save file, part by part in its order. */
function saveFile(changes: Record<string, Buffer> = {}): Buffer {
  const version = Buffer.concat([Buffer.alloc(16, 7), i32(1)]);
  // Spreading `changes` last replaces a value but keeps the place of its key, so the parts stay in
  // file order.
  const parts = {
    magic: Buffer.from('GVAS'),
    file: i32(3),
    packages: Buffer.concat([i32(522), i32(1017)]),
    engine: Buffer.concat([u16(5), u16(6), u16(1), i32(99)]),
    branch: text('UE5'),
    format: i32(3),
    header: Buffer.concat([i32(1), version]),
    kind: text('SlotSave'),
    flags: Buffer.alloc(1),
    end: text('None'),
    suffix: i32(0),
    slot: i32(0),
    count: i32(1),
    components: component('Player', Buffer.from([1, 2, 3, 4, 5])),
    rest: Buffer.alloc(0),
    ...changes,
  };
  return Buffer.concat(Object.values(parts));
}

test('a save file says what it is, and nothing of its results', () => {
  const bytes = saveFile();
  // The payload ends the file, so it starts 5 bytes before the end. Its tag is the bytes 1, 2, 3,
  // 4 read little-endian; the fifth isn't part of it.
  expect(inspectRallySave(bytes, names)).toMatchObject({
    ok: true,
    value: {
      format: 'gvas-acr-slot-v3',
      fileBytes: bytes.length,
      saveGameClass: 'SlotSave',
      headerCustomVersionCount: 1,
      slotCustomVersionCount: 0,
      resultAccess: 'unsupported-layout',
      component: { name: 'Player', payloadOffset: bytes.length - 5, payloadLength: 5, layoutTag: 0x04030201 },
    },
  });
  // Three bytes are too few for a four-byte tag, yet the save is still accepted.
  const short = inspectRallySave(saveFile({ components: component('Player', Buffer.alloc(3)) }), names);
  expect(short).toMatchObject({ value: { component: { layoutTag: null } } });
  // No real file has told the names yet.
  expect(inspectRallySave(bytes)).toMatchObject({ error: { message: 'Unverified save-game class.' } });
});

/**
 * The count has to match the two components, or the second would be refused as trailing bytes
 * before its name is compared.
 */
const twice = { ...{ count: i32(2) }, slot: i32(0) };
const player = component('Player', Buffer.alloc(4));
test.each<[string, Record<string, Buffer>, string, number | null]>([
  ['another kind of file', { magic: Buffer.from('JSON') }, 'invalid-container', 0],
  ['an older version', { file: i32(2) }, 'unsupported-container-layout', 4],
  [
    'another engine',
    { engine: Buffer.concat([u16(5), u16(6), u16(2), i32(0)]) },
    'unsupported-container-layout',
    16,
  ],
  ['a text without a length', { branch: i32(0) }, 'invalid-count', 26],
  ['a text that never ends', { branch: Buffer.concat([i32(2), Buffer.from('UE')]) }, 'invalid-container', 26],
  ['a text with a line break', { branch: text('U\n') }, 'invalid-container', 26],
  ['a version twice', { header: Buffer.concat([i32(2), Buffer.alloc(40)]) }, 'invalid-container', 62],
  ['a count below zero', { header: i32(-1) }, 'invalid-count', 38],
  ['a part longer than the file', { components: Buffer.concat([text('Player'), i32(9)]) }, 'truncated', 112],
  ['more than was declared', { rest: Buffer.alloc(1) }, 'invalid-container', 117],
  [
    'a second part',
    { ...twice, components: Buffer.concat([player, component('Other', Buffer.alloc(4))]) },
    'unsupported-container-layout',
    null,
  ],
  ['two players', { ...twice, components: Buffer.concat([player, player]) }, 'ambiguous-component', null],
])('a save file that is not as known is refused: %s', (_, changes, code, offset) => {
  // By default the branch begins at 26, the header count at 38 and the payload at 112, and the
  // file ends at 117.
  expect(inspectRallySave(saveFile(changes), names)).toMatchObject({ ok: false, error: { code, offset } });
});

test('only a whole file within its limit is read, and none that grows meanwhile', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'qor-rally-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'results.json');
  writeFileSync(file, 'results');
  // The limit is inclusive: seven bytes pass with 7 and are refused with 6.
  expect(Buffer.from(await readStableFile(file, 7)).toString()).toBe('results');
  const refusal = /^Choose a stable/;
  await expect(readStableFile(file, 6)).rejects.toThrow(refusal);
  await expect(readStableFile(folder, 100)).rejects.toThrow(refusal);
  await expect(readStableFile(join(folder, 'none'), 100)).rejects.toThrow(refusal);
  await expect(readStableFile(file, 16_777_217)).rejects.toThrow('Invalid Rally file limit');

  writeFileSync(file, Buffer.alloc(8_000_000));
  // The limit is twice the size of the file, so the refusal comes from the growth during the read
  // and not from the size.
  const reading = readStableFile(file, 16_000_000);
  const writer = setInterval(() => appendFileSync(file, 'x'), 0);
  await expect(reading.finally(() => clearInterval(writer))).rejects.toThrow(refusal);
  writeFileSync(file, '');
  await expect(readStableFile(file, 100)).rejects.toThrow(refusal);
});
