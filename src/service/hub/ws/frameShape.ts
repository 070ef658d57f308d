// Looks at a frame before it is decoded. The decoder trusts the lengths that a frame claims: a few bytes could make it
// ask for more memory than there is.

const MAX_DEPTH = 64;

/**
 * Whether the frame holds as many values as its lists and records claim, and no more than allowed, nested no deeper than
 * real messages.
 */
export function hasSoundShape(bytes: Uint8Array, maxValues: number): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  /** Values still to come in each open list or record, and in all of them. */
  const open = [1];
  let owed = 1;
  let at = 0;
  let seen = 0;
  while (open.length > 0) {
    const left = open.pop() ?? 0;
    if (left === 0) continue;
    open.push(left - 1);
    const token = readToken(view, at);
    if (!token || ++seen > maxValues) return false;
    at += token.bytes;
    owed += token.items - 1;
    // Every value takes a byte at least.
    if (owed > view.byteLength - at) return false;
    if (token.items > 0 && open.push(token.items) > MAX_DEPTH) return false;
  }
  return at === view.byteLength;
}

interface Token {
  /** Of the value itself, without the values in it. */
  bytes: number;
  items: number;
}

function readToken(view: DataView, at: number): Token | null {
  if (at >= view.byteLength) return null;
  const head = view.getUint8(at);
  if (head < 0x80 || head >= 0xe0) return { bytes: 1, items: 0 };
  if (head < 0x90) return { bytes: 1, items: 2 * (head - 0x80) };
  if (head < 0xa0) return { bytes: 1, items: head - 0x90 };
  if (head < 0xc0) return { bytes: 1 + head - 0xa0, items: 0 };
  const fixed = FIXED_BYTES[head];
  if (fixed !== undefined) return { bytes: fixed, items: 0 };
  const sized = SIZED[head];
  if (!sized || at + 1 + sized.width > view.byteLength) return null;
  const size = readSize(view, at + 1, sized.width);
  const { width, bytesEach = 0, itemsEach = 0, extra = 0 } = sized;
  return { bytes: 1 + width + extra + size * bytesEach, items: size * itemsEach };
}

function readSize(view: DataView, at: number, width: 1 | 2 | 4): number {
  if (width === 1) return view.getUint8(at);
  return width === 2 ? view.getUint16(at) : view.getUint32(at);
}

/** null, booleans, numbers and small extensions by their first byte: the bytes that they take. */
const FIXED_BYTES: Readonly<Record<number, number>> = {
  192: 1,
  194: 1,
  195: 1,
  202: 5,
  203: 9,
  204: 2,
  205: 3,
  206: 5,
  207: 9,
  208: 2,
  209: 3,
  210: 5,
  211: 9,
  212: 3,
  213: 4,
  214: 6,
  215: 10,
  216: 18,
};

interface Sized {
  /** Bytes of the length. */
  width: 1 | 2 | 4;
  extra?: number;
  bytesEach?: number;
  itemsEach?: number;
}

/** Bytes, extensions, texts, lists and records that say how long they are. */
const SIZED: Readonly<Record<number, Sized>> = {
  196: { width: 1, bytesEach: 1 },
  197: { width: 2, bytesEach: 1 },
  198: { width: 4, bytesEach: 1 },
  199: { width: 1, extra: 1, bytesEach: 1 },
  200: { width: 2, extra: 1, bytesEach: 1 },
  201: { width: 4, extra: 1, bytesEach: 1 },
  217: { width: 1, bytesEach: 1 },
  218: { width: 2, bytesEach: 1 },
  219: { width: 4, bytesEach: 1 },
  220: { width: 2, itemsEach: 1 },
  221: { width: 4, itemsEach: 1 },
  222: { width: 2, itemsEach: 2 },
  223: { width: 4, itemsEach: 2 },
};
