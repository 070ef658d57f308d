// Parts of a graphic that have to look alike agree here on the most that one of them needs.
import {
  createContext,
  type ReactNode,
  use,
  useLayoutEffect,
  useMemo,
  useReducer,
  useSyncExternalStore,
} from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { useSessionReset } from '../live/sessionHooks.ts';
import { useOverlayThemeId } from '../theme/useOverlayThemeId.ts';
import { useTheme } from '../theme/useTheme.ts';

interface Needs {
  readonly most: (of: string) => number;
  readonly note: (of: string, need: number) => void;
  readonly subscribe: (onChange: () => void) => () => void;
}

const alone: Needs = { most: () => 0, note: () => {}, subscribe: () => () => {} };
const NeedsContext = createContext(alone);

/** Around each graphic. The next session may have other drivers, and another look or `design` other room for them. */
export function CommonMost({ design, children }: { design?: unknown; children: ReactNode }) {
  const [session, startAnew] = useReducer((count: number) => count + 1, 0);
  useSessionReset(startAnew);
  const themeId = useOverlayThemeId();
  const { theme } = useTheme();
  const font = theme.fontOverride ? theme.fontId : null;
  const needs = useMemo(noNeeds, [design, session, themeId, font]);
  return <NeedsContext value={needs}>{children}</NeedsContext>;
}

/** Within a session it only grows: else all would change whenever that part comes and goes. */
export function useCommonMost(of: string, own: number): number {
  const { most, note, subscribe } = use(NeedsContext);
  useLayoutEffect(() => note(of, own), [note, of, own]);
  return Math.max(
    own,
    useSyncExternalStore(subscribe, () => most(of)),
  );
}

function noNeeds(): Needs {
  const known = new Map<string, number>();
  const changes = listeners<void>();
  const most = (of: string) => known.get(of) ?? 0;
  return {
    most,
    note(of, need) {
      if (need <= most(of)) return;
      known.set(of, need);
      changes.emit();
    },
    subscribe: changes.subscribe,
  };
}
