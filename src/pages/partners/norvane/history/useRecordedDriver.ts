import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { lastEntryOf } from '#common/race/leagueHistoryCards.ts';
import type { CareerRecord } from '#common/race/leagueHistoryStats.ts';
import { useNumberArt } from '../../../overlays/kit/useNumberArt.ts';
import { type Pictures, usePictures } from './pieces.tsx';
import { useCountries, useEntries } from './useEntries.ts';

export interface RecordedDriver {
  readonly name: string;
  readonly carNumber: string;
  /** The operator's own pictures of the number. */
  readonly art: readonly string[];
  readonly team: string;
  readonly country: string | null;
  readonly pictures: Pictures;
}

/** What the operator has left switched on. */
type Shown = Readonly<Record<'number' | 'numberArt' | 'flag' | 'photo' | 'car', boolean>>;

/** A driver of the league's past as he races today; who isn't here has the number and the team of his last race. */
export function useRecordedDriver(
  { custId, name }: Pick<CareerRecord, 'custId' | 'name'>,
  history: LeagueHistory | null,
  shown: Shown,
): RecordedDriver {
  const findEntry = useEntries();
  const entry = findEntry(custId);
  const last = lastEntryOf(history, custId);
  const countryOf = useCountries(findEntry);
  const numberArt = useNumberArt({ enabled: shown.numberArt });
  const carNumber = (shown.number && (entry?.carNumber || last?.carNumber)) || '';
  return {
    name: name || entry?.driverName || '',
    carNumber,
    art: numberArt({ custId, carNumber }),
    team: entry?.team?.trim() || last?.team || '',
    country: shown.flag ? countryOf(custId) : null,
    pictures: usePictures(custId, entry, shown),
  };
}
