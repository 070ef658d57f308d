import type { LiveCustomData } from '#common/document/data/types.ts';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';

const topics = [
  'session',
  'liveData',
  'standings',
  'director',
  'championship',
  'results',
  'history',
  'positionHistory',
  'calculatedData',
] as const satisfies readonly Topic[];

export type LiveState = Partial<Pick<TopicPayloads, (typeof topics)[number] | 'showcaller'>> & {
  customData: LiveCustomData;
};

/** Everything that the race tells at this moment, as pages read it; null before the first telemetry. */
export function collectLiveState(customData: LiveCustomData, model: RaceModel): LiveState | null {
  if (!model.latestState()) return null;
  // What has no reader now wasn't published of late.
  const payloadOf = (topic: Topic) =>
    model.lastPayload(topic) ?? model.snapshot(topic, { unicast: true }).payload;
  const showcaller = model.lastPayload('showcaller');
  return {
    customData,
    ...Object.fromEntries(topics.map((topic) => [topic, payloadOf(topic)])),
    ...(showcaller && { showcaller }),
  };
}
