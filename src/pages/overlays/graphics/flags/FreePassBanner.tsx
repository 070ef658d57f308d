import './callStrips.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { freePassContent } from '#common/race/cardContent.ts';
import { freePassPick, freePassShow, isPacingCaution, waveArounds } from '#common/race/freePass.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useStaleFreePassBits } from '../../../logic/race/useStaleFreePassBits.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { useRoomUpTo } from '../../kit/useRoom.ts';

/** Room for a name beside numbers, and with a row of its own; its type size. */
const NAME_PX = { beside: 270, alone: 500 };
const NAME_SIZE = 26;
/** Numbers that have room beside the driver who gets his lap back, and in a row below him. */
const BESIDE = 4;
const ONE_ROW = 12;
/** For the numbers of many cars, in two rows beside their label; a number takes its letters and the room round them. */
const TWO_ROWS_PX = 1010;
const LETTER_PX = 13;
const AROUND_PX = 19;

/** Under caution: the car that gets its lap back, and the cars that may drive round the pace car. */
export function FreePassBanner() {
  const t = useTranslate();
  const { label, waveLabel } = useSceneValue(({ freePass }) => freePass, equal);
  const classStyle = useClassStyle();
  const entrance = useEntrance('fromAbove');
  const { content, isCaution } = useFreePass();
  const pick = content?.pick?.car;
  const waves = content?.waves ?? [];
  const form = wavesForm(waves);
  const hasRow = waves.length === 0 || form !== 'beside';

  return (
    <AnimatePresence>
      {content && (
        <motion.div
          className="air-card air-solid free-pass"
          data-active={isCaution ? '' : undefined}
          data-waves={form}
          {...entrance}
        >
          <FrameCover overlay="free-pass" />
          {pick && (
            <div style={classStyle(pick.classColor)}>
              <span className="air-say free-pass-tag">{label.trim() || t('overlay.freePass.title')}</span>
              <NumberPlate carNumber={pick.carNumber} />
              <PickedName
                key={`${pick.carIdx} ${hasRow}`}
                car={pick}
                most={hasRow ? NAME_PX.alone : NAME_PX.beside}
              />
            </div>
          )}
          {waves.length > 0 && (
            <div className="free-pass-waves">
              <span className="air-say free-pass-tag">
                {waveLabel.trim() || t('overlay.freePass.waveAround')}
              </span>
              <span
                className="free-pass-numbers"
                style={{ '--columns': Math.ceil(waves.length / rowsOf[form]) } as CSSProperties}
              >
                {waves.map((car) => (
                  <span key={car.carIdx} style={classStyle(car.classColor)}>
                    <NumberPlate carNumber={car.carNumber} />
                  </span>
                ))}
              </span>
            </div>
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Its label may be the operator's, and long. */
function PickedName({ car, most }: { car: StandingsCar; most: number }) {
  const [place, room] = useRoomUpTo(most, car.carIdx);
  const nameOf = useNameInRoom(useOverlayThemeId('free-pass'), useOverlayName('free-pass'), room, NAME_SIZE);
  return (
    <span ref={place} className="free-pass-who">
      <DriverName name={nameOf(car)} room={room} size={NAME_SIZE} />
    </span>
  );
}

/** How the numbers stand, and in how many rows. */
const rowsOf = { beside: 1, row: 1, rows: 2, small: 3 } as const;

function wavesForm(waves: readonly StandingsCar[]): keyof typeof rowsOf {
  if (waves.length <= BESIDE) return 'beside';
  if (waves.length <= ONE_ROW) return 'row';
  const px = waves.reduce((sum, { carNumber }) => sum + LETTER_PX * carNumber.length + AROUND_PX, 0);
  return px <= TWO_ROWS_PX ? 'rows' : 'small';
}

/** Null while nobody gets a lap back. */
function useFreePass() {
  const forced = useForcedShow();
  const isCalled = useFrameCue().on || forced;
  const flag = useTopic('liveData', (live) => live.flag);
  const cars = useTopic('standings', (standings) => standings.cars.filter(isMarked), sameMarks) ?? noCars;
  const race = useTopic('session', ({ paceMode, racePhase }) => ({ paceMode, racePhase }), equal);
  const stale = useStaleFreePassBits(flag, cars);

  const pick = freePassPick(cars, { staleFreePass: stale.freePass, underCaution: false, ovalTrack: false });
  const waves = waveArounds(cars, stale.freePass, stale.waveAround);
  const isOpen = race !== undefined && isPacingCaution(flag ?? 'none', race.paceMode, race.racePhase);
  const content =
    (isCalled && freePassContent(cars, stale.freePass, stale.waveAround)) ||
    freePassShow(pick, waves, !isOpen);
  return { content, isCaution: flag === 'caution' };
}

const noCars: StandingsCar[] = [];

function isMarked({ paceFlags }: StandingsCar): boolean {
  return Boolean(paceFlags);
}

/** The banner shows nothing else of a car, and cars change all the time. */
function sameMarks(a: readonly StandingsCar[], b: readonly StandingsCar[]): boolean {
  return equal(a.map(markOf), b.map(markOf));
}

function markOf({ carIdx, position, paceFlags, carNumber, driverName, team, classColor }: StandingsCar) {
  return [carIdx, position, paceFlags, carNumber, driverName, team, classColor];
}
