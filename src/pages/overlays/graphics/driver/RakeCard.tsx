/*
 * Gathers the data of one driver for `BladeCard`, which does the drawing, and wraps it in a clip
 * that wipes it away on leaving. Session state is spread into the card's props, and the field's
 * cars go along so that lap times can be compared.
 */
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { pitsAreNews } from '#common/race/raceStates.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { sameCars } from '../../../logic/race/sameCars.ts';
import { BladeCard } from '../../timing/grid/blade/BladeCard.tsx';
import { useCardCarImage, useCardStats } from './cardPieces.tsx';
import { StatFigure } from './cardStats.tsx';

/** As many as stand below the running order; in the pits the card says so in place of the last one. */
const MOST_STATS = 4;
const wipe = { duration: 0.2, ease: [0.7, 0, 0.84, 0] } as const;

/** The driver as leaning planes. Stands at once, and is wiped away. */
export function RakeCard({ car }: { car: StandingsCar }) {
  const scene = useSceneMotion();
  const { showCar, carScale } = useSceneValue(({ driverCard }) => driverCard, equal);
  const timeDecimals = useSceneValue(lapTimeDecimals);
  const image = useCardCarImage(car);
  const name = useOverlayName('driver-card')(car);
  // Compared by content, as the selector makes a new object each time.
  const race = useTopic(
    'session',
    ({ sessionKind, racePhase }) => ({
      isQual: sessionKind === 'qualifying',
      pitLive: pitsAreNews(car, sessionKind, racePhase),
    }),
    equal,
  );
  // The number is taken out before the cut, so it doesn't use up one of the four. `Number(true)`
  // is 1: with the car on pit road and `pitLive` true, three are left.
  const stats = useCardStats(car)
    .filter(({ key }) => key !== 'num')
    .slice(0, MOST_STATS - Number(car.onPitRoad && race?.pitLive));
  // Only changes in the fields of `sameBests` count here, so other fields in this list may lag
  // behind. Current data of the driver comes from `car`.
  const fieldCars = useTopic('standings', ({ cars }) => cars, sameBests) ?? [];
  // The negative insets keep 20 px above and below and 40 px to the right from being cut off. On
  // leaving, the left inset grows from 0 to 100 %, so the card vanishes from left to right.
  return (
    <motion.div
      className="driver-rake"
      initial={false}
      animate={{ clipPath: 'inset(-20px -40px -20px 0%)' }}
      exit={{ clipPath: 'inset(-20px -40px -20px 100%)', transition: scene.transition(wipe) }}
    >
      <BladeCard
        car={car}
        name={name}
        team={car.team}
        classColor={car.classColor}
        carImage={showCar ? image : null}
        carScale={carScale}
        stats={stats.map((stat) => ({ key: stat.key, node: <StatFigure stat={stat} /> }))}
        fieldCars={fieldCars}
        timeDecimals={timeDecimals}
        {...race}
      />
    </motion.div>
  );
}

/** The card only compares lap times. */
const sameBests = sameCars(['bestLapTimeSec', 'carFlag']);
