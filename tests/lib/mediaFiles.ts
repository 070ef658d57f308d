// Builds small media files part by part, whole or broken on purpose.

type Part = Buffer | string | readonly Part[];

/**
 * Flattens nested lists in order. Texts give one byte per character, so "ftyp" takes four, and an
 * empty list adds nothing, which is how the builders leave out optional parts.
 */
function join(parts: readonly Part[]): Buffer {
  return Buffer.concat(
    parts.map((part) =>
      typeof part === 'string' ? Buffer.from(part, 'latin1') : Buffer.isBuffer(part) ? part : join(part),
    ),
  );
}

/**
 * Big-endian: the number is written into eight bytes and the last `bytes` are kept, so `uint(640,
 * 2)` gives 02 80. Higher bytes of a value that is too large drop out silently; a negative or
 * fractional one throws.
 */
export function uint(value: number, bytes = 4): Buffer {
  const data = Buffer.alloc(8);
  data.writeBigUInt64BE(BigInt(value));
  return data.subarray(8 - bytes);
}

/**
 * The same bytes in reverse: 48000 gives 80 bb 00 00.
 */
export function uintLE(value: number, bytes = 4): Buffer {
  return Buffer.from(uint(value, bytes)).reverse();
}

function double(value: number): Buffer {
  const data = Buffer.alloc(8);
  data.writeDoubleBE(value);
  return data;
}

/**
 * An id is as long as its highest set bit demands: 0xae takes one byte, 0x4282 two, 0x23e383 three
 * and 0x1a45dfa3 four.
 */
function idBytes(id: number): Buffer {
  return uint(id, Math.ceil((32 - Math.clz32(id)) / 8));
}

/** An element of WebM and Matroska. */
export function element(id: number, ...content: Part[]): Buffer {
  // The size field always takes eight bytes: 0x01 announces that seven more hold the number. One
  // byte of content under a one-byte id therefore makes ten bytes.
  const data = join(content);
  return join([idBytes(id), Buffer.from([0x01]), uint(data.length, 7), data]);
}

/** An element that claims to be as long as told, whatever follows. */
export function claimingElement(id: number, bytes: number, ...content: Part[]): Buffer {
  // `bytes` isn't compared with the content, so the claim may be too long or too short.
  return join([idBytes(id), Buffer.from([0x01]), uint(bytes, 7), ...content]);
}

/** An element of a live recording: it has no end of its own. */
export function openElement(id: number, ...content: Part[]): Buffer {
  // A size byte with all its bits set means that the length is unknown.
  return join([idBytes(id), Buffer.from([0xff]), ...content]);
}

/**
 * `webm` hands the same options on to `videoTrack`, so one object describes both file and track.
 * `trackParts` go inside the video track, `tracks` beside it.
 */
export interface WebmOptions {
  docType?: string;
  codec?: string;
  width?: number;
  height?: number;
  /** Milliseconds; null: the file doesn't tell. */
  duration?: number | null;
  /** Nanoseconds of a frame. */
  frame?: number;
  alpha?: number;
  trackParts?: Part;
  /** Further tracks. */
  tracks?: Part;
  pictures?: Part;
  /**
   * Wraps the whole content in place of the ordinary element, for instance with `openElement` for
   * a live recording.
   */
  segment?: (...content: Part[]) => Buffer;
}

export function videoTrack({
  codec = 'V_VP9',
  width = 640,
  height = 360,
  alpha = 0,
  frame = 20_000_000,
  trackParts = [],
}: WebmOptions = {}): Buffer {
  return element(
    0xae,
    element(0x83, uint(1, 1)),
    element(0x86, codec),
    element(0x23e383, uint(frame)),
    trackParts,
    element(
      0xe0,
      element(0xb0, uint(width, 2)),
      element(0xba, uint(height, 2)),
      element(0x53c0, uint(alpha, 1)),
    ),
  );
}

export const soundTrack = element(0xae, element(0x83, uint(2, 1)), element(0x86, 'A_OPUS'));
/**
 * The content is just a word: enough for reading the structure, nothing that could be decoded.
 */
export const webmPictures = element(0x1f43b675, 'pictures');

export function webm(options: WebmOptions = {}): Buffer {
  // The default applies to an absent duration. Null passes through and leaves the element around
  // it empty.
  const { docType = 'webm', duration = 2000, tracks = [], pictures = webmPictures } = options;
  const { segment = (...content) => element(0x18538067, ...content) } = options;
  return join([
    element(0x1a45dfa3, element(0x4282, docType)),
    segment(
      element(0x1549a966, duration === null ? [] : element(0x4489, double(duration))),
      element(0x1654ae6b, videoTrack(options), tracks),
      pictures,
    ),
  ]);
}

