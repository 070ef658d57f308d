/*
 * Lays out a block of memory the way the simulator shares it, so that a reader of such memory can
 * be tried without the simulator. Each `show` advances the tick, replaces the session text if it
 * changed, describes the variables in the table and writes their values into the next of three
 * frame slots. The header and the slot's own entry follow once the values are in place. `shared`
 * reads the same bytes that `show` and `end` write, so a reader follows along as frames come.
 */
import type { SharedObjects } from '../../src/service/lib/sharedMemory.ts';
import type { Variables } from './iracingWords.ts';

/** The simulator's numbers for its types, and how each is written. */
const types = {
  boolean: { id: 1, size: 1, write: (to: Buffer, value: number, at: number) => to.writeUInt8(value, at) },
  integer: { id: 2, size: 4, write: (to: Buffer, value: number, at: number) => to.writeInt32LE(value, at) },
  bits: { id: 3, size: 4, write: (to: Buffer, value: number, at: number) => to.writeUInt32LE(value, at) },
  float: { id: 4, size: 4, write: (to: Buffer, value: number, at: number) => to.writeFloatLE(value, at) },
  double: { id: 5, size: 8, write: (to: Buffer, value: number, at: number) => to.writeDoubleLE(value, at) },
  /** Of a simulator to come. */
  unknown: { id: 9, size: 4, write: (to: Buffer, _: number, at: number) => to.fill(0xff, at, at + 4) },
};
export type VariableType = keyof typeof types;

/**
 * The header's ten numbers take bytes 0 to 39, and the slots' entries of 16 bytes each begin at
 * 48. Three of them end at 96, before the table.
 */
const TABLE_AT = 112;
const ENTRY_BYTES = 144;
/**
 * The table has room for 100 variables; one more would run into the text.
 */
const TEXT_AT = TABLE_AT + 100 * ENTRY_BYTES;
const TEXT_BYTES = 512 * 1024;
const FRAMES_AT = TEXT_AT + TEXT_BYTES;
const FRAME_BYTES = 32 * 1024;
const FRAMES = 3;
export const IMAGE_BYTES = FRAMES_AT + FRAMES * FRAME_BYTES;

/** Fills memory as iRacing does: a header, the table of variables, the session text, and frames in turn. */
export class IracingImage {
  /**
   * The caller's own memory, not a copy; the constructor clears it.
   */
  readonly bytes: Buffer;
  readonly #typeOf: (name: string) => VariableType;
  #tick = 0;
  #text: string | null = null;
  #textVersion = 0;

  constructor(bytes: Buffer, typeOf: (name: string) => VariableType = () => 'double') {
    this.bytes = bytes.fill(0);
    this.#typeOf = typeOf;
  }

  show(variables: Variables, text: string): void {
    this.#tick += 1;
    // The version rises when the text differs, so a reader can tell by it whether to parse again.
    // The old text is wiped first, or a shorter one would keep its tail.
    if (text !== this.#text) {
      this.#textVersion += 1;
      this.#text = text;
      this.bytes.fill(0, TEXT_AT, FRAMES_AT);
      this.bytes.write(text, TEXT_AT, 'latin1');
    }
    // Ticks 1, 2, 3 go to slots 1, 2, 0, which leaves the two frames before this one untouched.
    const slot = this.#tick % FRAMES;
    const frameAt = FRAMES_AT + slot * FRAME_BYTES;
    let offset = 0;
    // The order of the keys sets both the place in the table and the offset in the frame: after
    // one double at offset 0 the next variable begins at 8.
    for (const [index, [name, values]] of Object.entries(variables).entries()) {
      const { id, size, write } = types[this.#typeOf(name)];
      const entry = TABLE_AT + index * ENTRY_BYTES;
      this.#writeNumbers(entry, [id, offset, values.length]);
      this.bytes.write(`${name}\0`, entry + 16, 'latin1');
      for (const [at, value] of values.entries()) write(this.bytes, value, frameAt + offset + at * size);
      offset += values.length * size;
    }
    const count = Object.keys(variables).length;
    this.#writeNumbers(0, [
      2,
      1,
      60,
      this.#textVersion,
      TEXT_BYTES,
      TEXT_AT,
      count,
      TABLE_AT,
      FRAMES,
      FRAME_BYTES,
    ]);
    this.#writeNumbers(48 + slot * 16, [this.#tick, frameAt]);
  }

  /** The simulator ends, and leaves its memory to those who hold it. */
  end(): void {
    // Byte 4 is the header's second number, which `show` sets to 1. Table, text and frames stay
    // readable.
    this.#writeNumbers(4, [0]);
  }

  /** As a program on the same machine finds it. */
  shared(): SharedObjects {
    // Reads are copies, so a later `show` doesn't alter them. A range beyond the end gives null.
    const read = (offset: number, length: number) =>
      offset + length <= this.bytes.length ? Buffer.from(this.bytes.subarray(offset, offset + length)) : null;
    return { openMemory: () => ({ read, close() {} }), openEvent: () => null };
  }

  #writeNumbers(at: number, values: readonly number[]): void {
    for (const [index, value] of values.entries()) this.bytes.writeInt32LE(value, at + index * 4);
  }
}
