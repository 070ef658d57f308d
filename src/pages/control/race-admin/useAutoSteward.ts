import equal from 'fast-deep-equal';
import { useMemo, useSyncExternalStore } from 'react';
import { isCautionFlag } from '#common/domain/enums.ts';
import { listeners } from '#common/lib/listeners.ts';
import { isTakenBack } from '#common/race/raceControlFeed.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useAirNumbers } from '../../core/live/useAirNumbers.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useActionLog } from '../race-control/actionLog.ts';
import {
  emptyAutoSteward,
  endedCautions,
  ingestPenalties,
  matchFiredActionPenalty,
  overtakenOffers,
  pickAutoStewardItem,
} from './autoSteward.ts';
import { type PreparedAnnouncement, prepareAnnouncement } from './autoStewardTexts.ts';

/** One for the page, fed from the first moment that somebody looks. */
let store = emptyAutoSteward;
let isFed = false;
const changes = listeners<void>();

function subscribe(onChange: () => void): () => void {
  if (!isFed) {
    isFed = true;
    getOverlayHubClient().on('session', ({ raceControl, chatLines }) => {
      const next = ingestPenalties(store, raceControl, chatLines, serviceNow());
      const isChanged = next.items !== store.items && (next.items.length > 0 || store.items.length > 0);
      store = next;
      if (isChanged) changes.emit();
    });
  }
  return changes.subscribe(onChange);
}

const nothing: readonly string[] = [];

export interface AutoStewardOffer extends PreparedAnnouncement {
  readonly key: string;
  /** All that it answers. */
  readonly offers: readonly string[];
  /** Each is false when it could not be sent. Afterwards no window offers it any more. */
  air(text: string): boolean;
  dismiss(): boolean;
}

/** What the crawl could tell next; null when there is nothing new. */
export function useAutoSteward(): AutoStewardOffer | null {
  const t = useTranslate();
  const log = useActionLog();
  const withAirNumbers = useAirNumbers();
  const { items } = useSyncExternalStore(subscribe, () => store);
  const settled = useTopic('session', ({ raceControl }) => raceControl?.settledOffers, equal) ?? nothing;
  const overtaken = useTopic('standings', ({ cars }) => overtakenOffers(items, cars, serviceNow()), equal);
  const ended =
    useTopic('liveData', ({ flag }) => endedCautions(log, isCautionFlag(flag), serviceNow()), equal) ??
    nothing;
  const pick = useMemo(() => {
    const { keys = nothing, disqualified = [] } = overtaken ?? {};
    return pickAutoStewardItem(log, items, new Set(settled), {
      arc: true,
      overtaken: { keys: [...keys, ...ended], disqualified },
    });
  }, [log, items, settled, overtaken, ended]);
  return useMemo(() => {
    if (!pick) return null;
    const penalty = pick.from === 'arc' && matchFiredActionPenalty(store, pick.item, log);
    const offers = penalty ? [pick.key, penalty.key] : [pick.key];
    const prepared = prepareAnnouncement(pick, store, log, t, withAirNumbers);
    const client = getOverlayHubClient();
    return {
      ...prepared,
      key: pick.key,
      offers,
      air(text) {
        // His own words go on air also when somebody has answered the offer while he wrote.
        return client.setAnnouncement(text, offers, text !== prepared.text);
      },
      dismiss: () => client.settleOffers(offers),
    };
  }, [pick, log, t, withAirNumbers]);
}

/** What has become of an offer while somebody words it anew; null while nobody else has dealt with it. */
export function useWhatBecameOf(offer: AutoStewardOffer | null): string | null {
  const t = useTranslate();
  return (
    useTopic('session', ({ raceControl, announcement }) => {
      if (!offer) return null;
      if (isTakenBack(raceControl, offer.offers)) return t('control.raceadmin.autostew.takenBack');
      if (!raceControl?.settledOffers?.includes(offer.key)) return null;
      return announcement
        ? t('control.raceadmin.autostew.alreadyOnAir', { text: announcement })
        : t('control.raceadmin.autostew.answered');
    }) ?? null
  );
}
