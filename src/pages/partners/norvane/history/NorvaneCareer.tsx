/*
 * Shows one driver's league record as a card, called up by hand or by the camera staying on that
 * driver. The focused car and the standings give a subject key, the dwell cue decides when that
 * key has earned a card, and the record is worked out from the league history in every render. The
 * card then takes its name width, pictures and figures from the layout and the part switches. A
 * card raised by the cue is dropped as soon as the camera's driver is another one.
 */
import './norvaneCareer.css';
import { AnimatePresence, motion } from 'motion/react';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { careerModel, historyStatusText, mostFrequentDrivers } from '#common/race/leagueHistoryCards.ts';
import { type CareerRecord, type FormResult, isFinisher } from '#common/race/leagueHistoryStats.ts';
import { usePlaceTaken } from '../../../core/frame/covers.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useEntrance } from '../../../overlays/kit/entrance.ts';
import { type HasPart, useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { CarBay, CarNumber, DriverPhoto, MediaPanel, NameLine, TeamLine } from './pieces.tsx';
import { careerSubjectKey, recordedSubject } from './subjects.ts';
import { useDwellCooldownCue } from './useCardCues.ts';
import { useGreenRacing } from './useGreenRacing.ts';
import { useHistoryCard } from './useHistoryCard.ts';
import { useRecordedDriver } from './useRecordedDriver.ts';

/** What the driver in the picture has done in this league. Comes by itself when the picture stays with a driver. */
export function NorvaneCareer() {
  const { settings, history, isForced, shot, isUp } = useHistoryCard();
  const { autoOnCamera, dwellSec, cooldownMin, holdSec, layout } = settings.career;
  // Null means that there is nothing to show. The cue uses this to test a subject before calling
  // it, and the render below uses it to get the record that it draws.
  const recordOf = (custId: number | null | undefined) => careerModel(history, custId, settings);

  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  const isRacing = useGreenRacing();
  // The result has three states: undefined while the focus or the racing state is not known yet,
  // null when it is known that there is no racing, and otherwise the key of the driver on camera.
  const onCamera = useTopic('standings', ({ cars }) => {
    if (focusedIdx === undefined || isRacing === undefined) return;
    return isRacing ? careerSubjectKey(cars, focusedIdx) : null;
  });
  // The subject key is a customer id written as text, so it is turned back into a number to look
  // for a record. The settings are in seconds and minutes while the cue counts in ms: a dwell of 8
  // s becomes 8000 and a cooldown of 5 min becomes 300000.
  const called = useDwellCooldownCue(
    recordedSubject(onCamera, history, (key) => recordOf(Number(key)) !== null),
    {
      auto: autoOnCamera,
      isTaken: usePlaceTaken('norvane-career'),
      dwellMs: dwellSec * 1000,
      cooldownMs: cooldownMin * 60_000,
      holdMs: holdSec * 1000,
    },
  );

  // Unlike the subject above, this id does not depend on racing, so a card called by hand has its
  // driver at other times too. It is compared as text because the cue's key is text; an unknown id
  // matches no key, and held becomes null.
  const focusedId = useTopic('standings', ({ cars }) => carByIdx(cars, focusedIdx)?.custId);
  // It leaves with the picture of its driver.
  const held = called === String(focusedId) ? called : null;
  // A forced card falls back to the driver seen most often in the history, so that it has content
  // without a car on camera. Without force a missing record stays null and no card is drawn.
  const record = recordOf(focusedId) ?? (isForced ? recordOf(mostFrequentDrivers(history, 1)[0]) : null);
  // The key joins shot and driver, so a new shot or another driver mounts a fresh card with its
  // own entrance. The wait mode lets the old card finish leaving before the next one comes in.
  return (
    <AnimatePresence mode="wait">
      {isUp(held) && record && (
        <CareerCard key={`${shot} ${record.custId}`} record={record} history={history} layout={layout} />
      )}
    </AnimatePresence>
  );
}

interface CardProps {
  record: CareerRecord;
  history: LeagueHistory | null;
  layout: NorvaneHistorySettings['career']['layout'];
}

/** For the name in px: beside all else, and what each absent picture adds. */
const rooms = {
  standard: { name: 262, photo: 80, car: 190, size: 34 },
  wide: { name: 424, photo: 0, car: 0, size: 36 },
  compact: { name: 300, photo: 0, car: 0, size: 27 },
} as const;

function CareerCard({ record, history, layout }: CardProps) {
  const { starts, wins, form } = record;
  const has = useCardParts('career');
  const { name, carNumber, art, team, country, pictures } = useRecordedDriver(record, history, {
    number: has('number'),
    numberArt: has('numberArt'),
    flag: has('flag'),
    photo: has('photo'),
    car: has('car'),
  });
  const entrance = useEntrance('card');
  const size = rooms[layout];
  // In standard, a driver with a photo but no car gets 262 + 190 = 452 px. Wide and compact add 0,
  // so their names keep the same width whatever pictures there are.
  const room = size.name + (pictures.photo ? 0 : size.photo) + (pictures.car ? 0 : size.car);

  const stats = careerStats(record, has);
  // Built once and placed by layout: inside the main row in compact, below it otherwise. It is
  // false when no stat and no form is left, so no empty strip is drawn.
  const figures = (stats.length > 0 || (has('form') && form.length > 0)) && (
    <div className="air-head nv-cr-figures">
      {stats.map(({ label, value }) => (
        <span key={label} data-slot="statCell">
          <small data-slot="statLabel">{label}</small>
          <b data-slot="statValue">{value}</b>
        </span>
      ))}
      {has('form') && form.length > 0 && <Form results={form} />}
    </div>
  );
  return (
    <motion.div className="air-card nv-hc nv-cr" data-layout={layout} data-slot="card" {...entrance}>
      <FrameCover overlay="norvane-career" />
      {layout === 'wide' && <MediaPanel pictures={pictures} />}
      <div className="nv-hc-column">
        <div className="air-solid nv-cr-main">
          {has('starts') && (
            <div className="nv-cr-starts">
              <small>STARTS</small>
              <b>{starts}</b>
            </div>
          )}
          {layout !== 'wide' && <DriverPhoto pictures={pictures} />}
          <div className="nv-cr-who">
            <CarNumber carNumber={carNumber} art={art} />
            <div>
              <NameLine name={name} room={room} size={size.size} />
              <TeamLine team={has('team') ? team : ''} country={country} room={room - 38} size={19} />
            </div>
          </div>
          {layout !== 'wide' && <CarBay pictures={pictures} />}
          {has('wins') && (
            <div className="nv-hc-red nv-cr-wins">
              <small>LEAGUE WINS</small>
              <b>{wins}</b>
            </div>
          )}
          {layout === 'compact' && figures}
        </div>
        {layout !== 'compact' && figures}
      </div>
    </motion.div>
  );
}

/**
 * The array sets the order on the card. An average finish of 4.26 is shown as 4.3, and a missing
 * one stays null so that the filter can drop it.
 */
function careerStats(record: CareerRecord, has: HasPart<'career'>) {
  const { podiums, poles, fastestLaps, lapsLed, avgFinish, seasons } = record;
  const stats: readonly { part: NorvaneCardPart<'career'>; label: string; value: string | number | null }[] =
    [
      { part: 'podiums', label: 'PODIUMS', value: podiums },
      { part: 'poles', label: 'POLES', value: poles },
      { part: 'fastestLaps', label: 'FASTEST LAPS', value: fastestLaps },
      { part: 'lapsLed', label: 'LAPS LED', value: lapsLed },
      { part: 'avgFinish', label: 'AVG FINISH', value: avgFinish?.toFixed(1) ?? null },
      { part: 'seasons', label: 'SEASONS', value: seasons },
    ];
  // The test is against null and not for a falsy value, so a driver with 0 podiums still gets that
  // cell.
  return stats.filter(({ part, value }) => value !== null && has(part));
}

/** The last results, the newest at the right. */
function Form({ results }: { results: readonly FormResult[] }) {
  // Two results can have the same text, so the position in the list serves as the key.
  return (
    <span data-slot="statCell">
      <small data-slot="statLabel">FORM</small>
      <b className="nv-cr-form" data-slot="statValue">
        {results.map((result, index) => (
          <i key={index} data-kind={formKind(result)}>
            {historyStatusText(result)}
          </i>
        ))}
      </b>
    </span>
  );
}

/**
 * Retirement is tested first, so a driver who did not finish is marked as out whatever position is
 * recorded. Of the finishers, 1 is a win, 2 and 3 are a podium, and from 4 on the attribute is
 * left off.
 */
function formKind(result: FormResult): 'out' | 'win' | 'podium' | undefined {
  if (!isFinisher(result)) return 'out';
  if (result.finish === 1) return 'win';
  return result.finish <= 3 ? 'podium' : undefined;
}
