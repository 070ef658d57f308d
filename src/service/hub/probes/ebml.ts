// Reads the elements of Matroska and WebM files. Nothing in such a file is believed: each size is held against its parent.
import { EBML } from '#common/domain/ebml.ts';
import type { ByteSource } from './byteSource.ts';
import { Refusal } from './refusal.ts';

export interface EbmlElement {
  id: number;
  /** Of its data. */
  start: number;
  end: number;
  /** It was written live and goes on to the end of its parent. */
  isOpen: boolean;
}

export interface EbmlRules {
  /** Elements that are read at most. */
  elements: number;
  /** Codes for a broken structure, for wrong or missing values and for elements without a size. */
  errors: { container: string; metadata: string; openEnd: string };
}

export function ebmlReader(source: ByteSource, { elements, errors }: EbmlRules) {
  let count = 0;
  const failContainer = () => new Refusal(errors.container);
  const failMetadata = () => new Refusal(errors.metadata);

  /** The element at a place inside its parent. */
  async function element(at: number, parentEnd: number): Promise<EbmlElement> {
    if (++count > elements) throw failContainer();
    const head = await source.read(at, Math.min(at + 12, parentEnd));
    const idLength = numberLength(head, 0);
    const sizeLength = numberLength(head, idLength);
    if (idLength === 0 || idLength > 4 || sizeLength === 0) throw failContainer();
    const size = head.subarray(idLength, idLength + sizeLength);
    const firstBits = 0xff >> sizeLength;
    const isOpen =
      ((size[0] ?? 0) & firstBits) === firstBits && size.subarray(1).every((byte) => byte === 0xff);
    const start = at + idLength + sizeLength;
    const end = isOpen ? parentEnd : start + bigEndian(size, firstBits);
    if (end > parentEnd) throw failContainer();
    return { id: head.readUIntBE(0, idLength), start, end, isOpen };
  }

  async function children({ start, end }: Pick<EbmlElement, 'start' | 'end'>): Promise<EbmlElement[]> {
    const found: EbmlElement[] = [];
    for (let at = start; at < end; ) {
      const child = await element(at, end);
      if (child.isOpen) throw new Refusal(errors.openEnd);
      found.push(child);
      at = child.end;
    }
    return found;
  }

  function find(list: readonly EbmlElement[], id: number): EbmlElement | undefined {
    const [found, second] = list.filter((child) => child.id === id);
    if (second) throw failMetadata();
    return found;
  }

  function need(list: readonly EbmlElement[], id: number): EbmlElement {
    const found = find(list, id);
    if (!found) throw failMetadata();
    return found;
  }

  async function data({ start, end }: EbmlElement, lengths: readonly [number, number]): Promise<Buffer> {
    if (end - start < lengths[0] || end - start > lengths[1]) throw failMetadata();
    return source.read(start, end);
  }

  async function uint(list: readonly EbmlElement[], id: number, otherwise?: number): Promise<number> {
    const found = otherwise === undefined ? need(list, id) : find(list, id);
    if (!found) return otherwise ?? 0;
    const value = bigEndian(await data(found, [1, 8]));
    if (!Number.isSafeInteger(value)) throw failMetadata();
    return value;
  }

  async function text(list: readonly EbmlElement[], id: number): Promise<string> {
    const bytes = await data(need(list, id), [0, 32]);
    try {
      return new TextDecoder('utf-8', { fatal: true }).decode(bytes).replace(/\0+$/, '');
    } catch {
      throw failMetadata();
    }
  }

  /** The length of the recording; null when the file doesn't tell it. */
  async function durationMs(info: EbmlElement): Promise<number | null> {
    const list = await children(info);
    const duration = find(list, EBML.duration);
    if (!duration) return null;
    const bytes = await data(duration, [4, 8]);
    if (bytes.length !== 4 && bytes.length !== 8) throw failMetadata();
    const ticks = bytes.length === 4 ? bytes.readFloatBE() : bytes.readDoubleBE();
    return (ticks * (await uint(list, EBML.timestampScale, 1_000_000))) / 1_000_000;
  }

  return { element, children, find, need, uint, text, durationMs };
}

/** Of a number whose first set bit tells how many bytes it has; 0 when it is none or cut off. */
function numberLength(bytes: Buffer, at: number): number {
  const length = Math.clz32(bytes[at] ?? 0) - 23;
  return length <= 8 && at + length <= bytes.length ? length : 0;
}

/** Above 2^53 it is no longer exact, but stays above. */
function bigEndian(bytes: Buffer, firstBits = 0xff): number {
  return bytes.reduce((value, byte, index) => value * 256 + (index === 0 ? byte & firstBits : byte), 0);
}
