// Datagrams of simulators, field by field. All of them put the lowest byte first.

/** Beyond the end it answers zeros and notes it: look at `isCut` before using what was read. */
export class PacketReader {
  readonly #bytes: Buffer;
  #at = 0;
  /**
   * Stays true once set, so that no later field is read from a wrong place, even if it were short
   * enough to fit.
   */
  isCut = false;

  constructor(bytes: Buffer) {
    this.#bytes = bytes;
  }

  get left(): number {
    return this.#bytes.length - this.#at;
  }

  /**
   * These are arrow functions, so they can be handed to `list` as they are: `reader.list(4,
   * reader.u8)`.
   */
  u8 = () => this.#next(1)?.readUInt8() ?? 0;
  u16 = () => this.#next(2)?.readUInt16LE() ?? 0;
  u32 = () => this.#next(4)?.readUInt32LE() ?? 0;
  i32 = () => this.#next(4)?.readInt32LE() ?? 0;
  f32 = () => this.#next(4)?.readFloatLE() ?? 0;
  flag = () => this.u8() !== 0;
  /**
   * The length is in bytes, not letters, and zero bytes used as padding stay in the text.
   */
  text = (length: number) => this.bytes(length).toString('utf8');

  bytes(length: number): Buffer {
    return this.#next(length) ?? Buffer.alloc(0);
  }

  /**
   * A count larger than the datagram can hold ends at the cut; the item during which it was cut is
   * still in the list, filled up with zeros.
   */
  list<T>(count: number, read: () => T): T[] {
    const items: T[] = [];
    while (items.length < count && !this.isCut) items.push(read());
    return items;
  }

  /**
   * With 3 bytes left, `u32` gives 0 and `left` remains 3. What is returned shares its memory with
   * the datagram.
   */
  #next(length: number): Buffer | null {
    if (length > this.left) this.isCut = true;
    if (this.isCut) return null;
    this.#at += length;
    return this.#bytes.subarray(this.#at - length, this.#at);
  }
}

/**
 * Values out of range wrap instead of throwing: 256 becomes 0, and -1 becomes 255.
 */
export const u8 = (value: number) => Buffer.from([value & 0xff]);
export const u16 = (value: number) => filled(2, (bytes) => bytes.writeUInt16LE(value & 0xffff));
export const u32 = (value: number) => filled(4, (bytes) => bytes.writeUInt32LE(value >>> 0));
export const i32 = (value: number) => filled(4, (bytes) => bytes.writeInt32LE(value | 0));
export const f32 = (value: number) => filled(4, (bytes) => bytes.writeFloatLE(value));

function filled(length: number, write: (bytes: Buffer) => void): Buffer {
  const bytes = Buffer.alloc(length);
  write(bytes);
  return bytes;
}
