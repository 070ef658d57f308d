// The operator state that every page sees, and the road from a change to the pages.
import type { Topic } from '#common/domain/live/payloads.ts';
import { listeners } from '#common/lib/listeners.ts';
import { defaultHubMeta, type HubMeta } from '../../race/hubMeta.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { FanOut } from '../ws/fanOut.ts';

export interface HubState {
  readonly meta: HubMeta;
  /** Replaces these fields. Pages see them when a topic's timer comes round, or after `republish`. */
  set(fields: Partial<HubMeta>): void;
  /** Hears every change. */
  onChange(listener: (meta: HubMeta) => void): () => void;
  /** Sends the session to its readers at once. */
  republish(): void;
  /** Both: what the operator does shows at once. */
  publish(fields: Partial<HubMeta>): void;
}

export function createHubState(
  initial: Partial<HubMeta> | undefined,
  publisher: RaceModel,
  fanOut: FanOut,
  hasReaders: (topic: Topic) => boolean,
): HubState {
  let meta: HubMeta = { ...defaultHubMeta, ...initial };
  publisher.setMeta(meta);
  const changes = listeners<HubMeta>();

  function set(fields: Partial<HubMeta>) {
    meta = { ...meta, ...fields };
    publisher.setMeta(meta);
    changes.emit(meta);
  }
  function republish() {
    if (hasReaders('session')) fanOut.broadcast('session', publisher.snapshot('session'));
  }
  return {
    get meta() {
      return meta;
    },
    set,
    onChange: changes.subscribe,
    republish,
    publish(fields) {
      set(fields);
      republish();
    },
  };
}
