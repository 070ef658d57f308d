/*
 * Reads the framing of a save front to back through one shared `offset`. The typed reads go
 * through `take`, which compares the length with what is left and only then moves on, so a file
 * that declares too much ends in an error. `string` and `versions` build on them and check a
 * declared length or count before they use it.
 */
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';

export type RallySaveErrorCode =
  | 'invalid-input'
  | 'too-large'
  | 'invalid-count'
  | 'truncated'
  | 'invalid-container'
  | 'unsupported-container-layout'
  | 'ambiguous-component';

export class RallySaveError extends Error {
  readonly code: RallySaveErrorCode;
  /** Where in the file; null when it is no single place. */
  readonly offset: number | null;

  constructor(code: RallySaveErrorCode, offset: number | null, message: string) {
    super(message);
    this.code = code;
    this.offset = offset;
  }
}

const MOST_STRING_BYTES = 1024;
const MOST_VERSIONS = 1024;

/** Walks through a save file, and never past its end. Each step throws a `RallySaveError`. */
export class GvasReader {
  /**
   * The next byte to be read; a refused `take` leaves it where it was.
   */
  offset = 0;
  readonly #bytes: Uint8Array;

  constructor(bytes: Uint8Array) {
    this.#bytes = bytes;
  }

  get isAtEnd(): boolean {
    return this.offset === this.#bytes.length;
  }

  take(length: number): Buffer {
    if (!isWholeWithin(length, 0))
      throw new RallySaveError('invalid-count', this.offset, 'Invalid byte count.');
    if (length > this.#bytes.length - this.offset) {
      throw new RallySaveError('truncated', this.offset, 'The save ends before its declared data.');
    }
    // A view of the same memory, not a copy: a change to it would change the bytes of the save.
    const taken = Buffer.from(this.#bytes.buffer, this.#bytes.byteOffset + this.offset, length);
    this.offset += length;
    return taken;
  }

  u8(): number {
    return this.take(1).readUInt8();
  }

  u16(): number {
    return this.take(2).readUInt16LE();
  }

  u32(): number {
    return this.take(4).readUInt32LE();
  }

  i32(): number {
    return this.take(4).readInt32LE();
  }

  count(max: number): number {
    // Kept because `i32` moves `offset` on, while the error names the place of the count.
    const at = this.offset;
    const count = this.i32();
    if (!isWholeWithin(count, 0, max)) {
      throw new RallySaveError('invalid-count', at, 'A declared count exceeds the supported bounds.');
    }
    return count;
  }

  /** Printable ASCII with its length in front and a zero at its end. */
  string(): string {
    const at = this.offset;
    // The length includes the closing zero, so the empty text has 1; 0 and negative lengths are
    // refused.
    const length = this.i32();
    if (!isWholeWithin(length, 1, MOST_STRING_BYTES)) {
      throw new RallySaveError('invalid-count', at, 'Unsupported framing string length or encoding.');
    }
    const bytes = this.take(length);
    if (bytes.at(-1) !== 0) {
      throw new RallySaveError('invalid-container', at, 'A framing string is not NUL-terminated.');
    }
    // latin1 turns each byte into one character, so the test below sees every byte.
    const text = bytes.toString('latin1', 0, length - 1);
    if (!/^[ -~]*$/.test(text)) {
      throw new RallySaveError('invalid-container', at, 'A framing string contains unsupported bytes.');
    }
    return text;
  }

  /** Answers how many there are. */
  versions(): number {
    const count = this.count(MOST_VERSIONS);
    const seen = new Set<string>();
    for (let index = 0; index < count; index++) {
      const at = this.offset;
      // Each entry takes 20 bytes: the 16 of the identifier and a 32-bit number that is read only
      // to get past it.
      const id = this.take(16).toString('hex');
      if (seen.has(id)) {
        throw new RallySaveError('invalid-container', at, 'Duplicate custom-version identifier.');
      }
      seen.add(id);
      this.i32();
    }
    return count;
  }
}
