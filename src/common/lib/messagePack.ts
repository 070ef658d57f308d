// Writes MessagePack. The hub encodes sixty cars many times a second beside a running simulator, and this takes a third
// of the time that a general encoder needs.

/** Deeper than any real message; what holds itself would never end. */
const MAX_DEPTH = 100;
const utf8 = new TextEncoder();

// One buffer for all messages, as large as the largest so far.
let bytes = new Uint8Array(64 * 1024);
let view = new DataView(bytes.buffer);
let at = 0;

/**
 * Plain values only: records, lists, texts, numbers, booleans, null. Fields that are undefined stay absent. Throws for
 * anything else.
 */
export function encodeMessagePack(value: unknown): Uint8Array<ArrayBuffer> {
  at = 0;
  write(value, 0);
  return bytes.slice(0, at);
}

function write(value: unknown, depth: number): void {
  if (typeof value === 'string') writeText(value);
  else if (typeof value === 'number') writeNumber(value);
  else if (value === null || value === undefined) writeByte(0xc0);
  else if (typeof value === 'boolean') writeByte(value ? 0xc3 : 0xc2);
  else if (typeof value !== 'object') throw new TypeError(`A ${typeof value} can't be sent`);
  else if (depth === MAX_DEPTH) throw new RangeError('The value is nested too deep');
  else if (Array.isArray(value)) {
    writeHead(value.length, 0x90, 0xdc);
    for (const item of value) write(item, depth + 1);
  } else writeRecord(value as Readonly<Record<string, unknown>>, depth);
}

function writeRecord(record: Readonly<Record<string, unknown>>, depth: number): void {
  let size = 0;
  // Twice as fast as a list of keys.
  for (const key in record) if (record[key] !== undefined) size += 1;
  if (size === 0 && !isPlain(record)) throw new TypeError('Only plain records can be sent');
  writeHead(size, 0x80, 0xde);
  for (const key in record) {
    const value = record[key];
    if (value === undefined) continue;
    writeText(key);
    write(value, depth + 1);
  }
}

/** A date or a map would arrive as an empty record. */
function isPlain(record: object): boolean {
  const prototype = Object.getPrototypeOf(record);
  return prototype === Object.prototype || prototype === null;
}

/** How many values follow: in the first byte itself, or in two or four bytes after it. */
function writeHead(size: number, short: number, long: number): void {
  reserve(5);
  if (size < 16) bytes[at++] = short + size;
  else if (size < 0x10000) write16(long, size);
  else write32(long + 1, size);
}

function writeNumber(value: number): void {
  reserve(9);
  if (value >= -32 && value < 0x80 && Number.isInteger(value)) {
    bytes[at++] = value;
  } else if (!Number.isInteger(value) || value < -0x80000000 || value > 0xffffffff) {
    bytes[at] = 0xcb;
    view.setFloat64(at + 1, value);
    at += 9;
  } else if (value >= 0 && value < 0x10000) write16(0xcd, value);
  else write32(value < 0 ? 0xd2 : 0xce, value);
}

function writeText(text: string): void {
  if (text.length < 32 && writeShortAscii(text)) return;
  const encoded = utf8.encode(text);
  const size = encoded.length;
  reserve(size + 5);
  if (size < 32) bytes[at++] = 0xa0 + size;
  else if (size < 0x10000) write16(0xda, size);
  else write32(0xdb, size);
  bytes.set(encoded, at);
  at += size;
}

/** Most texts are names of fields. */
function writeShortAscii(text: string): boolean {
  const { length } = text;
  reserve(length + 1);
  const target = bytes;
  let end = at;
  target[end++] = 0xa0 + length;
  for (let index = 0; index < length; index++) {
    const code = text.charCodeAt(index);
    if (code > 0x7f) return false;
    target[end++] = code;
  }
  at = end;
  return true;
}

function writeByte(byte: number): void {
  reserve(1);
  bytes[at++] = byte;
}

function write16(head: number, value: number): void {
  bytes[at] = head;
  view.setUint16(at + 1, value);
  at += 3;
}

function write32(head: number, value: number): void {
  bytes[at] = head;
  view.setUint32(at + 1, value);
  at += 5;
}

function reserve(size: number): void {
  if (at + size <= bytes.length) return;
  const larger = new Uint8Array((at + size) * 2);
  larger.set(bytes);
  bytes = larger;
  view = new DataView(bytes.buffer);
}
