// The packages that fit what somebody searches. Answers may come in any order: only those to the latest question count.
import type { CommunityAnswer, CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { createStore } from '../../state/store.ts';

export interface PackageQuery {
  /**
   * An empty text is asked at once, any other after the pause.
   */
  readonly q: string;
  readonly sort: 'most_used' | 'newest';
  readonly tags: readonly string[];
}

export interface PackageList {
  /** Null before the first answer. */
  readonly packages: readonly CommunityPackageSummary[] | null;
  /**
   * How many fit by the latest answer, which may be more than `packages` holds.
   */
  readonly total: number;
  readonly code: string | null;
  readonly isGettingMore: boolean;
}

type Ask = (
  query: PackageQuery & { readonly offset?: number },
) => Promise<CommunityAnswer<{ packages: CommunityPackageSummary[]; total: number }>>;

/** So long somebody may stop typing within a word. */
const PAUSE_MS = 300;

export function createPackageList(ask: Ask) {
  const list = createStore<PackageList>({ packages: null, total: 0, code: null, isGettingMore: false });
  const change = (changed: Partial<PackageList>) => list.set({ ...list.get(), ...changed });
  // Answers are matched by the identity of this object, not by its content: two equal queries are
  // still two questions.
  let query: PackageQuery | null = null;
  /** The list still shows what fitted the question before. */
  let isStale = true;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function load(asked: PackageQuery) {
    const answer = await ask(asked);
    // Another search or `close` has come in between, so the answer is dropped.
    if (asked !== query) return;
    isStale = false;
    if (answer.ok) change({ packages: answer.packages, total: answer.total, code: null });
    else change({ packages: [], total: 0, code: answer.code });
  }

  return {
    get: list.get,
    subscribe: list.subscribe,
    search(next: PackageQuery) {
      query = next;
      isStale = true;
      clearTimeout(timer);
      // A page still on its way will be dropped without resetting this flag, so it has to be reset
      // here, or `more` would stay blocked.
      change({ isGettingMore: false });
      if (next.q === '') void load(next);
      else timer = setTimeout(load, PAUSE_MS, next);
    },
    async more() {
      const asked = query;
      const { packages, isGettingMore } = list.get();
      // A stale list belongs to the question before: its length would be a wrong offset for the
      // new one.
      if (!asked || !packages || isStale || isGettingMore) return;
      change({ isGettingMore: true });
      const answer = await ask({ ...asked, offset: packages.length });
      if (asked !== query) return;
      // Unlike a failed search, this keeps the packages that are shown already.
      if (!answer.ok) return change({ isGettingMore: false, code: answer.code });
      // The order may shift between two pages: with a and b shown, a page of b and c adds only c.
      const known = new Set(packages.map(({ id }) => id));
      const others = answer.packages.filter(({ id }) => !known.has(id));
      change({
        packages: [...packages, ...others],
        total: answer.total,
        code: null,
        isGettingMore: false,
      });
    },
    close() {
      // No question equals null, so answers still to come are dropped and `more` does nothing.
      query = null;
      clearTimeout(timer);
    },
  };
}
