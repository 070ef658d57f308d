import type { DeskPart, DeskRequest, DeskState } from '#common/domain/live/deskState.ts';
import type { HubMessageFields } from '#common/domain/live/hubMessages.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HubState } from './hubState.ts';

/** Of requests; the acting window takes them at once. */
const KEPT = 16;
/** Browsers slow down the timers of windows that nobody sees. */
const LATE_MS = 30_000;

/** Tells all windows what one of them does for the show. It lasts as long as this run: who does it says it again. */
export function createDeskBoard(state: HubState) {
  let useEnd: NodeJS.Timeout | undefined;
  const change = (fields: Partial<DeskState>) => state.set({ desk: { ...state.meta.desk, ...fields } });

  function endUse() {
    clearTimeout(useEnd);
    if (state.meta.desk.replayUse) change({ replayUse: null });
  }

  return {
    setActs(acts: boolean) {
      if (acts !== state.meta.desk.acts) change({ acts });
    },
    tell: (part: DeskPart, fields: Fields) => change({ parts: { ...state.meta.desk.parts, [part]: fields } }),
    ask(request: DeskRequest) {
      const { acts, requests } = state.meta.desk;
      if (acts) change({ requests: [...requests, request].slice(-KEPT) });
    },
    storeTyped({ id, isStored, isLeaving }: HubMessageFields<'storeTyped'>) {
      const { storing } = state.meta.desk;
      if (!isStored)
        change({ storing: { id, at: Date.now(), isStored: false, ...(isLeaving && { isLeaving }) } });
      else if (storing?.id === id) change({ storing: { ...storing, isStored } });
    },
    noteReplayUse({ by, use }: HubMessageFields<'noteReplayUse'>) {
      if (!use) {
        if (state.meta.desk.replayUse?.by === by) endUse();
        return;
      }
      const { forMs, ...rest } = use;
      clearTimeout(useEnd);
      useEnd = setTimeout(endUse, forMs + LATE_MS);
      change({ replayUse: { by, ...rest } });
    },
    /** `by`: the page for whose use of the replay it was. */
    replayMoved(by?: string) {
      if (state.meta.desk.replayUse?.by !== by) endUse();
    },
    stop: () => clearTimeout(useEnd),
  };
}
export type DeskBoard = ReturnType<typeof createDeskBoard>;
