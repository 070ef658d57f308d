import equal from 'fast-deep-equal';
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { readIds } from '../../core/storage/useStoredList.ts';
import { readStorage, useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useActionLog } from '../race-control/actionLog.ts';
import { emptyAutoSteward, ingestPenalties, overtakenOffers, pickAutoStewardItem } from './autoSteward.ts';
import { type PreparedAnnouncement, prepareAnnouncement } from './autoStewardTexts.ts';

/** One for the page, fed from the first moment that somebody looks. */
let store = emptyAutoSteward;
let isFed = false;
const changes = listeners<void>();

function subscribe(onChange: () => void): () => void {
  if (!isFed) {
    isFed = true;
    getOverlayHubClient().on('session', ({ raceControl, chatLines }) => {
      const next = ingestPenalties(store, raceControl, chatLines, Date.now());
      const isChanged = next.items !== store.items && (next.items.length > 0 || store.items.length > 0);
      store = next;
      if (isChanged) changes.emit();
    });
  }
  return changes.subscribe(onChange);
}

const HANDLED = 'qor.raceControl.handled';
const MAX_HANDLED = 200;

export interface AutoStewardOffer extends PreparedAnnouncement {
  readonly key: string;
  /** Put on air or turned down: it isn't offered again, in no window. */
  done(): void;
}

/** What the crawl could tell next; null when there is nothing new. */
export function useAutoSteward(): AutoStewardOffer | null {
  const t = useTranslate();
  const log = useActionLog();
  const { items } = useSyncExternalStore(subscribe, () => store);
  const [handled, setHandled] = useStoredState(HANDLED, readIds, JSON.stringify);
  const overtaken = useTopic('standings', ({ cars }) => overtakenOffers(items, cars, Date.now()), equal);
  const pick = useMemo(
    () => pickAutoStewardItem(log, items, new Set(handled), { arc: true, ...(overtaken && { overtaken }) }),
    [log, items, handled, overtaken],
  );
  const key = pick?.key;
  const done = useCallback(() => {
    // An offer can be kept for a while, and others be dealt with meanwhile.
    if (key) setHandled([...readIds(readStorage(HANDLED)), key].slice(-MAX_HANDLED));
  }, [key, setHandled]);
  return useMemo(
    () => pick && { ...prepareAnnouncement(pick, store, log, t), key: pick.key, done },
    [pick, log, t, done],
  );
}
