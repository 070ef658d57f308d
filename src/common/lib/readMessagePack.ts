// Reads MessagePack: plain values alone, as "messagePack.ts" writes them. Every page on air loads this, and a general
// decoder is five times as large.

/** Deeper than any real message. */
const MAX_DEPTH = 100;
const utf8 = new TextDecoder('utf-8', { ignoreBOM: true });

const knownTexts: string[] = Array(0x400).fill('');

let bytes: Uint8Array = new Uint8Array();
let view = new DataView(bytes.buffer);
let at = 0;

/** All values of a message, one after another. Throws for one that is cut off or holds anything but plain values. */
export function readMessagePack(message: Uint8Array): unknown[] {
  bytes = message;
  view = new DataView(message.buffer, message.byteOffset, message.byteLength);
  at = 0;
  const values: unknown[] = [];
  while (at < message.length) values.push(readValue(0));
  return values;
}

function readValue(depth: number): unknown {
  if (depth > MAX_DEPTH) throw new RangeError('The message is nested too deep');
  const head = view.getUint8(at++);
  if (head < 0x80) return head;
  if (head < 0x90) return readRecord(head - 0x80, depth);
  if (head < 0xa0) return readList(head - 0x90, depth);
  if (head < 0xc0) return readText(head - 0xa0);
  if (head >= 0xe0) return head - 0x100;
  switch (head) {
    case 0xc0:
      return null;
    case 0xc2:
    case 0xc3:
      return head === 0xc3;
    case 0xca:
      return view.getFloat32(skip(4));
    case 0xcb:
      return view.getFloat64(skip(8));
    case 0xcc:
    case 0xcd:
    case 0xce:
      return readSize(head - 0xcc);
    case 0xcf:
      return Number(view.getBigUint64(skip(8)));
    case 0xd0:
      return view.getInt8(skip(1));
    case 0xd1:
      return view.getInt16(skip(2));
    case 0xd2:
      return view.getInt32(skip(4));
    case 0xd3:
      return Number(view.getBigInt64(skip(8)));
    case 0xd9:
    case 0xda:
    case 0xdb:
      return readText(readSize(head - 0xd9));
    case 0xdc:
    case 0xdd:
      return readList(readSize(head - 0xdb), depth);
    case 0xde:
    case 0xdf:
      return readRecord(readSize(head - 0xdd), depth);
  }
  throw new TypeError('The message holds more than plain values');
}

/** Of one, two or four bytes. */
function readSize(form: number): number {
  if (form === 0) return view.getUint8(at++);
  return form === 1 ? view.getUint16(skip(2)) : view.getUint32(skip(4));
}

function skip(bytes: number): number {
  at += bytes;
  return at - bytes;
}

function readList(size: number, depth: number): unknown[] {
  const list: unknown[] = [];
  for (let index = 0; index < size; index++) list.push(readValue(depth + 1));
  return list;
}

function readRecord(size: number, depth: number): Record<string, unknown> {
  const record: Record<string, unknown> = {};
  for (let index = 0; index < size; index++) {
    const key = readValue(MAX_DEPTH);
    if (typeof key !== 'string' || key === '__proto__') throw new TypeError("That is no field's name");
    record[key] = readValue(depth + 1);
  }
  return record;
}

function readText(size: number): string {
  const start = skip(size);
  if (at > bytes.length) throw new RangeError('The message is cut off');
  return (size < 32 ? readShortAscii(start) : null) ?? utf8.decode(bytes.subarray(start, at));
}

/** Mostly names of fields, which come again sixty times a message: those that are known are not made anew. */
function readShortAscii(start: number): string | null {
  let hash = 0;
  for (let index = start; index < at; index++) {
    const code = bytes[index] as number;
    if (code > 0x7f) return null;
    hash = (hash * 31 + code) & 0x3ff;
  }
  const known = knownTexts[hash];
  if (known !== undefined && isText(known, start)) return known;
  const text = String.fromCharCode(...bytes.subarray(start, at));
  knownTexts[hash] = text;
  return text;
}

function isText(text: string, start: number): boolean {
  if (text.length !== at - start) return false;
  for (let index = 0; index < text.length; index++) {
    if (text.charCodeAt(index) !== bytes[start + index]) return false;
  }
  return true;
}
