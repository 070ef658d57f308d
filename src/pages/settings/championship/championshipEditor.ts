// The championship that the operator edits. Sheets, seasons and other windows change it too: so each change is kept as
// a step, which is done again on whatever is stored by then.
import equal from 'fast-deep-equal';
import type { EditedChampionship } from '#common/domain/bridge/championships.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { listeners } from '#common/lib/listeners.ts';

export type Step = (championship: ChampionshipStore) => ChampionshipStore;

export interface EditorState {
  readonly isLoaded: boolean;
  /** The active one, with what isn't stored yet. */
  readonly shown: EditedChampionship | null;
  readonly all: Readonly<Record<string, StoredChampionship>>;
  /** The last change is not on disk. */
  readonly saveFailed: boolean;
  /** What is shown can't be stored now: another league is live, or it was deleted. */
  readonly isAway: boolean;
}

type Bridge = Pick<
  Partial<QorBridge>,
  'getActiveChampionshipId' | 'getAllChampionships' | 'getChampionship' | 'saveChampionship'
>;

export type ChampionshipEditor = ReturnType<typeof createChampionshipEditor>;

export function createChampionshipEditor(bridge: Bridge) {
  let state: EditorState = { isLoaded: false, shown: null, all: {}, saveFailed: false, isAway: false };
  let stored: EditedChampionship | null = null;
  let steps: readonly Step[] = [];
  /** Who wants to know when his change is on disk. */
  let waiting: readonly (() => void)[] = [];
  let saving: Promise<void> | null = null;
  const changes = listeners<void>();

  function show(patch: Partial<EditorState> = {}) {
    state = { ...state, ...patch, shown: stored && withSteps(stored, steps) };
    changes.emit();
  }

  /** Reads all anew; what isn't stored yet stays on top. */
  async function load(): Promise<void> {
    await saving;
    const [id, all] = await Promise.all([bridge.getActiveChampionshipId?.(), bridge.getAllChampionships?.()]);
    // Something was changed meanwhile.
    if (saving) return load();
    const active = id ? all?.[id] : undefined;
    if (stored?.id !== id) forgetSteps();
    stored = id && active ? { ...active, id } : null;
    show({ isLoaded: true, all: all ?? {}, isAway: false });
  }

  function forgetSteps() {
    steps = [];
    waiting = [];
  }

  async function readAgain(id: string): Promise<EditedChampionship | null> {
    const all = (await bridge.getAllChampionships?.()) ?? {};
    const found = all[id];
    return found ? { ...found, id } : null;
  }

  async function save(): Promise<void> {
    while (stored && steps.length > 0) {
      const base: EditedChampionship = stored;
      const sent = steps;
      const told = waiting;
      const edited = withSteps(base, sent);
      try {
        const answer = await bridge.saveChampionship?.(edited);
        if (answer?.ok) {
          stored = { ...edited, revision: answer.revision };
          steps = steps.slice(sent.length);
          waiting = waiting.slice(told.length);
          show({ saveFailed: false, all: { ...state.all, [base.id]: stored } });
          for (const tell of told) tell();
          continue;
        }
        stored = await readAgain(base.id);
        // Deleted in another window.
        if (!stored) forgetSteps();
        show();
      } catch {
        const now = await readAgain(base.id).catch(() => null);
        // The service has it, though not on disk: it must not be done twice.
        if (now && now.revision > base.revision && equal(contentOf(now), contentOf(edited))) {
          stored = now;
          steps = steps.slice(sent.length);
        }
        return show({ saveFailed: true });
      }
    }
  }

  return {
    state: () => state,
    subscribe: changes.subscribe,
    load,
    /** Shows at once and is stored as soon as can be. `onStored`: once it is on disk, never if it can't be. */
    change(step: Step, onStored?: () => void): void {
      if (!stored) return;
      steps = [...steps, step];
      if (onStored) waiting = [...waiting, onStored];
      show();
      saving ??= save().finally(() => {
        saving = null;
      });
    },
    /** Reads anew what others have changed; another active championship only when `mayMove`. */
    async look(mayMove: boolean): Promise<void> {
      const now = await bridge.getChampionship?.();
      const isOther = (now?.id ?? null) !== (stored?.id ?? null);
      const isAway = !mayMove && isOther && stored !== null && !(await readAgain(stored.id));
      if (isAway !== state.isAway) show({ isAway });
      if (saving || steps.length > 0) return;
      if (isOther ? mayMove : now?.revision !== stored?.revision) await load();
    },
    settled: () => saving ?? Promise.resolve(),
  };
}

function withSteps(championship: EditedChampionship, steps: readonly Step[]): EditedChampionship {
  const { config, rounds } = steps.reduce<ChampionshipStore>((done, step) => step(done), championship);
  return { ...championship, config, rounds };
}

/** Without the fields that no file keeps. */
function contentOf({ config, rounds }: ChampionshipStore): unknown {
  return JSON.parse(JSON.stringify({ config, rounds }));
}
