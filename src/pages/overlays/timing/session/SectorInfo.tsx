import './session.css';
import './sectorInfo.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SectorTone } from '#common/domain/live/simState.ts';
import { formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { lastToBestSec } from '#common/race/laps.ts';
import { fieldSectorBests, sectorTone } from '#common/race/sectorBests.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { sectorCount } from '../../../logic/tower/towerSectors.ts';
import { useColumnIsTold } from '../../../logic/tower/useColumnIsTold.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { nameForms } from '../../kit/nameForms.ts';
import { useLongestForm } from '../../kit/useNameInRoom.ts';

const none: readonly StandingsCar[] = [];
const NAME_PX = 204;
const NAME_SIZE = 29;
/** As behind a safety car: a figure more has no room beside the lap time in the usual size. */
const MUCH_SEC = 10;
/** As with a stop for repairs: nobody asks for its thousandths. */
const MINUTE_SEC = 60;
/** The lap time has a digit more. */
const LONG_SEC = 600;

/** The last lap of the car in the picture, and how good each of its sectors was. */
export function SectorInfo() {
  const cars = useTopic('standings', (standings) => standings.cars) ?? none;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const entrance = useEntrance('fromLeft');
  const withOwnLaps = useOwnLaps();
  const headName = useHeadName();
  const hasSectors = useColumnIsTold()('sectors');
  const shared = carByIdx(cars, focusedIdx);
  const car = shared && withOwnLaps(shared);
  return (
    <AnimatePresence>
      {car && (
        <motion.div className="air-card sector-info" data-slot="card" {...entrance}>
          <FrameCover overlay="sector-info" />
          <div className="air-head sector-info-head" data-slot="header">
            <b className="air-big">
              {/* Some themes set place and number alike. */}
              {isPlaced(car.position) && <small>P</small>}
              {positionText(car.position)}
            </b>
            <DriverName name={headName(car.driverName)} room={NAME_PX} size={NAME_SIZE} slot="headerTitle" />
            <NumberPlate carNumber={car.carNumber} />
          </div>
          <div className="air-solid">
            <div className="sector-info-lap">
              <b
                className={(car.lastLapTimeSec ?? 0) < LONG_SEC ? 'air-big' : 'air-big is-long'}
                data-slot="lapTime"
              >
                <LastLap car={car}>{formatLapTime(car.lastLapTimeSec, 3)}</LastLap>
              </b>
              <LapDelta car={car} />
            </div>
            {hasSectors && (
              <div className="sector-info-bars">
                {sectorBars(car, cars).map((state, sector) => (
                  // Another state is another bar: one that turns best flashes.
                  <i
                    key={`${sector} ${state}`}
                    className="ses-sector"
                    data-state={state}
                    data-slot="sectorCell"
                  />
                ))}
              </div>
            )}
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** The surname in capitals, in the longest form that is easy to read. */
function useHeadName(): (driverName: string) => string {
  const hasNamesake = useNamesakes();
  const longest = useLongestForm(useOverlayThemeId());
  return (driverName) => {
    const surnames = nameForms(driverName, hasNamesake(driverName)).slice(2);
    return longest(
      surnames.map((form) => form.toUpperCase()),
      NAME_PX,
      NAME_SIZE,
    );
  };
}

function LapDelta({ car }: { car: StandingsCar }) {
  const t = useTranslate();
  const lost = lastToBestSec(car);
  if (lost === null) return <span data-slot="gap" />;
  return lost > 0 ? (
    <span className={lost < MUCH_SEC ? 'air-big' : 'air-big is-much'} data-slot="gap">
      {formatDelta(lost, lost < MINUTE_SEC ? 3 : 1)}
    </span>
  ) : (
    <b className="air-say sector-info-best" data-slot="gap">
      {t('overlay.stat.best')}
    </b>
  );
}

/** One for each sector of the track, and never fewer than three. */
export function sectorBars(car: StandingsCar, cars: readonly StandingsCar[]): SectorTone[] {
  const field = fieldSectorBests(cars);
  return Array.from({ length: Math.max(3, sectorCount(cars)) }, (_, sector) =>
    sectorTone(car, sector, field),
  );
}
