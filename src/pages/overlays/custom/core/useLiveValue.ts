import { type ContextType, use, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { onDemoDataChange, withDemoFallback } from '../../../core/live/demoSwitch.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { LiveDataPausedContext } from '../../../core/live/LiveDataPausedContext.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { payloadInLanguage } from '../../../core/live/payloadInLanguage.ts';
import { payloadInLook } from '../../../core/live/payloadInLook.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import type { Language } from '../../../core/texts/translate.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import {
  DerivedValuesContext,
  FollowTargetContext,
  MixedFieldContext,
  PlaceChangesContext,
  RowCarContext,
  RowItemContext,
  RowNumberContext,
  TriggerStateContext,
} from '../contexts.ts';
import { withRaceCounted } from '../lists/championshipOverride.ts';
import { StandInContext } from '../StandInContext.ts';
import { lastTalker } from './lastTalker.ts';

/**
 * What `read` makes of the topics, the row and the triggers that the element stands under. It renders again only when
 * that changes; without topics it takes no notice of anything.
 */
export function useLiveValue<V>(
  topics: readonly Topic[],
  read: (context: BindingContext) => V,
  equal: (a: V, b: V) => boolean = Object.is,
): V {
  // Read with `use`: an element without live values isn't drawn again when its row changes.
  const around: Around = topics.length === 0 ? nothing : surroundings();
  // A row may give its car as a bare index. Looking that car up takes the standings, so they are
  // added even where the caller hasn't asked for them.
  const needsField = typeof around.rowCar === 'number' && !topics.includes('standings');
  // Joined to text because callers may pass a new array on each render; the same topics in the
  // same order then find the same feed.
  const feed = useFeed((needsField ? [...topics, 'standings'] : topics).join());
  const last = useRef<{ seen: Seen; read: typeof read; value: V }>(undefined);

  // React compares snapshots by identity and renders again when they differ. So this returns the
  // stored value while neither the `Seen` nor `read` is new, and otherwise keeps the old object if
  // `equal` accepts it. A `read` written inline is new on each render and is run again, but an
  // equal result still causes no further render.
  function snapshot(): V {
    const before = last.current;
    const seen = feed.see(around, before?.seen);
    if (before?.seen === seen && before.read === read) return before.value;
    let value = read(seen.context);
    if (before && equal(before.value, value)) value = before.value;
    last.current = { seen, read, value };
    return value;
  }
  return useSyncExternalStore(feed.subscribe, snapshot);
}

type Around = Omit<BindingContext, 'rowCar'> & { readonly rowCar?: ContextType<typeof RowCarContext> };

/** What comes from above the element instead of from the service. */
function surroundings(): Around {
  // Undefined means that nothing above sets a target, and both keys stay out. With a null target,
  // `followCarNumber` is there as null.
  const follow = use(FollowTargetContext);
  return {
    row: use(RowItemContext),
    rowCar: use(RowCarContext),
    listRow: use(RowNumberContext),
    inMixedField: use(MixedFieldContext),
    derived: use(DerivedValuesContext),
    triggers: use(TriggerStateContext),
    ...(follow !== undefined && {
      followCarNumber: follow ? follow.carNumber : null,
      followCarIdx: follow?.carIdx,
    }),
  };
}

/**
 * `surroundings` builds a new object on each render, so its fields are compared one by one. A
 * field that is added there has to be added here too, or a change in it goes unnoticed.
 */
function isSame(a: Around, b: Around): boolean {
  return (
    a.rowCar === b.rowCar &&
    a.row === b.row &&
    a.listRow === b.listRow &&
    a.inMixedField === b.inMixedField &&
    a.derived === b.derived &&
    a.triggers === b.triggers &&
    a.followCarNumber === b.followCarNumber &&
    a.followCarIdx === b.followCarIdx
  );
}

interface Seen {
  readonly payloads: BindingContext;
  readonly around: Around;
  /** Both together. */
  readonly context: BindingContext;
}

interface Feed {
  subscribe(onChange: () => void): () => void;
  /** What an element sees now; `before` itself for as long as nothing in it has changed. */
  see(around: Around, before: Seen | undefined): Seen;
}

const nothing = {};
const unchanging: Seen = { payloads: nothing, around: nothing, context: nothing };
/**
 * For elements without topics: it never notifies and hands out the same `Seen` each time, so their
 * value changes only with `read`.
 */
const still: Feed = { subscribe: () => () => {}, see: () => unchanging };
/** All elements that read the same topics live share one feed. */
const live = new Map<string, Feed>();

function useFeed(topics: string): Feed {
  const isLive = topics !== '';
  // `use` may stand in a condition, unlike other hooks. Without topics no context is read, and so
  // none of them makes the element render again.
  const override = isLive ? use(LiveDataOverrideContext) : null;
  const paused = isLive && use(LiveDataPausedContext);
  const placeChanges = isLive ? use(PlaceChangesContext) : null;
  const look = isLive ? use(ThemeStateContext) : null;
  const scene = isLive ? use(SceneConfigOverrideContext) : null;
  const language = scene ? (scene.language ?? 'en') : null;
  const { localYellowsOff = false, countsRace = false } = (isLive && use(StandInContext)) || {};
  return useMemo(() => {
    if (!isLive) return still;
    // Whatever alters the payloads gets a feed of its own, which lives as long as these inputs
    // stay the same. Only plain feeds go into the shared map, where one with altered payloads
    // would reach elements that stand elsewhere.
    if (override || paused || placeChanges || look || language || localYellowsOff || countsRace)
      return createFeed(topics, {
        override,
        paused,
        placeChanges,
        look,
        language,
        localYellowsOff,
        countsRace,
      });
    const known = live.get(topics) ?? createFeed(topics);
    live.set(topics, known);
    return known;
  }, [topics, isLive, override, paused, placeChanges, look, language, localYellowsOff, countsRace]);
}

interface FeedOptions {
  override?: Partial<TopicPayloads> | null;
  paused?: boolean;
  placeChanges?: ContextType<typeof PlaceChangesContext>;
  look?: ThemeState | null;
  language?: Language | null;
  localYellowsOff?: boolean;
  countsRace?: boolean;
}

function createFeed(
  topicNames: string,
  { override, paused, placeChanges, look, language, localYellowsOff, countsRace }: FeedOptions = {},
): Feed {
  const topics = topicNames.split(',') as Topic[];
  // With an override nothing is taken from the hub: a topic that the override lacks counts as
  // null, and no last talker is followed.
  const client = override ? null : getOverlayHubClient();
  const talker = client && topics.includes('liveData') ? lastTalker : null;
  const readers = new Set<() => void>();
  let leave: readonly ((() => void) | undefined)[] = [];
  let inputs: readonly unknown[] = [];
  let payloads: BindingContext = nothing;

  function refresh(): BindingContext {
    const next = topics.map((topic): unknown => {
      const payload = withDemoFallback(
        topic,
        client ? client.lastPayload(topic) : (override?.[topic] ?? null),
      );
      const spoken = language ? payloadInLanguage(topic, payload, language) : payload;
      return look ? payloadInLook(topic, spoken, look) : spoken;
    });
    const changes = placeChanges?.get() ?? null;
    const talkerIdx = talker?.get() ?? null;
    // Appended behind the topics, so that `next[at]` still belongs to `topics[at]` below.
    next.push(changes, talkerIdx);
    // Compares the inputs, not the finished payloads, since the steps below make new objects. If
    // nothing differs, the earlier object goes back and `publish` stays quiet. The first pass
    // always builds.
    if (payloads !== nothing && next.every((input, at) => input === inputs[at])) return payloads;
    inputs = next;
    payloads = {
      ...Object.fromEntries(topics.map((topic, at) => [topic, next[at]])),
      placeChanges: changes,
      talkerIdx,
    };
    // The flag is replaced in a copy; the payload itself may be in use by other feeds.
    if (localYellowsOff && payloads.liveData?.flag === 'yellow') {
      payloads = { ...payloads, liveData: { ...payloads.liveData, flag: 'none' } };
    }
    const { championship } = payloads;
    if (countsRace && championship?.standings) {
      const standings = withRaceCounted(championship.standings);
      payloads = { ...payloads, championship: { ...championship, standings } };
    }
    return payloads;
  }

  /** Once for all readers, who may be hundreds. */
  function publish() {
    const before = payloads;
    // Copied first, because a reader that is called may add or remove readers.
    if (refresh() !== before) for (const reader of [...readers]) reader();
  }

  /** Elements outside of lists have the same around them, and so see the same. */
  let shared: Seen | undefined;
  // Tries the caller's own `Seen` first, then the shared one, and only then builds a new one. Rows
  // with different surroundings take turns in the single shared place, yet each keeps its own
  // through `before`.
  function see(around: Around, before: Seen | undefined): Seen {
    // Without readers no change is reported here, so the payloads are brought up to date on
    // reading. Once somebody subscribes, `publish` does that. A paused feed stays at what it read
    // when it was created.
    if (readers.size === 0 && !paused) refresh();
    const isCurrent = (seen: Seen | undefined) => seen?.payloads === payloads && isSame(seen.around, around);
    if (before && isCurrent(before)) return before;
    if (!shared || !isCurrent(shared)) {
      const { rowCar } = around;
      // An index such as 7 becomes the car with that index in the payloads; a car object, null or
      // undefined passes through as it is.
      const car = typeof rowCar === 'number' ? carByIdx(carsOf(payloads), rowCar) : rowCar;
      shared = { payloads, around, context: { ...payloads, ...around, rowCar: car } };
    }
    return shared;
  }

  if (paused) {
    refresh();
    return { ...still, see };
  }
  return {
    see,
    subscribe(onChange) {
      readers.add(onChange);
      // The first reader connects the feed to its sources and the last one to leave disconnects
      // it, however many come and go in between.
      if (readers.size === 1) {
        leave = [
          onDemoDataChange(publish),
          ...topics.map((topic) => client?.on(topic, publish)),
          placeChanges?.subscribe(publish),
          talker?.subscribe(publish),
        ];
        // Something may have arrived between rendering and subscribing. React takes a snapshot
        // again after subscribing and finds it then.
        refresh();
      }
      return () => {
        readers.delete(onChange);
        if (readers.size > 0) return;
        for (const stop of leave) stop?.();
        leave = [];
      };
    },
  };
}
