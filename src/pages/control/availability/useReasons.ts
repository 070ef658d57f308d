// Why overlays don't show, for components. A reason that comes and goes with the race must not flicker on the desk.
import { useCallback, useEffect, useMemo, useRef } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useSettled } from '../../core/timers/useSettled.ts';
import { type AvailabilityContext, useAvailabilityContext } from './availabilityContext.ts';
import {
  clearWaitingMark,
  recallReason,
  setWaitingMark,
  useDismissedReasons,
  useWaitingMarks,
} from './availabilityMarks.ts';
import { notAvailableReason } from './blockReasons.ts';
import { heldCueReason } from './heldReasons.ts';
import type { BlockReason, HeldReason } from './reasons.ts';

const SETTLE_MS = 600;

type Reasons<R> = Readonly<Record<string, R | undefined>>;
type FindReason<R> = (key: string, context: AvailabilityContext | null, config: SceneConfig) => R | null;

/** Tells for each of these overlays why it can't show; null when it can, or when the operator has dismissed the reason. */
export function useNotAvailableReasons(keys: readonly string[]): (key: string) => BlockReason | null {
  const { now, settled, isKnown } = useReasons(keys, notAvailableReason);
  const dismissed = useDismissedReasons();
  useWaitingMarkUpkeep(keys, now, isKnown);
  useEffect(() => {
    // Under the next caution the same reason is news again.
    const isOver = (key: string) => [now, settled].every((r) => r[key]?.reason !== dismissed.get(key));
    if (isKnown) for (const key of keys) if (dismissed.has(key) && isOver(key)) recallReason(key);
  }, [keys, now, settled, isKnown, dismissed]);
  return useCallback(
    (key) => {
      const block = now[key];
      return block && settled[key] && dismissed.get(key) !== block.reason ? block : null;
    },
    [now, settled, dismissed],
  );
}

/** Tells for each of these overlays what it waits for. */
export function useHeldReasons(keys: readonly string[]): (key: string) => HeldReason | null {
  const { now, settled } = useReasons(keys, heldCueReason);
  return useCallback(
    (key) => {
      const held = now[key];
      return held && held.reason === settled[key]?.reason ? held : null;
    },
    [now, settled],
  );
}

/** Compared as texts: the lookups of a board of seventy cells change only with a reason. */
function useReasons<R extends object>(keys: readonly string[], find: FindReason<R>) {
  const context = useAvailabilityContext();
  const { config } = useSceneConfig();
  const joined = keys.join('|');
  const text = useMemo(() => {
    const found = joined.split('|').flatMap((key) => {
      const reason = find(key, context, config);
      return reason ? [[key, reason]] : [];
    });
    return JSON.stringify(Object.fromEntries(found));
  }, [joined, context, config, find]);
  const settledText = useSettled(text, SETTLE_MS);
  const now = useMemo(() => JSON.parse(text) as Reasons<R>, [text]);
  const settled = useMemo(() => JSON.parse(settledText) as Reasons<R>, [settledText]);
  return { now, settled, isKnown: context !== null };
}

/** Marks what is switched on, wherever that happens, until it can show or is switched off. */
function useWaitingMarkUpkeep(keys: readonly string[], now: Reasons<BlockReason>, isKnown: boolean): void {
  const { config } = useSceneConfig();
  const waiting = useWaitingMarks();
  const { features } = config;
  // Until the service has told what is on, everything is off: that is no change.
  const before = useRef<typeof features>(undefined);
  useEffect(() => {
    if (!isKnown) return;
    const last = before.current;
    before.current = features;
    if (!last || last === features) return;
    for (const key of new Set([...Object.keys(last), ...Object.keys(features)])) {
      const isOn = features[key] === true;
      if (isOn === (last[key] === true)) continue;
      if (isOn) setWaitingMark(key);
      else clearWaitingMark(key);
    }
  }, [features, isKnown]);
  useEffect(() => {
    if (!isKnown) return;
    for (const key of keys) {
      if (waiting.has(key) && isOverlayOn({ features }, key) && !now[key]) clearWaitingMark(key);
    }
  }, [keys, now, isKnown, waiting, features]);
}
