// What graphics draw from while there is no live data, or too little.
import type {
  ChampionshipPayload,
  SessionPayload,
  Topic,
  TopicPayloads,
} from '#common/domain/live/payloads.ts';
import { demoShowcaller, demoTopicPayload } from './demoPayloads.ts';

/** Whether the live payload is enough to draw from. */
export function topicHasData<T extends Topic>(topic: T, payload: TopicPayloads[T] | null): boolean {
  if (!payload) return false;
  const live: Partial<TopicPayloads> = { [topic]: payload };
  if (live.standings) return live.standings.cars.length > 0;
  if (live.liveData) return live.liveData.cars.length > 0;
  if (live.director) return live.director.focusedCarIdx !== null;
  if (live.session) return live.session.trackName !== '';
  if (live.championship) return live.championship.standings !== null;
  if (live.leagueHistory) return live.leagueHistory.races.length > 0;
  return true;
}

/** For previews that always show something, whether demo data is on or not. */
export function previewFallback<T extends Topic>(
  topic: T,
  payload: TopicPayloads[T] | null,
): TopicPayloads[T] | null {
  const live: Partial<TopicPayloads> = payload ? { [topic]: payload } : {};
  const { championship, showcaller } = live;
  if (championship?.standings && !championshipHasConfirmedPoints(championship)) {
    return copyOf(championship, demoWithChampionship) as TopicPayloads[T];
  }
  if (topic === 'showcaller' && !showcaller?.qualifying) return demoShowcaller as TopicPayloads[T];
  return liveOrDemo(topic, payload);
}

export function championshipHasConfirmedPoints({ standings }: ChampionshipPayload): boolean {
  return standings?.drivers.some(({ confirmedPoints }) => confirmedPoints > 0) ?? false;
}

/** The live payload, or the invented one where there is too little live data. */
export function liveOrDemo<T extends Topic>(
  topic: T,
  payload: TopicPayloads[T] | null,
): TopicPayloads[T] | null {
  if (topicHasData(topic, payload)) return payload;
  if (topic === 'session' && payload) {
    return copyOf(payload as SessionPayload, demoWithLook) as TopicPayloads[T];
  }
  const demo: Partial<TopicPayloads> = demoTopicPayload;
  return demo[topic] ?? payload;
}

/** The operator's look and choices hold for the invented race too. */
function demoWithLook({ theme, sceneConfig }: SessionPayload): SessionPayload {
  return { ...demoTopicPayload.session, ...(theme && { theme }), ...(sceneConfig && { sceneConfig }) };
}

function demoWithChampionship(live: ChampionshipPayload): ChampionshipPayload {
  return { ...live, ...demoTopicPayload.championship };
}

/** One copy for each live payload, so that readers see a change only when there is one. */
const copies = new WeakMap<object, unknown>();
function copyOf<T extends object>(live: T, make: (live: T) => T): T {
  const copy = (copies.get(live) as T | undefined) ?? make(live);
  copies.set(live, copy);
  return copy;
}
