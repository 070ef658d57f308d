// Bytes by their place, from the memory or from a file that may be far larger.
import { open } from 'node:fs/promises';

export interface ByteSource {
  readonly length: number;
  /** From `start` up to `end`, which is not included; shorter where the bytes end. */
  read(start: number, end: number): Promise<Buffer>;
}

/** Headers lie close together: one read of the disk serves many of them. */
const WINDOW_BYTES = 64 * 1024;

export function byteSource(bytes: Buffer): ByteSource {
  return { length: bytes.length, read: async (start, end) => bytes.subarray(start, end) };
}

/** Whoever opens it closes it. */
export async function openRandomAccessFile(path: string): Promise<ByteSource & { close(): Promise<void> }> {
  const file = await open(path, 'r');
  const { size: length } = await file.stat();
  let window: { start: number; bytes: Buffer } = { start: 0, bytes: Buffer.alloc(0) };

  async function readFrom(start: number, bytes: number): Promise<Buffer> {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(bytes), 0, bytes, start);
    return buffer.subarray(0, bytesRead);
  }

  return {
    length,
    async read(from, to) {
      const start = Math.min(Math.max(from, 0), length);
      const end = Math.min(Math.max(to, start), length);
      if (end - start > WINDOW_BYTES) return readFrom(start, end - start);
      if (start < window.start || end > window.start + window.bytes.length) {
        window = { start, bytes: await readFrom(start, Math.min(WINDOW_BYTES, length - start)) };
      }
      return window.bytes.subarray(start - window.start, end - window.start);
    },
    close: () => file.close(),
  };
}