/** A box of MP4 and QuickTime. */
export function box(type: string, ...content: Part[]): Buffer {
  // The size counts its own four bytes and the four of the type, so an empty box says 8. `type`
  // must have four characters.
  const data = join(content);
  return join([uint(data.length + 8), type, data]);
}

export interface Mp4Options {
  brand?: string;
  /** Milliseconds. */
  duration?: number;
  /** Of a file in fragments. */
  fragmentsDuration?: number;
  codec?: string;
  width?: number;
  height?: number;
  tracks?: Part;
  media?: Part;
}

/**
 * Width and height follow 24 bytes of the entry's content, and 50 more close it: with its header
 * it measures 86 bytes.
 */
export function mp4Track(handler: string, codec: string, width = 640, height = 360): Buffer {
  const entry = box(codec, Buffer.alloc(24), uint(width, 2), uint(height, 2), Buffer.alloc(50));
  const samples = box('stbl', box('stsd', uint(0), uint(1), entry));
  return box(
    'trak',
    box('mdia', box('hdlr', Buffer.alloc(8), handler, Buffer.alloc(13)), box('minf', samples)),
  );
}

export function mp4(options: Mp4Options = {}): Buffer {
  // The media stands before `moov`, so a reader has to step over it to find the tracks. Durations
  // are in milliseconds because the header declares 1000 units per second. A `fragmentsDuration`
  // of 0 still writes its box, since the test is for undefined.
  const { brand = 'isom', duration = 2000, fragmentsDuration, codec = 'avc1', tracks = [] } = options;
  const { media = box('mdat', 'pictures') } = options;
  return join([
    box('ftyp', brand, uint(0)),
    media,
    box(
      'moov',
      box('mvhd', Buffer.alloc(12), uint(1000), uint(duration), Buffer.alloc(80)),
      mp4Track('vide', codec, options.width, options.height),
      tracks,
      fragmentsDuration === undefined ? [] : box('mvex', box('mehd', uint(0), uint(fragmentsDuration))),
    ),
  ]);
}

export interface WavOptions {
  tag?: number;
  channels?: number;
  rate?: number;
  byteRate?: number;
  /** What the file says of its length. */
  claimed?: number;
  /** What it has. */
  bytes?: number;
  before?: Part;
}

export function wav(options: WavOptions = {}): Buffer {
  // By default one second of sound: 48000 samples of 2 channels and 2 bytes make 192000 bytes.
  // `claimed` follows `bytes` unless given, so setting it alone makes a file that misstates its
  // length.
  const { tag = 1, channels = 2, rate = 48_000, bytes = 192_000, claimed = bytes, before = [] } = options;
  const { byteRate = rate * channels * 2 } = options;
  const format = [
    uintLE(tag, 2),
    uintLE(channels, 2),
    uintLE(rate),
    uintLE(byteRate),
    uintLE(channels * 2, 2),
  ];
  return join([
    ...['RIFF', uintLE(0), 'WAVE', before, 'fmt ', uintLE(16), format, uintLE(16, 2)],
    ...['data', uintLE(claimed), Buffer.alloc(bytes)],
  ]);
}

/** `flags`: 2 begins a stream. */
export function oggPage(body: Buffer, granule: bigint, { flags = 0, serial = 7 } = {}): Buffer {
  // The body goes in as a single segment whose length is one byte, so it must stay below 255
  // bytes. The position is signed, which allows -1n. The eight zeros cover page number and
  // checksum.
  const place = Buffer.alloc(8);
  place.writeBigInt64LE(granule);
  const head = ['OggS\0', Buffer.from([flags]), place, uintLE(serial), Buffer.alloc(8)];
  return join([...head, Buffer.from([1, body.length]), body]);
}

export function opusHead(preSkip = 312, channels = 2): Buffer {
  return join(['OpusHead', Buffer.from([1, channels]), uintLE(preSkip, 2), Buffer.alloc(7)]);
}

/** One frame of an MP3 at 44.1 kHz. `rate`: its index, 9 is 128 kbit/s. */
export function mp3Frame(rate = 9, sampleRate = 0): Buffer {
  // At index 9 and 44.1 kHz this is 144000 * 128 / 44100, rounded down to 417 bytes: 4 of header
  // and 413 zeros. `sampleRate` is an index as well, 0 to 2. A `rate` of 0 or beyond the list
  // leaves no length, and allocating the rest throws.
  const kbits = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320][rate] ?? 0;
  const bytes = Math.floor((144_000 * kbits) / ([44_100, 48_000, 32_000][sampleRate] ?? 1));
  return join([Buffer.from([0xff, 0xfb, (rate << 4) | (sampleRate << 2), 0x44]), Buffer.alloc(bytes - 4)]);
}
