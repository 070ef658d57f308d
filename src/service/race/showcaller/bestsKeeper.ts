// Decides when bests are saved and taken up again, and which practice a qualifying session can be measured by.
import type { ShowcallerBests } from '../contracts.ts';
import {
  bestsOf,
  isSameLayout,
  mergePractice,
  type PracticeBests,
  restoreBests,
  type SessionBests,
} from './bests.ts';
import { KEPT_PRACTICE, REWIND_SEC, SAVE_SEC } from './constants.ts';
import type { HeldSession, Run } from './run.ts';

export class BestsKeeper {
  #store: ShowcallerBests | null = null;
  /** Found for the running session, and waiting for its sector lines. */
  #found: SessionBests | null = null;
  /** By event, the last changed one at the end. */
  readonly #practice = new Map<string, PracticeBests>();

  setStore(store: ShowcallerBests | null): void {
    this.#store = store;
    for (const record of store?.loadPractice().toReversed() ?? [])
      if (!this.#practice.has(record.eventKey)) this.#keepPractice(record);
  }

  find(key: string): void {
    this.#found = this.#store?.load(key) ?? null;
  }

  forgetFound(): void {
    this.#found = null;
  }

  /** Only into a run that has timed nothing better yet. */
  restoreIfDue({ model }: Run, session: HeldSession, t: number): void {
    const found = this.#found;
    if (!found || (session.bounds.length === 0 && found.sectors > 0)) return;
    this.#found = null;
    const hasTimed = [...model.bestLap.values()].some((lap) => lap.cum !== null);
    if (isSameLayout(found, session) && t >= found.sessionTime - REWIND_SEC && !hasTimed) {
      restoreBests(model, found);
    }
  }

  save(run: Run, session: HeldSession, t: number): void {
    if (!this.#store || !session.isOnline || this.#found) return;
    const isChanged = run.model.bestsRev !== run.savedRev;
    if (!isChanged && t - run.savedAt < SAVE_SEC) return;
    run.savedRev = run.model.bestsRev;
    run.savedAt = t;
    const { key, trackId, bounds } = session;
    this.#store.save(bestsOf(run.model, { key, trackId, bounds, sessionTime: t }));
    if (isChanged) this.notePractice(run);
  }

  notePractice({ session, model }: Run): void {
    if (session?.kind !== 'practice' || model.classBest.size === 0) return;
    const { eventKey, sessionNum, trackId, bounds } = session;
    const classBest = [...model.classBest];
    const record = mergePractice(this.#practice.get(eventKey), {
      eventKey,
      sessionNum,
      trackId,
      bounds,
      classBest,
    });
    this.#keepPractice(record);
    this.#store?.savePractice(record);
  }

  /** The event's best time of a sector in practice. */
  practiceSplit(session: HeldSession, classId: number, sector: number): number | null {
    const record = this.#practice.get(session.eventKey);
    if (!record || !isSameLayout(record, session)) return null;
    return record.classBest.find(([id]) => id === classId)?.[1][sector] ?? null;
  }

  #keepPractice(record: PracticeBests): void {
    this.#practice.delete(record.eventKey);
    this.#practice.set(record.eventKey, record);
    const [oldest] = this.#practice.keys();
    if (this.#practice.size > KEPT_PRACTICE && oldest !== undefined) this.#practice.delete(oldest);
  }
}
