import { useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type {
  GraphicLiveEntry,
  RaceDayFollow,
  RaceDayShowWhen,
} from '#common/domain/scene/customGraphicLive.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { applyLiveValues, type LiveValues } from './liveFields.ts';
import { applyHolds } from './showWhen.ts';

/** The graphic as the operator has it on air. `always`: it waits for no trigger. */
export function useLiveDocument(def: GraphicDoc): { def: GraphicDoc; always: boolean } {
  const live = useGraphicLiveEntry(def.id);
  const fields = live?.fields;
  const showWhen = live?.showWhen;
  const changed = useMemo(() => applyLiveValues(def, fields), [def, fields]);
  const timed = useMemo(() => applyHolds(changed, showWhen), [changed, showWhen]);
  return { def: timed, always: showWhen?.mode === 'always' };
}

/** For desks: what is changed about the graphic on air, and what changes it. Each is false when it could not be sent. */
export function useGraphicLiveRecord(id: string) {
  const live = useGraphicLiveEntry(id);
  const store = useSceneStore();
  return useMemo(() => {
    const send = (entry: Readonly<Record<string, unknown>>) =>
      store.change({ customGraphicLive: { [id]: entry } });
    return {
      live,
      setFields: (fields: LiveValues) => send({ fields }),
      setFollow: (follow: RaceDayFollow) => send({ follow }),
      /** Null: as designed. */
      setShowWhen: (showWhen: RaceDayShowWhen | null) => send({ showWhen }),
    };
  }, [live, store, id]);
}

function useGraphicLiveEntry(id: string): GraphicLiveEntry | undefined {
  return useSceneValue(({ customGraphicLive }) => customGraphicLive?.[id]);
}
