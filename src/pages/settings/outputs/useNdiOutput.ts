/*
 * Loads the stored NDI settings over the bridge, saves changes to them and follows the sending
 * status. A change shows at once; afterwards the stored answer takes its place, or the earlier
 * values return if storing fails. The status comes from one first request and from a subscription,
 * and a timer renders again so that a source nobody receives is noticed without any new status.
 */
import { useEffect, useReducer, useRef, useState } from 'react';
import type { NdiStatus, VideoBridge } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { isSendingNdi } from './ndiPerformance.ts';

type NdiOutput = Awaited<ReturnType<VideoBridge['getNdiOutput']>>;

/** So long a receiver takes to find a new source; after it something may block the way. */
const FIREWALL_MS = 30_000;
/**
 * Passing time alone renders nothing. With this interval the hint comes at most about 10 s after
 * the 30 s are over.
 */
const LOOK_AGAIN_MS = 10_000;

export interface NdiOutputControl {
  /** Null until they are known. */
  readonly output: NdiOutput | null;
  readonly status: NdiStatus | null;
  /** It has been sending for a while, and nobody ever received it. */
  readonly isUnheard: boolean;
  /** Answers what was stored; null when it wasn't. */
  readonly save: (change: Partial<NdiSettings>) => Promise<NdiOutput | null>;
  readonly hasFailed: boolean;
}

export function useNdiOutput(): NdiOutputControl {
  const { getNdiOutput, setNdiOutput } = getBridge();
  const [output, setOutput] = useState<NdiOutput | null>(null);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    // An answer that arrives after the cleanup is ignored.
    let isHere = true;
    getNdiOutput?.().then(
      (stored) => isHere && setOutput(stored),
      () => {},
    );
    return () => {
      isHere = false;
    };
  }, [getNdiOutput]);
  return {
    output,
    ...useNdiStatus(),
    hasFailed,
    async save(change) {
      if (!output || !setNdiOutput) return null;
      // The default name isn't among the settings that are sent, but the shown output needs it, so
      // it is split off and put back.
      const { defaultSourceName, ...settings } = { ...output, ...change };
      setOutput({ ...settings, defaultSourceName });
      try {
        const stored = await setNdiOutput(settings);
        setOutput(stored);
        setFailed(false);
        return stored;
      } catch {
        // Goes back to the output from before the change.
        setOutput(output);
        setFailed(true);
        return null;
      }
    },
  };
}

function useNdiStatus(): Pick<NdiOutputControl, 'status' | 'isUnheard'> {
  const { getNdiStatus, onNdiStatus } = getBridge();
  const [status, setStatus] = useState<NdiStatus | null>(null);
  const [, look] = useReducer((times: number) => times + 1, 0);
  /** Of the sending that goes on; null while there is none. */
  const run = useRef<{ readonly since: number; wasHeard: boolean } | null>(null);
  useEffect(() => {
    const hear = (next: NdiStatus) => {
      if (isSendingNdi(next)) {
        // Keeps the start of a run that is already going; otherwise each status would set the
        // clock back to zero.
        run.current ??= { since: Date.now(), wasHeard: false };
        if (next.receivers > 0) run.current.wasHeard = true;
      } else run.current = null;
      setStatus(next);
    };
    // A pushed status is newer than the answer to the first request, so once one has come that
    // answer is dropped.
    let isWaiting = true;
    const leave = onNdiStatus?.((next) => {
      isWaiting = false;
      hear(next);
    });
    getNdiStatus?.().then(
      (first) => isWaiting && first && hear(first),
      () => {},
    );
    const timer = setInterval(look, LOOK_AGAIN_MS);
    return () => {
      isWaiting = false;
      leave?.();
      clearInterval(timer);
    };
  }, [getNdiStatus, onNdiStatus]);
  const { current } = run;
  // One receiver at any time in the run is enough to rule this out until sending stops and starts
  // again. At exactly 30,000 ms it is still false.
  const isUnheard =
    status?.receivers === 0 &&
    current !== null &&
    !current.wasHeard &&
    Date.now() - current.since > FIREWALL_MS;
  return { status, isUnheard };
}
