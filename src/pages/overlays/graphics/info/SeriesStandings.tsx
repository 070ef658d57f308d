/*
 * Draws the championship table as a card and marks the row of the driver whose car the director
 * has in focus. The rows come from useSeriesStandings, lose the excluded entrants, and are then
 * matched by custId with the live cars and the driver profiles, which supply names and countries.
 * If no row is left, nothing is drawn, the frame included.
 */
import './lists.css';
import './infoTexts.ts';
import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { exclusionTest } from '#common/domain/scene/excludedEntities.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { namesakesAmong } from '../../../core/drivers/useNamesakes.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { ListName } from '../../kit/ListName.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { type SeriesStandingRow, useSeriesStandings } from './useSeriesStandings.ts';

type Driver = Pick<StandingsCar, 'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'country'>;

/** The top of the championship that this race counts for. */
export function SeriesStandings() {
  useSceneClass();
  const t = useTranslate();
  const raceFlag = useRaceFlag();
  const { seasonName, rows: all } = useSeriesStandings();
  const hidden = useSceneValue((config) => config.excludedEntities, equal);
  // A row's number may be null. It becomes '' here and in the filter below, so that both sides of
  // the test see the same value.
  const entrants = all.map(({ carNumber }) => ({ carNumber: carNumber ?? '' }));
  const isExcluded = exclusionTest(hidden, entrants);
  const rows = all.filter(({ custId, carNumber }) => !isExcluded({ custId, carNumber: carNumber ?? '' }));
  // driverOf builds new objects on each call, so selections are compared by content; by reference
  // none would equal the one before.
  const drivers = useTopic('standings', ({ cars }) => cars.map(driverOf), equal, rows.length > 0) ?? [];
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  const focused = drivers.find(({ carIdx }) => carIdx === focusedIdx);
  const profiles = useDriverProfiles();
  // This can't move up: React needs the same hooks in the same order on each render.
  if (rows.length === 0) return null;

  // The name of the live car goes first, then the profile's, then the table's own; an empty
  // display name falls through to the table. An id of 0 stands for none, so the check for > 0
  // keeps rows without an id from all taking the first such car's name.
  const listed = rows.map((row) => {
    const live = drivers.find(({ custId }) => custId > 0 && custId === row.custId);
    const profile = profileOf(profiles, row.custId);
    return {
      row,
      name: live?.driverName ?? (profile?.displayName || row.name),
      country: live?.country ?? profile?.nationality,
    };
  });
  // Namesakes are sought among the names as shown, after live and profile names have replaced
  // those of the table.
  const hasNamesake = namesakesAmong(listed.map(({ name }) => name));
  return (
    <section className="air-card il-card" data-race-flag={raceFlag}>
      <FrameCover overlay="series-standings" />
      <header className="air-head il-head">
        <div>
          <h1 className="air-say">{t('overlay.champ.championship')}</h1>
          {seasonName && <FittedText text={seasonName} room={390} size={19} />}
        </div>
      </header>
      <ol className="air-rows">
        {listed.map(({ row, name, country }, index) => {
          const isFollowed = focused !== undefined && isSameDriver(row, focused);
          return (
            <li
              key={`${row.custId}:${index}`}
              className={isFollowed ? 'air-row il-row is-followed' : 'air-row il-row'}
            >
              <span className="air-pos">{row.pos}</span>
              <ListName name={name} hasNamesake={hasNamesake(name)} />
              <span>
                <Flag country={country} />
              </span>
              <span className="air-num is-soft">
                {row.wins > 0 && t('overlay.champ.winsShort', { n: row.wins })}
              </span>
              <span className="air-num">{row.points}</span>
            </li>
          );
        })}
      </ol>
    </section>
  );
}

function driverOf({ carIdx, custId, carNumber, driverName, country }: StandingsCar): Driver {
  return { carIdx, custId, carNumber, driverName, country };
}

/**
 * Ids decide when both sides have one, even against equal numbers: 9 with '12' and 4 with '12' are
 * two drivers. If either id is 0 the number decides, so 0 with '12' matches 4 with '12'.
 */
export function isSameDriver(
  { custId, carNumber }: Pick<SeriesStandingRow, 'custId' | 'carNumber'>,
  driver: Pick<Driver, 'custId' | 'carNumber'>,
): boolean {
  // Numbers are given once a class, or to another driver by now.
  if (custId > 0 && driver.custId > 0) return custId === driver.custId;
  return carNumber !== null && carNumber === driver.carNumber;
}
