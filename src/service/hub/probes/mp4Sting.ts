/*
 * Finds out codec, size, length and sound of a sting by walking the nested boxes of the file, and
 * refuses what can't be played. `boxReader` does the bounded reading; `readMp4Sting` goes down
 * from the top boxes through `moov` to the sample description of each track. Every problem found
 * here ends in a `Refusal` whose code tells the reason. Only headers and small fields are read, so
 * the size of the file hardly matters.
 */
import { type StingInfo, stingLimits } from '#common/domain/stingMedia.ts';
import type { ByteSource } from './byteSource.ts';
import { Refusal } from './refusal.ts';
import { shownCodec } from './shownCodec.ts';

const codecs: Readonly<Record<string, StingInfo['codec']>> = {
  avc1: 'h264',
  avc3: 'h264',
  vp09: 'vp9',
  av01: 'av1',
};
/** QuickTime's ways to keep transparency. No browser plays them, and without it a sting hides the race. */
const alphaCodecs = new Set(['ap4h', 'ap4x', 'rle ', 'png ', 'Hap5', 'HapM']);

interface Box {
  type: string;
  /** Of its content. */
  start: number;
  /**
   * The first byte behind the box.
   */
  end: number;
}

/** Reads an MP4 or QuickTime file. Its pictures stay unread. */
export async function readMp4Sting(source: ByteSource): Promise<StingInfo> {
  const { boxes, find, need, content } = boxReader(source);

  const top = await boxes({ start: 0, end: source.length });
  const fileType = find(top, 'ftyp');
  if (!fileType) throw new Refusal('sting_format');
  const container = (await content(fileType, 4)).toString('latin1') === 'qt  ' ? 'mov' : 'mp4';
  // Media lies in `mdat`, or follows `moof` in a file made of fragments.
  if (!top.some(({ type }) => type === 'mdat' || type === 'moof')) throw new Refusal('sting_no_video');
  const movie = await boxes(need(top, 'moov'));
  const durationMs = await readDuration(movie);

  let video: Pick<StingInfo, 'codec' | 'width' | 'height'> | null = null;
  let audio = false;
  for (const track of movie.filter(({ type }) => type === 'trak')) {
    const media = await boxes(need(await boxes(track), 'mdia'));
    const handler = (await content(need(media, 'hdlr'), 12)).toString('latin1', 8);
    // Other tracks, such as time codes or subtitles, neither count nor disturb.
    if (handler !== 'vide' && handler !== 'soun') continue;
    const samples = await boxes(need(await boxes(need(media, 'minf')), 'stbl'));
    const descriptions = need(samples, 'stsd');
    const count = (await content(descriptions, 8)).readUInt32BE(4);
    // Eight bytes of version, flags and count come before the entries. All of them must be well
    // formed, but the first one decides.
    const [entry] = await boxes({ start: descriptions.start + 8, end: descriptions.end });
    if (count === 0 || !entry) throw new Refusal('sting_metadata');
    // Has to come before the codec checks, which would report an encrypted track as an unknown
    // codec.
    if (entry.type === 'encv' || entry.type === 'enca') throw new Refusal('sting_encrypted', { container });
    if (handler === 'soun') {
      audio = true;
      continue;
    }
    // A second picture track is refused, since it would be unclear which one is shown. Several
    // sound tracks are fine.
    if (video) throw new Refusal('sting_tracks');
    if (alphaCodecs.has(entry.type)) throw new Refusal('sting_alpha_codec');
    const codec = Object.hasOwn(codecs, entry.type) ? codecs[entry.type] : undefined;
    if (!codec) throw new Refusal('sting_codec', { container, codec: shownCodec(entry.type) });
    // Width and height are the two 16-bit numbers at 24 and 26, so 28 bytes are enough.
    const sample = await content(entry, 28);
    video = { codec, width: sample.readUInt16BE(24), height: sample.readUInt16BE(26) };
  }
  if (!video) throw new Refusal('sting_no_video');
  return { container: 'mp4', ...video, durationMs, alpha: false, audio };

  /** A file in fragments tells its length elsewhere. */
  async function readDuration(movie: readonly Box[]): Promise<number> {
    const head = need(movie, 'mvhd');
    // Version 1 has 64-bit times, which moves the timescale from byte 12 to 20 and the duration
    // from 16 to 24.
    const isLong = (await content(head, 1))[0] === 1;
    const fields = await content(head, isLong ? 32 : 20);
    const timescale = fields.readUInt32BE(isLong ? 20 : 12);
    let duration = isLong ? readLong(fields, 24) : fields.readUInt32BE(16);
    // Zero or all bits set means that the length isn't known here. The 64-bit form of all bits set
    // is no safe integer, so the last check catches it.
    if (duration === 0 || duration === 0xffffffff || !Number.isSafeInteger(duration)) {
      const extension = find(movie, 'mvex');
      const total = extension && find(await boxes(extension), 'mehd');
      if (!total) throw new Refusal('sting_duration', { noDuration: true });
      const isLongTotal = (await content(total, 1))[0] === 1;
      const field = await content(total, isLongTotal ? 12 : 8);
      duration = isLongTotal ? readLong(field, 4) : field.readUInt32BE(4);
    }
    // Checked again, as the length may now come from `mehd`. A timescale of 0 would make the
    // result infinite.
    if (timescale === 0 || duration === 0 || !Number.isSafeInteger(duration)) {
      throw new Refusal('sting_duration', { noDuration: true });
    }
    // A duration of 1500 at a timescale of 600 gives 2500 ms.
    return (duration / timescale) * 1000;
  }
}

