import { useMemo, useState } from 'react';
import { isTopic, type Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { useLiveValue } from './useLiveValue.ts';

/**
 * All that bindings are resolved against. The component renders again only when a part of the payloads has changed that
 * it has read. Where one value is needed, `useLiveValue` renders less often.
 */
export function usePayloads(topics: readonly Topic[]): BindingContext {
  const [recorder] = useState(createRecorder);
  const context = useLiveValue(topics, asItIs, recorder.isUnchanged);
  return useMemo(() => recorder.record(context), [recorder, context]);
}

type Payload = Readonly<Record<string, unknown>>;

const asItIs = (context: BindingContext) => context;

function createRecorder() {
  /** By topic, the members that were read; null: which ones there are. */
  const reads = new Map<string, Set<string | null>>();
  let latest: BindingContext;

  function recorded(topic: Topic, payload: object): object {
    const members = reads.get(topic) ?? new Set();
    reads.set(topic, members);
    // What is read for the first time now isn't older than the rest of the page.
    const now = () => latest[topic as keyof BindingContext] ?? payload;
    return new Proxy(payload, {
      get(_, member) {
        if (typeof member === 'string') members.add(member);
        return Reflect.get(now() as object, member);
      },
      has(_, member) {
        if (typeof member === 'string') members.add(member);
        return Reflect.has(now() as object, member);
      },
      ownKeys(target) {
        members.add(null);
        return Reflect.ownKeys(target);
      },
    });
  }

  return {
    record(context: BindingContext): BindingContext {
      latest = context;
      const members = Object.entries(context).map(([name, value]) => [
        name,
        isTopic(name) && value ? recorded(name, value) : value,
      ]);
      return Object.fromEntries(members);
    },
    /** Payloads keep their unchanged parts as the same objects. */
    isUnchanged(before: BindingContext, next: BindingContext): boolean {
      latest = next;
      return (Object.keys(next) as (keyof BindingContext)[]).every((name) => {
        if (before[name] === next[name]) return true;
        const old = before[name] as Payload | null;
        const now = next[name] as Payload | null;
        const members = reads.get(name);
        if (!old || !now || !members) return false;
        return [...members].every((member) =>
          member === null ? hasSameMembers(old, now) : old[member] === now[member],
        );
      });
    },
  };
}

function hasSameMembers(a: Payload, b: Payload): boolean {
  const names = Object.keys(a);
  return names.length === Object.keys(b).length && names.every((name) => Object.hasOwn(b, name));
}
