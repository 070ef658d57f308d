// Reads single pictures of a camera. Not every browser can.

interface TrackReader {
  readonly readable: ReadableStream<VideoFrame>;
}
type Processor = new (options: { track: MediaStreamTrack; maxBufferSize: number }) => TrackReader;

function processor(): Processor | undefined {
  return (globalThis as { MediaStreamTrackProcessor?: Processor }).MediaStreamTrackProcessor;
}

export function canReadFrames(): boolean {
  return processor() !== undefined;
}

export interface FrameSource {
  /** Null after the last one. Close each. */
  next(): Promise<VideoFrame | null>;
  stop(): void;
}

/** From a copy of the track, so that reading doesn't disturb who else has it. Null where the browser can't. */
export function readFrames(track: MediaStreamTrack): FrameSource | null {
  const Reader = processor();
  if (!Reader) return null;
  const copy = track.clone();
  const reader = new Reader({ track: copy, maxBufferSize: 1 }).readable.getReader();
  return {
    next: async () => (await reader.read()).value ?? null,
    stop() {
      reader.cancel().catch(() => {});
      copy.stop();
    },
  };
}
