// iRacing's shared memory: a header, a table of its variables, the session text, and a few buffers that it fills in turn.
import type { SharedMemory, SharedObjects } from '../../lib/sharedMemory.ts';

const MEMORY = 'Local\\IRSDKMemMapFileName';
const FRAME_EVENT = 'Local\\IRSDKDataValidEvent';

/** Places in the header, whose entries are 32-bit numbers. */
const at = {
  status: 4,
  textVersion: 12,
  textLength: 16,
  textOffset: 20,
  variableCount: 24,
  tableOffset: 28,
  bufferCount: 32,
  bufferLength: 36,
  buffers: 48,
} as const;
const BUFFER_ENTRY_BYTES = 16;
const MAX_BUFFERS = 4;
const HEADER_BYTES = at.buffers + MAX_BUFFERS * BUFFER_ENTRY_BYTES;
const VARIABLE_BYTES = 144;
const NAME_AT = 16;
const NAME_BYTES = 32;
const RUNNING = 1;
/** Attempts to read a frame before the simulator writes over it. */
const MAX_TRIES = 3;

/** How the values of each type are read. */
const types: Readonly<Record<number, { bytes: number; read(from: Buffer, offset: number): number }>> = {
  1: { bytes: 1, read: (from, offset) => from.readUInt8(offset) },
  2: { bytes: 4, read: (from, offset) => from.readInt32LE(offset) },
  // Bits.
  3: { bytes: 4, read: (from, offset) => from.readUInt32LE(offset) },
  4: { bytes: 4, read: (from, offset) => from.readFloatLE(offset) },
  5: { bytes: 8, read: (from, offset) => from.readDoubleLE(offset) },
};

interface Entry {
  type: number;
  offset: number;
  count: number;
}

/** A single figure is a list of one, and "true" is 1. */
export type Variable = readonly number[];

export class IracingMemory {
  readonly #objects: SharedObjects;
  #open: { memory: SharedMemory; event: ReturnType<SharedObjects['openEvent']> } | null = null;
  #header: Buffer = Buffer.alloc(HEADER_BYTES);
  #table = new Map<string, Entry>();
  #frame: Buffer = Buffer.alloc(0);
  #tick = 0;
  #isRunning = false;
  #run = 0;

  constructor(objects: SharedObjects) {
    this.#objects = objects;
  }

  /** Rises with each start of the simulator. */
  get run(): number {
    return this.#run;
  }

  /** Rises with each change of the session text. */
  get textVersion(): number {
    return this.#header.readInt32LE(at.textVersion);
  }

  /** Whether the simulator runs. One that was ended by force still seems to, but brings no more frames. */
  findSimulator(): boolean {
    if (!this.#open) {
      const memory = this.#objects.openMemory(MEMORY);
      this.#open = memory && { memory, event: this.#objects.openEvent(FRAME_EVENT) };
    }
    const status = this.#open?.memory.read(at.status, 4)?.readInt32LE() ?? 0;
    const isRunning = (status & RUNNING) !== 0;
    if (!isRunning) this.close();
    else if (!this.#isRunning) this.#beginRun();
    this.#isRunning = isRunning;
    return isRunning;
  }

  /** Waits for the next frame, and takes it. False when none came in time. */
  nextFrame(timeoutMs: number): boolean {
    this.#open?.event?.wait(timeoutMs);
    return this.#takeNewest();
  }

  /** Of the frame that was taken last; undefined for what this simulator doesn't have. */
  variable(name: string): Variable | undefined {
    const { type, offset, count } = this.#table.get(name) ?? { type: 0, offset: 0, count: 0 };
    const { bytes, read } = types[type] ?? { bytes: 0, read: () => 0 };
    if (bytes === 0 || count < 1 || offset < 0 || offset + count * bytes > this.#frame.length)
      return undefined;
    return Array.from({ length: count }, (_, index) => read(this.#frame, offset + index * bytes));
  }

  sessionText(): string {
    const length = this.#header.readInt32LE(at.textLength);
    return textIn(
      this.#open?.memory.read(this.#header.readInt32LE(at.textOffset), length) ?? Buffer.alloc(0),
    );
  }

  close(): void {
    this.#open?.memory.close();
    this.#open?.event?.close();
    this.#open = null;
  }

  #beginRun(): void {
    this.#run += 1;
    this.#tick = 0;
    this.#header = Buffer.alloc(HEADER_BYTES);
  }

  #takeNewest(): boolean {
    for (let tries = 0; tries < MAX_TRIES; tries++) {
      const memory = this.#open?.memory;
      const header = memory?.read(0, HEADER_BYTES);
      if (!memory || !header) return false;
      const entry = newestBuffer(header);
      const tick = header.readInt32LE(entry);
      if (tick === this.#tick) return false;

      const frame = memory.read(header.readInt32LE(entry + 4), header.readInt32LE(at.bufferLength));
      // Another tick by now: the frame was written over while it was read.
      if (!frame || memory.read(entry, 4)?.readInt32LE() !== tick) continue;
      // Its ticks begin anew when it is started again.
      if (tick < this.#tick) this.#beginRun();
      if (header.compare(this.#header, 0, at.buffers, 0, at.buffers) !== 0)
        this.#table = readTable(memory, header);
      this.#header = header;
      this.#frame = frame;
      this.#tick = tick;
      return true;
    }
    return false;
  }
}

function newestBuffer(header: Buffer): number {
  const count = Math.min(header.readInt32LE(at.bufferCount), MAX_BUFFERS);
  const entries = Array.from(
    { length: Math.max(1, count) },
    (_, index) => at.buffers + index * BUFFER_ENTRY_BYTES,
  );
  return entries.reduce((newest, entry) =>
    header.readInt32LE(entry) > header.readInt32LE(newest) ? entry : newest,
  );
}

function readTable(memory: SharedMemory, header: Buffer): Map<string, Entry> {
  const count = header.readInt32LE(at.variableCount);
  const table = memory.read(header.readInt32LE(at.tableOffset), count * VARIABLE_BYTES) ?? Buffer.alloc(0);
  const entries = new Map<string, Entry>();
  for (let start = 0; start < table.length; start += VARIABLE_BYTES) {
    const name = textIn(table.subarray(start + NAME_AT, start + NAME_AT + NAME_BYTES));
    entries.set(name, {
      type: table.readInt32LE(start),
      offset: table.readInt32LE(start + 4),
      count: table.readInt32LE(start + 8),
    });
  }
  return entries;
}

const latin = new TextDecoder('windows-1252');

/** Up to the zero that ends it. */
function textIn(bytes: Buffer): string {
  const end = bytes.indexOf(0);
  return latin.decode(end < 0 ? bytes : bytes.subarray(0, end));
}
