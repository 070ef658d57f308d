// Keeps the values of all calculated fields up to date with the race and says when one has changed.
import type { SimState } from '../../domain/live/simState.ts';
import { keepSame } from '../../lib/keepSame.ts';
import { type CompiledCollections, compileCollections } from '../calc/compileCollections.ts';
import { fieldRefKey } from '../calc/fieldRefKey.ts';
import type { RaceSources } from '../data/calculationSources.ts';
import type { CalculatedSnapshot, LiveCustomData } from '../data/types.ts';
import {
  absentDrivers,
  computeCalculatedSnapshot,
  MAX_ABSENT_DRIVERS,
  newEvaluationMemory,
} from './computeCalculatedSnapshot.ts';
import { LapMemory } from './lapMemory.ts';
import { raceSourcesOf } from './raceSources.ts';
import type { EvaluationMemory } from './subjects.ts';

/** States come faster than anyone can read a changed number. */
const EVALUATE_MS = 200;

export interface CalculatedDataEngineOptions {
  /** Milliseconds of a clock that never jumps. */
  readonly now: () => number;
  readonly warn: (message: string, fields: Readonly<Record<string, unknown>>) => void;
}

/**
 * A state passes through update: the lap memory looks at it first, then the values are worked out
 * if enough time has gone by or the call is forced, and a changed snapshot is emitted.
 * setDefinitions swaps in the plan that update works with. While the plan has no calculated
 * fields, unforced updates return at once.
 */
export class CalculatedDataEngine {
  readonly lapMemory: LapMemory;
  readonly #emit: (snapshot: CalculatedSnapshot) => void;
  readonly #options: CalculatedDataEngineOptions;
  /** None when the tables don't compile. */
  #plan: CompiledCollections | null = null;
  #revision = 0;
  #championship: RaceSources['championship'] = null;
  #profiles: RaceSources['profiles'] = null;
  #memory: EvaluationMemory = newEvaluationMemory();
  /**
   * Lets the first update through the time check, since now minus this is Infinity.
   */
  #lastAt = Number.NEGATIVE_INFINITY;
  #result: CalculatedSnapshot = { definitionRevision: 0, values: {} };
  /**
   * The revision last warned about, so that setting the same one again doesn't repeat the message.
   */
  #unsupportedWarnedAt = -1;
  /** The tables whose cut was logged, of one revision. */
  #cutWarned = { revision: -1, tables: new Set<string>() };

  constructor(emit: (snapshot: CalculatedSnapshot) => void, options: CalculatedDataEngineOptions) {
    this.#emit = emit;
    this.#options = options;
    this.lapMemory = new LapMemory(options.now);
  }

  setDefinitions({ revision, collections }: LiveCustomData, state: SimState | null): void {
    const compiled = compileCollections(collections);
    this.#plan = compiled.ok ? compiled.plan : null;
    this.#revision = revision;
    // Remembered results and rows belong to the old plan, so they must go before the forced update
    // below evaluates the new one.
    this.#memory = newEvaluationMemory();
    this.lapMemory.setSources(this.#plan?.graph.memorySources ?? []);
    this.#warnOfUnsupported();
    this.update(state, true);
  }

  /** Wants every state; works the values out at most five times a second unless forced. */
  update(state: SimState | null, forced = false): void {
    // Most shows calculate nothing.
    if (!forced && !this.#plan?.graph.order.length) return;
    const extras = { championship: this.#championship, profiles: this.#profiles };
    // Must come before the time check: the memory notices a finished lap by comparing lap counts
    // between states, so it can't skip any. With states at 0, 100 and 200 ms it sees all three,
    // while values are worked out at 0 and 200.
    if (this.#plan) this.lapMemory.observe(state, extras);
    const now = this.#options.now();
    if (!forced && now - this.#lastAt < EVALUATE_MS) return;
    this.#lastAt = now;

    // Without a plan the values are empty under the current revision, so numbers of earlier tables
    // don't linger.
    const fresh = this.#plan
      ? computeCalculatedSnapshot(
          {
            plan: this.#plan,
            revision: this.#revision,
            cars: state?.cars ?? [],
            race: raceSourcesOf(state, extras),
            lapMemory: this.lapMemory,
            withSavedDrivers: true,
          },
          this.#memory,
        )
      : { definitionRevision: this.#revision, values: {} };
    if (fresh.truncated) this.#warnOfCut(state);
    // keepSame hands back the earlier object when the content is equal, so comparing identity is
    // enough to avoid emitting an unchanged snapshot.
    const next = keepSame(this.#result, fresh);
    if (next === this.#result) return;
    this.#result = next;
    this.#emit(next);
  }

  /** Counts from the next evaluation on. */
  setChampionship(standings: RaceSources['championship']): void {
    this.#championship = standings;
  }

  /** Counts from the next evaluation on. */
  setProfiles(profiles: RaceSources['profiles']): void {
    this.#profiles = profiles;
  }

  snapshot(): CalculatedSnapshot {
    return this.#result;
  }

  #warnOfUnsupported(): void {
    const unsupported = this.#plan?.graph.unsupported ?? [];
    if (unsupported.length === 0 || this.#unsupportedWarnedAt === this.#revision) return;
    this.#unsupportedWarnedAt = this.#revision;
    this.#options.warn('custom-data: calculated fields use a newer calculation function and show no value', {
      revision: this.#revision,
      fields: unsupported.map(({ field }) => fieldRefKey(field)),
    });
  }

  /**
   * The truncated mark can also come from too many cars in the session; if no driver table is over
   * its cap, nothing is logged.
   */
  #warnOfCut(state: SimState | null): void {
    const revision = this.#revision;
    if (this.#cutWarned.revision !== revision) this.#cutWarned = { revision, tables: new Set() };
    const warned = this.#cutWarned.tables;
    const calculated = new Set(this.#plan?.graph.order.map(({ collectionId }) => collectionId));
    // Counts the absent drivers again for each table not yet logged: 300 of them are reported as
    // 300 against the cap of 256, while exactly 256 are no cut.
    const tables = (this.#plan?.collections ?? [])
      .filter(({ id, scope }) => scope === 'driver' && calculated.has(id) && !warned.has(id))
      .map((collection) => ({
        collectionId: collection.id,
        drivers: absentDrivers(collection, state?.cars ?? []).length,
      }))
      .filter(({ drivers }) => drivers > MAX_ABSENT_DRIVERS);
    if (tables.length === 0) return;
    // Without this the same warning would come back with every evaluation, up to five times a
    // second.
    for (const { collectionId } of tables) warned.add(collectionId);
    this.#options.warn(
      'custom-data: calculated fields cover only the first saved drivers who are not racing in these driver tables',
      { revision, tables, cap: MAX_ABSENT_DRIVERS },
    );
  }
}