function boxReader(source: ByteSource) {
  // Shared by all calls of `boxes` for one file, so deep nesting can't get around the limit.
  let count = 0;

  async function read(start: number, length: number): Promise<Buffer> {
    const bytes = await source.read(start, start + length);
    // The source answers with fewer bytes where the file ends too early.
    if (bytes.length < length) throw new Refusal('sting_container');
    return bytes;
  }

  async function boxes({ start, end }: Pick<Box, 'start' | 'end'>): Promise<Box[]> {
    const found: Box[] = [];
    for (let at = start; at < end; ) {
      if (++count > stingLimits.entries || end - at < 8) throw new Refusal('sting_container');
      // The long header has 16 bytes, but the last box in its parent may have only 8.
      const head = await read(at, Math.min(16, end - at));
      const short = head.readUInt32BE();
      const headLength = short === 1 ? 16 : 8;
      if (head.length < headLength) throw new Refusal('sting_container');
      // A size of 0 reaches to the end of the parent, and 1 says that the real size follows in 64
      // bits.
      const size = short === 0 ? end - at : short === 1 ? readLong(head, 8) : short;
      // A size below its own header could keep the loop from moving on, and one above the rest
      // would leave the parent.
      if (size < headLength || size > end - at) throw new Refusal('sting_container');
      found.push({ type: head.toString('latin1', 4, 8), start: at + headLength, end: at + size });
      at += size;
    }
    return found;
  }

  function find(list: readonly Box[], type: string): Box | undefined {
    const [found, second] = list.filter((box) => box.type === type);
    // Two boxes where one is expected would let two readers see different files, so neither is
    // chosen.
    if (second) throw new Refusal('sting_metadata');
    return found;
  }

  function need(list: readonly Box[], type: string): Box {
    const found = find(list, type);
    if (!found) throw new Refusal('sting_metadata');
    return found;
  }

  /** The first bytes of a box. */
  async function content({ start, end }: Box, length: number): Promise<Buffer> {
    if (end - start < length) throw new Refusal('sting_metadata');
    return read(start, length);
  }

  return { boxes, find, need, content };
}

/** Above 2^53 it is no longer exact, but stays above. */
function readLong(bytes: Buffer, at: number): number {
  return Number(bytes.readBigUInt64BE(at));
}
