/*
 * Shows a still picture and puts a muted clip in its place once the clip has something to show.
 * The component owns the video node and one flag, while playClip drives the node: it loads, checks
 * the limits, waits out the delay, plays, and reports through onShown. A clip that fails leaves
 * the still picture standing.
 */
import { type CSSProperties, useEffect, useRef, useState } from 'react';
import type { ImageElement } from '#common/document/format/elements.ts';
import { clipLimits } from '#common/domain/clipLimits.ts';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import { overlayBaseUrl } from '../../../core/server/serverAddress.ts';

/** How long a clip may keep the graphic waiting before its picture stays for good. */
const PATIENCE_MS = 10_000;
const MOST_DELAY_MS = 15_000;
/** Files end a frame or two after what they say. */
const SLACK_MS = 50;

interface Props {
  clip: NonNullable<ImageElement['animation']>;
  /** Stands there until the first picture of the clip does, and instead of a clip that fails. */
  poster: string;
  enabled: boolean;
  fit?: CSSProperties['objectFit'];
  /** From the moment at which it begins to load. */
  startDelayMs?: number;
}

/** A clip over its still picture. */
export function VideoClip({ clip, poster, enabled, fit = 'contain', startDelayMs = 0 }: Props) {
  const { id, playback } = clip;
  const video = useRef<HTMLVideoElement>(null);
  const [isPlaying, setPlaying] = useState(false);
  // A change of playback gives the video a new key and so a new node, which is why the effect has
  // to run again for it.
  useEffect(() => {
    const node = video.current;
    if (!enabled || !node) return;
    const stop = playClip(node, overlayBaseUrl() + clipMediaPath(id), startDelayMs, setPlaying);
    return () => {
      stop();
      // Ending a clip from outside reports nothing, so the flag is reset here.
      setPlaying(false);
    };
  }, [id, playback, enabled, startDelayMs]);

  const shows = enabled && isPlaying;
  const place: CSSProperties = {
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    objectFit: fit,
  };
  // Both layers stay mounted and merely swap visibility. 'inherit' instead of 'visible' keeps them
  // hidden inside a hidden parent.
  const seen = (isSeen: boolean): CSSProperties => ({ ...place, visibility: isSeen ? 'inherit' : 'hidden' });
  return (
    <div style={{ position: 'absolute', inset: 0, overflow: 'hidden', borderRadius: 'inherit' }}>
      <img src={poster} alt="" draggable={false} style={seen(!shows)} />
      {enabled && (
        <video
          key={`${id} ${playback}`}
          ref={video}
          muted
          playsInline
          loop={playback === 'loop'}
          preload="metadata"
          aria-hidden
          style={seen(shows)}
        />
      )}
    </div>
  );
}

/** Plays the clip once it has proved to be one that may play. Returns what ends it and frees its decoder. */
export function playClip(
  video: HTMLVideoElement,
  src: string,
  startDelayMs: number,
  onShown: (shown: boolean) => void,
): () => void {
  const startedAt = performance.now();
  // Aborting removes all listeners at once, and the aborted signal also marks the clip as ended.
  const listening = new AbortController();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let stalled: ReturnType<typeof setTimeout> | undefined;
  let frame: number | undefined;

  function after(ms: number, run: () => void) {
    const timer = setTimeout(run, ms);
    timers.add(timer);
    return timer;
  }
  function end() {
    if (listening.signal.aborted) return;
    // Comes first, so that events set off by the unloading below reach no listener.
    listening.abort();
    for (const timer of timers) clearTimeout(timer);
    if (frame !== undefined) video.cancelVideoFrameCallback(frame);
    video.pause();
    video.removeAttribute('src');
    video.load();
  }
  function fail() {
    if (listening.signal.aborted) return;
    end();
    onShown(false);
  }
  async function play() {
    on('stalled', waitForMore);
    on('suspend', waitForMore);
    on('playing', () => {
      clearTimeout(stalled);
      stalled = undefined;
    });
    // A frame callback tells that a picture is really there; without it the start of playback has
    // to do.
    const tellsFrames = 'requestVideoFrameCallback' in video;
    if (tellsFrames) frame = video.requestVideoFrameCallback(() => onShown(true));
    try {
      await video.play();
      if (!tellsFrames && !listening.signal.aborted) onShown(true);
    } catch {
      // Ending the clip can also make a pending play() reject; fail then returns at once because
      // the signal is aborted.
      fail();
    }
  }
  function waitForMore() {
    // One timer at a time, however many events arrive. 'playing' clears it, and when it runs out,
    // a clip with enough data or one at its end is left alone.
    stalled ??= after(PATIENCE_MS, () => {
      stalled = undefined;
      if (video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA && !video.ended) fail();
    });
  }
  const on = (event: keyof HTMLMediaElementEventMap, hear: () => void) =>
    video.addEventListener(event, hear, { signal: listening.signal });

  on('loadedmetadata', () => {
    if (!isPlayable(video)) return fail();
    // The time spent on loading counts towards the delay: with 800 ms and metadata after 300 ms,
    // 500 ms remain; after 1000 ms the clip plays at once.
    const wait = Math.min(startDelayMs, MOST_DELAY_MS) - (performance.now() - startedAt);
    if (wait > 0) after(wait, () => void play());
    else void play();
  });
  // Checks the real position as well, whatever duration the file has stated.
  on('timeupdate', () => {
    if (video.currentTime * 1000 > clipLimits.durationMs + SLACK_MS) fail();
  });
  on('error', fail);
  after(PATIENCE_MS, () => {
    if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) fail();
  });
  // The source is set after the listeners, so that none of its events is missed.
  video.src = src;
  video.load();
  return end;
}

export function isPlayable({
  duration,
  videoWidth: width,
  videoHeight: height,
}: Pick<HTMLVideoElement, 'duration' | 'videoWidth' | 'videoHeight'>): boolean {
  const { durationMs, width: mostWidth, height: mostHeight } = clipLimits;
  // NaN and Infinity fail both comparisons of time.
  const isInTime = duration > 0 && duration * 1000 <= durationMs + SLACK_MS;
  return isInTime && width > 0 && height > 0 && width <= mostWidth && height <= mostHeight;
}
