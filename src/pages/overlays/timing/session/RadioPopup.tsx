/*
 * Shows a card with the number, team and name of the car that is transmitting on the radio. The
 * index in the live data is looked up in the standings and cut down to the few fields the card
 * needs. The result is then held a little longer than the call itself, so that pauses don't make
 * the card blink. The scene can switch the card off, while a forced show puts a sample there
 * whatever the live data says. When the talker changes, the old card leaves before the new one
 * enters.
 */
import './session.css';
import './smallCards.css';
import './sessionTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { useRoomUpTo } from '../../kit/useRoom.ts';

/**
 * Kept this small so that the deep comparison in useRadioTalker doesn't see a change when other
 * standings figures of the car move.
 */
type Talker = Pick<StandingsCar, 'custId' | 'carNumber' | 'driverName' | 'team' | 'classColor'>;

const sampleTalker: Talker = {
  custId: 0,
  carNumber: '7',
  driverName: 'A. DRIVER',
  team: 'Sample Team',
  classColor: '#19c3ff',
};

/** Between two short calls the card stays. */
const LINGER_MS = 600;
/**
 * The name's form is picked for this room and size, and DriverName draws it with the same two:
 * change them together.
 */
const NAME_PX = 236;
const NAME_SIZE = 27;

/** Who is talking on the radio. */
export function RadioPopup() {
  const t = useTranslate();
  const forced = useForcedShow();
  const isOn = useSceneValue(({ popups }) => popups.radio);
  const live = useRadioTalker();
  const nameOf = useNameInRoom(useOverlayThemeId('radio'), useOverlayName('radio'), NAME_PX, NAME_SIZE);
  const classStyle = useClassStyle();
  const entrance = useEntrance('fromLeft');
  // The forced sample comes first, so it shows even with the popup switched off in the scene.
  const talker = forced ? sampleTalker : isOn ? live : null;
  return (
    <AnimatePresence mode="wait">
      {talker && (
        <motion.div
          key={`${talker.carNumber} ${talker.driverName}`}
          className="air-card radio"
          style={classStyle(talker.classColor)}
          data-slot="card"
          {...entrance}
        >
          <div className="air-solid radio-body">
            <span className="air-head radio-waves" data-slot="lamp">
              <svg viewBox="4 0 27 34" aria-hidden="true">
                <path d="M7 13a6 6 0 0 1 0 8M14 8a13 13 0 0 1 0 18M21 3a20 20 0 0 1 0 28" />
              </svg>
            </span>
            <NumberPlate carNumber={talker.carNumber} className="ses-no" />
            <div className="radio-who">
              <span className="radio-tag">
                <b className="air-say ses-label" data-slot="header">
                  {t('overlay.radio.tag')}
                </b>
                {talker.team && <TeamName team={talker.team} />}
              </span>
              <DriverName name={nameOf(talker)} room={NAME_PX} size={NAME_SIZE} />
            </div>
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** In what the label leaves. */
function TeamName({ team }: { team: string }) {
  const [place, room] = useRoomUpTo(NAME_PX, team);
  return (
    <span ref={place} className="radio-team">
      <FittedText text={team} room={room} slot="teamName" />
    </span>
  );
}

/**
 * Gives the present talker at once and the last one for LINGER_MS after the call ends. A new call
 * 400 ms after the last finds the card still up; after 700 ms it has gone and enters anew.
 */
function useRadioTalker(): Talker | null {
  const timers = usePausableTimers();
  const carIdx = useTopic('liveData', (live) => live.radioTransmitCarIdx);
  // The selector builds a new object on each run; comparing by content keeps equal ones from
  // restarting the effect below. No data and no car both end as null.
  const talking = useTopic('standings', ({ cars }) => talkerOf(carByIdx(cars, carIdx)), equal) ?? null;
  const [last, setLast] = useState<Talker | null>(null);
  useEffect(() => {
    if (talking) {
      setLast(talking);
      return;
    }
    // Cleared again if somebody talks before it fires, so an old timer can't wipe the new talker.
    const timer = timers.setTimeout(() => setLast(null), LINGER_MS);
    return () => timers.clearTimeout(timer);
  }, [talking, timers]);
  // The present talker wins over the remembered one, so a new voice shows without waiting for the
  // effect to store it.
  return talking ?? last;
}

function talkerOf(car: StandingsCar | null): Talker | null {
  if (!car) return null;
  const { custId, carNumber, driverName, team, classColor } = car;
  return { custId, carNumber, driverName, team, classColor };
}
