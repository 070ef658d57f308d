// Parts of a graphic that have to look alike agree here on the most that one of them needs.
import equal from 'fast-deep-equal';
import {
  createContext,
  type ReactNode,
  use,
  useLayoutEffect,
  useMemo,
  useReducer,
  useRef,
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
  readonly note: (of: string, need: number, part?: object) => void;
  /** Until the returned function is called, the part is up beside the others. */
  readonly join: (of: string, need: number) => () => void;
  readonly subscribe: (onChange: () => void) => () => void;
}

const alone: Needs = { most: () => 0, note: () => {}, join: () => () => {}, subscribe: () => () => {} };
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
  const part = useRef(null);
  useLayoutEffect(() => note(of, own, part), [note, of, own]);
  return Math.max(
    own,
    useSyncExternalStore(subscribe, () => most(of)),
  );
}

/** The same without a single part that needs far more than all others that are up with it: it has to help itself. */
export function useSharedNeed(of: string, own: number): number {
  const { most, join, subscribe } = use(NeedsContext);
  useLayoutEffect(() => join(of, own), [join, of, own]);
  return useSyncExternalStore(subscribe, () => most(of));
}

function noNeeds(): Needs {
  const known = new Map<string, number>();
  const up = new Map<string, Set<{ need: number }>>();
  /** By part, until the picture is drawn: one that guessed its room says at once what it really needs. */
  const fresh = new Map<string, Map<object, number>>();
  const changes = listeners<void>();
  const most = (of: string) => Math.max(known.get(of) ?? 0, ...(fresh.get(of)?.values() ?? []));
  function note(of: string, need: number, part: object = {}) {
    const before = most(of);
    const parts = fresh.get(of) ?? new Map<object, number>();
    if (need <= (known.get(of) ?? 0) && !parts.has(part)) return;
    parts.set(part, need);
    if (!fresh.has(of)) {
      fresh.set(of, parts);
      queueMicrotask(() => {
        known.set(of, most(of));
        fresh.delete(of);
      });
    }
    if (most(of) !== before) changes.emit();
  }
  return {
    most,
    note,
    join(of, need) {
      const parts = up.get(of) ?? new Set();
      up.set(of, parts);
      const part = { need };
      // Parts that come together are there one after the other: judged before, the first would be no exception.
      const settle = () => queueMicrotask(() => note(of, sharedNeed([...parts].map((one) => one.need))));
      parts.add(part);
      settle();
      return () => {
        parts.delete(part);
        settle();
      };
    },
    subscribe: changes.subscribe,
  };
}
