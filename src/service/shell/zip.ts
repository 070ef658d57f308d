// Writes a ZIP archive of small files: all of it fits in memory and needs none of the format's extensions.
import { promisify } from 'node:util';
import { crc32, deflateRaw } from 'node:zlib';

export interface ZipEntry {
  /** With "/" between folders. */
  name: string;
  data: string | Uint8Array;
}

const deflate = promisify(deflateRaw);
/** 2.0, the first with folders and compression. */
const VERSION = 20;
const UTF8_NAMES = 0x0800;
const DEFLATED = 8;

export async function zip(entries: readonly ZipEntry[], modified: Date): Promise<Buffer> {
  const files: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const entry of entries) {
    const name = Buffer.from(entry.name);
    const data = Buffer.from(entry.data);
    const packed = await deflate(data);
    // What the entry's own header and the directory say alike.
    const facts = fields([
      [2, VERSION],
      [2, UTF8_NAMES],
      [2, DEFLATED],
      [4, dosTime(modified)],
      [4, crc32(data)],
      [4, packed.length],
      [4, data.length],
      [2, name.length],
      [2, 0],
    ]);
    files.push(fields([[4, 0x04034b50]]), facts, name, packed);
    const place = fields([
      [2, 0],
      [2, 0],
      [2, 0],
      [4, 0],
      [4, offset],
    ]);
    directory.push(
      fields([
        [4, 0x02014b50],
        [2, VERSION],
      ]),
      facts,
      place,
      name,
    );
    offset += 4 + facts.length + name.length + packed.length;
  }
  const end = fields([
    [4, 0x06054b50],
    [4, 0],
    [2, entries.length],
    [2, entries.length],
    [4, Buffer.concat(directory).length],
    [4, offset],
    [2, 0],
  ]);
  return Buffer.concat([...files, ...directory, end]);
}

/** Numbers one after the other, each with its bytes, the lowest first. */
function fields(numbers: readonly [bytes: 2 | 4, value: number][]): Buffer {
  return Buffer.concat(
    numbers.map(([bytes, value]) => {
      const field = Buffer.alloc(bytes);
      field.writeUIntLE(value, 0, bytes);
      return field;
    }),
  );
}

/** Local time in steps of two seconds since 1980. */
function dosTime(date: Date): number {
  const day = ((date.getFullYear() - 1980) << 9) | ((date.getMonth() + 1) << 5) | date.getDate();
  const time = (date.getHours() << 11) | (date.getMinutes() << 5) | (date.getSeconds() >> 1);
  return day * 0x10000 + time;
}
