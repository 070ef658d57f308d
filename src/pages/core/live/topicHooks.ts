// How components read the live broadcast. They render again only when what they read has changed.
import { useContext, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { ThemeStateContext } from '../theme/ThemeStateContext.ts';
import { demoFill, onDemoDataChange, withDemoFallback } from './demoSwitch.ts';
import { LiveDataOverrideContext } from './LiveDataOverrideContext.ts';
import { LiveDataPausedContext } from './LiveDataPausedContext.ts';
import { getOverlayHubClient } from './pageClient.ts';
import { payloadInLook } from './payloadInLook.ts';

interface Source<V> {
  subscribe: (onChange: () => void) => () => void;
  read: () => V | null;
}

/** The selected part of the topic's payload; undefined while there is none, and when not enabled. */
export function useTopic<T extends Topic, V>(
  topic: T,
  select: (payload: TopicPayloads[T]) => V,
  equal: (a: V, b: V) => boolean = Object.is,
  enabled = true,
): V | undefined {
  const source = useTopicSource(topic, enabled);
  const last = useRef<{ payload: TopicPayloads[T] | null; select: unknown; value: V | undefined }>(undefined);

  function read(): V | undefined {
    const payload = source.read();
    const before = last.current;
    if (before?.payload === payload && before.select === select) return before.value;
    let value = payload ? select(payload) : undefined;
    if (before?.value !== undefined && value !== undefined && equal(before.value, value))
      value = before.value;
    last.current = { payload, select, value };
    return value;
  }
  return useSyncExternalStore(source.subscribe, read);
}

/** Whether the service has told of the topic yet. What it tells first isn't news. */
export function useTopicKnown(topic: Topic): boolean {
  return useTopic(topic, always) ?? false;
}

const always = () => true;

/** Whether the flag is that of a race. The first one isn't news. */
export function useFlagKnown(): boolean {
  return useTopic('liveData', ({ flag, cars }) => flag !== 'none' || cars.length > 0) ?? false;
}

/** The topic's whole payload, which changes with almost every frame: `useTopic` is for those who need a part. */
export function useTopicPayload<T extends Topic>(topic: T): TopicPayloads[T] | null {
  const { subscribe, read } = useTopicSource(topic);
  return useSyncExternalStore(subscribe, read);
}

/** Session clock of the topic's last frame, seconds. */
export function useSessionTime(topic: Topic = 'director'): number | null {
  const paused = useContext(LiveDataPausedContext);
  const { subscribe, read } = useMemo(() => {
    const client = getOverlayHubClient();
    const live: Source<number> = {
      subscribe: (onChange) => client.on(topic, onChange),
      read: () => client.lastEnvelope(topic)?.sessionTime ?? null,
    };
    return paused ? still(live.read()) : live;
  }, [topic, paused]);
  return useSyncExternalStore(subscribe, read);
}

const FRESH_CHECK_MS = 500;

/** Whether the session clock has moved within the last `windowMs`: false in a pause, and when the simulator is gone. */
export function useTopicFresh(topic: Topic, windowMs = 2500): boolean {
  const [fresh, setFresh] = useState(false);
  useEffect(() => {
    let sessionTime: number | undefined;
    let movedAt = Number.NEGATIVE_INFINITY;
    const leave = getOverlayHubClient().on(topic, (_, envelope) => {
      if (envelope.sessionTime === sessionTime) return;
      sessionTime = envelope.sessionTime;
      movedAt = performance.now();
    });
    const check = setInterval(() => setFresh(performance.now() - movedAt < windowMs), FRESH_CHECK_MS);
    return () => {
      clearInterval(check);
      leave();
    };
  }, [topic, windowMs]);
  return fresh;
}

/** For code outside of components; doesn't subscribe. */
export function lastTopicPayload<T extends Topic>(topic: T): TopicPayloads[T] | null {
  return getOverlayHubClient().lastPayload(topic);
}

/** Where this part of the page reads the topic: live, from samples, or from the moment at which it was paused. */
function useTopicSource<T extends Topic>(topic: T, enabled = true): Source<TopicPayloads[T]> {
  const override = useContext(LiveDataOverrideContext);
  const paused = useContext(LiveDataPausedContext);
  const look = useContext(ThemeStateContext);
  const demo = useSyncExternalStore(onDemoDataChange, demoFill);
  // Demo data changes what is read.
  return useMemo(() => {
    if (!enabled) return still<TopicPayloads[T]>(null);
    const shown = (payload: TopicPayloads[T] | null) =>
      look ? payloadInLook(topic, payload, look) : payload;
    if (override) return still(shown(override[topic] ?? withDemoFallback(topic, null)));
    const client = getOverlayHubClient();
    const read = () => shown(withDemoFallback(topic, client.lastPayload(topic)));
    return paused ? still(read()) : { subscribe: (onChange) => client.on(topic, onChange), read };
  }, [topic, enabled, override, paused, look, demo]);
}

function still<V>(value: V | null): Source<V> {
  return { subscribe: () => () => {}, read: () => value };
}
