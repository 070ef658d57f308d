/*
 * Reads just enough of a WebM file's nested elements to name the codecs of its video tracks. The
 * way goes from the segment to its tracks and on to each track entry, with the generator parts
 * walking one level at a time and partAt reading each header. A broken part throws BrokenFile from
 * any depth, and the outer function turns that into null.
 */
import { EBML, VIDEO_TRACK } from '#common/domain/ebml.ts';

/**
 * Counted over all levels of a file together, so that one made of countless tiny elements can't
 * keep the reader busy.
 */
const MAX_ELEMENTS = 4096;
const MAX_CODEC_BYTES = 32;

interface Part {
  readonly id: number;
  /** Of its data. */
  readonly start: number;
  readonly end: number;
  /** It doesn't say how long it is. */
  readonly isOpen: boolean;
}

/** How the pictures of a WebM file are packed: "V_VP9". Null when the file doesn't tell in its first parts. */
export function webmTrackCodecs(bytes: Uint8Array): readonly string[] | null {
  let count = 0;
  /** Stops at the first part that is broken. */
  function* parts(start: number, end: number): Generator<Part> {
    for (let at = start; at < end; ) {
      const part = ++count > MAX_ELEMENTS ? null : partAt(bytes, at, end);
      if (!part) throw new BrokenFile();
      yield part;
      at = part.end;
    }
  }
  const find = (wanted: number, list: Iterable<Part>) => [...list].find(({ id }) => id === wanted);

  function tracksOf({ start, end }: Part): Part | null {
    for (const part of parts(start, end)) {
      // A part without a length reaches to the end of its parent, so nothing can be found behind
      // it. Tracks that come after the first cluster are not looked for.
      if (part.isOpen || part.id === EBML.cluster) return null;
      if (part.id === EBML.tracks) return part;
    }
    return null;
  }

  function codecOf({ start, end }: Part): string | null {
    const track = [...parts(start, end)];
    const type = find(EBML.trackType, track);
    // Sound and other tracks give null and are filtered out later. A video track without a
    // readable name makes the whole file count as broken.
    if (!type || type.end - type.start !== 1 || bytes[type.start] !== VIDEO_TRACK) return null;
    const codec = find(EBML.codecId, track);
    if (!codec || codec.end - codec.start > MAX_CODEC_BYTES) throw new BrokenFile();
    return String.fromCharCode(...bytes.subarray(codec.start, codec.end)).replace(/\0+$/, '');
  }

  try {
    const segment = find(EBML.segment, parts(0, bytes.length));
    const tracks = segment && tracksOf(segment);
    if (!tracks) return null;
    return [...parts(tracks.start, tracks.end)]
      .filter(({ id }) => id === EBML.trackEntry)
      .map(codecOf)
      .filter((codec) => codec !== null);
  } catch (error) {
    if (error instanceof BrokenFile) return null;
    throw error;
  }
}

class BrokenFile extends Error {}

function partAt(bytes: Uint8Array, at: number, parentEnd: number): Part | null {
  const idLength = numberLength(bytes, at, parentEnd);
  const sizeLength = numberLength(bytes, at + idLength, parentEnd);
  if (idLength === 0 || idLength > 4 || sizeLength === 0) return null;
  const start = at + idLength + sizeLength;
  const size = bytes.subarray(at + idLength, start);
  // The bits of the first byte that belong to the number. For 0x84 the length is 1 and the mask
  // 0x7f, which leaves a size of 4; 0xff has all of those bits set and means an unknown size.
  const firstBits = 0xff >> sizeLength;
  const isOpen = size.every((byte, index) =>
    index === 0 ? (byte & firstBits) === firstBits : byte === 0xff,
  );
  const end = isOpen ? parentEnd : start + numberOf(size, firstBits);
  // A part that claims to reach beyond its parent is broken. The id keeps its length bits, unlike
  // the size.
  return end > parentEnd ? null : { id: numberOf(bytes.subarray(at, at + idLength)), start, end, isOpen };
}

/** The first set bit tells how many bytes it has; 0 when it is none or cut off. */
function numberLength(bytes: Uint8Array, at: number, end: number): number {
  // clz32 counts in 32 bits, 24 of them above the byte. 0x1a gives 27, so 4 bytes; a zero byte
  // gives 32, so 9, which is refused.
  const length = Math.clz32(bytes[at] ?? 0) - 23;
  return length <= 8 && at + length <= end ? length : 0;
}

function numberOf(bytes: Uint8Array, firstBits = 0xff): number {
  // Multiplies instead of shifting, because shifts work on 32 bits and a size can have up to 8
  // bytes.
  return bytes.reduce((value, byte, index) => value * 256 + (index === 0 ? byte & firstBits : byte), 0);
}
