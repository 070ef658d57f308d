import { use, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { onDemoDataChange, withDemoFallback } from '../../../core/live/demoSwitch.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { LiveDataPausedContext } from '../../../core/live/LiveDataPausedContext.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import {
  DerivedValuesContext,
  FollowTargetContext,
  PlaceChangesContext,
  RowCarContext,
  RowItemContext,
  RowNumberContext,
  TriggerStateContext,
} from '../contexts.ts';

/**
 * What `read` makes of the topics, the row and the triggers that the element stands under. It renders again only when
 * that changes; without topics it takes no notice of anything.
 */
export function useLiveValue<V>(
  topics: readonly Topic[],
  read: (context: BindingContext) => V,
  equal: (a: V, b: V) => boolean = Object.is,
): V {
  const source = useSource(topics);
  const last = useRef<{ context: BindingContext; read: typeof read; value: V }>(undefined);

  function snapshot(): V {
    const context = source.context();
    const before = last.current;
    if (before?.context === context && before.read === read) return before.value;
    let value = read(context);
    if (before && equal(before.value, value)) value = before.value;
    last.current = { context, read, value };
    return value;
  }
  return useSyncExternalStore(source.subscribe, snapshot);
}

interface Source {
  subscribe(onChange: () => void): () => void;
  /** The same object until something in it has changed. */
  context(): BindingContext;
}

const still: Source = { subscribe: () => () => {}, context: () => nothing };
const nothing: BindingContext = {};

function useSource(topics: readonly Topic[]): Source {
  const key = topics.join();
  // Read with `use`: an element without live values isn't drawn again when its row changes.
  const around = key === '' ? null : surroundings();
  return useMemo(
    () => (around ? liveSource(key.split(',') as Topic[], around) : still),
    [key, ...(around ? Object.values(around) : nowhere)],
  );
}

function surroundings() {
  return {
    override: use(LiveDataOverrideContext),
    paused: use(LiveDataPausedContext),
    row: use(RowItemContext),
    rowCar: use(RowCarContext),
    listRow: use(RowNumberContext),
    derived: use(DerivedValuesContext),
    triggers: use(TriggerStateContext),
    followCarNumber: use(FollowTargetContext),
    placeChanges: use(PlaceChangesContext),
  };
}

const nowhere: readonly null[] = Array(9).fill(null);

function liveSource(topics: readonly Topic[], around: ReturnType<typeof surroundings>): Source {
  const { override, paused, placeChanges, followCarNumber, ...row } = around;
  const client = override ? null : getOverlayHubClient();
  let inputs: readonly unknown[] = [];
  let context = nothing;

  function read(): BindingContext {
    const payloads = topics.map((topic) =>
      withDemoFallback(topic, client ? client.lastPayload(topic) : (override?.[topic] ?? null)),
    );
    const next = [...payloads, placeChanges?.get()];
    if (context !== nothing && next.every((input, at) => input === inputs[at])) return context;
    inputs = next;
    context = {
      ...row,
      ...Object.fromEntries(topics.map((topic, at) => [topic, payloads[at]])),
      placeChanges: placeChanges?.get() ?? null,
      ...(followCarNumber !== undefined && { followCarNumber }),
    };
    return context;
  }

  if (paused) {
    const kept = read();
    return { ...still, context: () => kept };
  }
  return {
    context: read,
    subscribe(onChange) {
      const leave = [
        onDemoDataChange(onChange),
        ...topics.map((topic) => client?.on(topic, onChange)),
        placeChanges?.subscribe(onChange),
      ];
      return () => {
        for (const stop of leave) stop?.();
      };
    },
  };
}
