// The race as all samples and readouts of the editors see it: the same one, at most four times a second, however fast it
// runs. Where there is no race, an invented one stands in.
import { useContext, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import { previewFallback, topicHasData } from '../../core/live/demoData.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';

/** `resolveDataPoint` takes it as its context. */
export type LiveSnapshot = Partial<TopicPayloads>;

/**
 * `isPlain`: as long as there is a race, nothing is made up beside it. Else what the race doesn't tell, such as a
 * championship, is filled with samples, so that every graphic has something to show.
 */
export function useLiveSnapshot(
  topics: readonly Topic[],
  { isPlain = false }: { readonly isPlain?: boolean } = {},
): LiveSnapshot {
  const override = useContext(LiveDataOverrideContext);
  const key = [...new Set(topics)].sort().join('|');
  const last = useRef<LiveSnapshot>({});
  const source = useMemo(() => {
    const wanted = (key ? key.split('|') : []) as Topic[];
    const read = (live: (topic: Topic) => TopicPayloads[Topic] | null) => {
      const isWhole = isPlain && topicHasData('standings', live('standings') as TopicPayloads['standings']);
      const payloads = wanted.map((topic) => [
        topic,
        isWhole ? live(topic) : previewFallback(topic, live(topic)),
      ]);
      last.current = keepSame(last.current, Object.fromEntries(payloads.filter(([, payload]) => payload)));
      return last.current;
    };
    if (override) return { subscribe: () => () => {}, read: () => read((topic) => override[topic] ?? null) };
    return {
      subscribe: (onChange: () => void) => followRace(wanted, onChange),
      read: () => read(latest),
    };
  }, [key, override, isPlain]);
  return useSyncExternalStore(source.subscribe, source.read);
}

/** Where samples come from: a race that runs, one of the mock, or none. A preview doesn't change that. */
export function useRaceSource(): 'live' | 'mock' | 'sample' {
  return useSyncExternalStore(followSource, () => {
    if (!topicHasData('standings', latest('standings'))) return 'sample';
    return latest('session')?.source === 'mock' ? 'mock' : 'live';
  });
}

/** The car that viewers have in the picture, whatever a preview shows; null for none, and while there is no race. */
export function useCarOnAir(): number | null {
  return useSyncExternalStore(followCar, () => latest('director')?.focusedCarIdx ?? null);
}

const followCar = (onChange: () => void) => followRace(['director'], onChange);
const followSource = (onChange: () => void) => followRace(['standings', 'session'], onChange);

const PERIOD_MS = 250;

/** What all readers see until the next tick. */
const shown = new Map<Topic, TopicPayloads[Topic]>();
const news = new Set<Topic>();
const ticks = listeners<ReadonlySet<Topic>>();
const followed = new Map<Topic, { readers: number; leave: () => void }>();
let timer: ReturnType<typeof setInterval> | undefined;

function latest<T extends Topic>(topic: T): TopicPayloads[T] | null {
  return (shown.get(topic) as TopicPayloads[T] | undefined) ?? getOverlayHubClient().lastPayload(topic);
}

function followRace(topics: readonly Topic[], onChange: () => void): () => void {
  for (const topic of topics) follow(topic);
  timer ??= setInterval(tick, PERIOD_MS);
  const stop = ticks.subscribe((changed) => {
    if (topics.some((topic) => changed.has(topic))) onChange();
  });
  return () => {
    stop();
    for (const topic of topics) unfollow(topic);
    if (followed.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}

function follow(topic: Topic): void {
  const known = followed.get(topic);
  if (known) {
    known.readers += 1;
    return;
  }
  const client = getOverlayHubClient();
  const leave = client.on(topic, () => void news.add(topic));
  followed.set(topic, { readers: 1, leave });
  const last = client.lastPayload(topic);
  if (last) shown.set(topic, last);
  news.delete(topic);
}

function unfollow(topic: Topic): void {
  const known = followed.get(topic);
  if (!known || --known.readers > 0) return;
  known.leave();
  followed.delete(topic);
  shown.delete(topic);
  news.delete(topic);
}

function tick(): void {
  if (news.size === 0) return;
  const changed = new Set(news);
  news.clear();
  for (const topic of changed) {
    const payload = getOverlayHubClient().lastPayload(topic);
    if (payload) shown.set(topic, payload);
  }
  ticks.emit(changed);
}
