// Parts of a graphic that have to look alike agree here on the most that one of them needs.
import equal from 'fast-deep-equal';
import {
  createContext,
  type ReactNode,
  use,
  useLayoutEffect,
  useMemo,
  useReducer,
  useSyncExternalStore,
} from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { everyDriver } from '#common/race/driverNames.ts';
import { useSessionReset } from '../live/sessionHooks.ts';
import { useTopic } from '../live/topicHooks.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { useOverlayThemeId } from '../theme/useOverlayThemeId.ts';
import { useTheme } from '../theme/useTheme.ts';
import { sharedNeed } from './sharedNeed.ts';

interface Needs {
  readonly most: (of: string) => number;
  /** By who has noted them. */
  readonly all: (of: string) => ReadonlyMap<string, number>;
  readonly note: (of: string, need: number, who?: string) => void;
  readonly subscribe: (onChange: () => void) => () => void;
}

const none: ReadonlyMap<string, number> = new Map();
const alone: Needs = { most: () => 0, all: () => none, note: () => {}, subscribe: () => () => {} };
const NeedsContext = createContext(alone);

/**
 * Around each graphic. The next session or driver list has other names, and another look or `design` other room for them.
 */
export function CommonMost({ design, children }: { design?: unknown; children: ReactNode }) {
  const [session, startAnew] = useReducer((count: number) => count + 1, 0);
  useSessionReset(startAnew);
  const themeId = useOverlayThemeId();
  const { theme } = useTheme();
  const font = theme.fontOverride ? theme.fontId : null;
  const drivers = useTopic('standings', ({ cars }) => namesIn(cars));
  const forms = useSceneValue(nameForms, equal);
  const needs = useMemo(noNeeds, [design, session, themeId, font, drivers, forms]);
  return <NeedsContext value={needs}>{children}</NeedsContext>;
}

/** Who takes over a car belongs to it from the start. */
const namesIn = oncePer((cars: readonly StandingsCar[]) => [...new Set(everyDriver(cars))].sort().join('\n'));

const nameForms = ({ nameFormat, overlayNameFormats }: SceneConfig) => ({ nameFormat, overlayNameFormats });

/** Within a session it only grows: else all would change whenever that part comes and goes. */
export function useCommonMost(of: string, own: number): number {
  const { most, note, subscribe } = use(NeedsContext);
  useLayoutEffect(() => note(of, own), [note, of, own]);
  return Math.max(
    own,
    useSyncExternalStore(subscribe, () => most(of)),
  );
}

/** The same without a single part that needs far more than all others. `who` needs it: others may have the same need. */
export function useSharedNeed(of: string, who: string, own: number): number {
  const { all, note, subscribe } = use(NeedsContext);
  useLayoutEffect(() => note(of, own, who), [note, of, own, who]);
  return useSyncExternalStore(subscribe, () => {
    const needs = all(of);
    return sharedNeed(new Map([...needs, [who, Math.max(own, needs.get(who) ?? 0)]]).values());
  });
}

function noNeeds(): Needs {
  const known = new Map<string, Map<string, number>>();
  const changes = listeners<void>();
  const all = (of: string) => known.get(of) ?? none;
  return {
    all,
    most: (of) => Math.max(0, ...all(of).values()),
    note(of, need, who = '') {
      const needs = known.get(of) ?? new Map<string, number>();
      if (need <= (needs.get(who) ?? -1)) return;
      known.set(of, needs.set(who, need));
      changes.emit();
    },
    subscribe: changes.subscribe,
  };
}
