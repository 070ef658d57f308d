/*
 * Draws one class of the podium as three steps, with the second on the left, the winner in the
 * middle and the third on the right. The block goes through the steps in that fixed order and
 * gives each card its car, its index and a finished result text. The card looks up its widths and
 * letter sizes in tables by arrangement, and most of them also differ between the winner and the
 * others. Texts whose length is not known beforehand go through FittedText with the room they
 * have.
 */
import { motion, type Transition } from 'motion/react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import type { PodiumGroup } from '../../../logic/boards/podiumGroups.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { AlikeDriverCell } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { LETTERS_BY_NAME, useClassWord } from '../../kit/useClassWord.ts';
import { PodiumLivery } from './PodiumLivery.tsx';
import type { Arrangement } from './podiumPages.ts';

interface BlockProps {
  group: PodiumGroup;
  arrangement: Arrangement;
  /**
   * True when the whole podium has more than one class, even if this page shows a single one.
   */
  hasHeading: boolean;
  /**
   * Bound to this group by the parent, so the place from 0 is enough. It gives an empty text where
   * the group has no such car.
   */
  resultOf: (index: number) => string;
}

/** The steps from left to right. */
const STEPS = [1, 0, 2];

/** The first three of a class, each on a step. */
export function PodiumClassBlock({ group, arrangement, hasHeading, resultOf }: BlockProps) {
  const t = useTranslate();
  const classStyleOf = useClassStyle();
  return (
    <section className="pd-block" style={classStyleOf(group.classColor)}>
      {arrangement !== 'single' && <i className="air-livery is-wall pd-wall" />}
      {STEPS.map((index) => {
        // A class with two cars has nothing at index 2. The empty div takes that step, so that
        // there are still three and the winner's stays the middle one.
        const car = group.cars[index];
        return car ? (
          <PodiumCard
            key={car.carIdx}
            car={car}
            index={index}
            result={resultOf(index)}
            arrangement={arrangement}
          />
        ) : (
          <div key={`step-${index}`} />
        );
      })}
      {hasHeading && (
        <h2 className="air-solid pd-class">
          <FittedText text={classLabel(group.className, t)} room={560} size={26} className="air-say" />
        </h2>
      )}
    </section>
  );
}

/** Px for the words on a step: of the winner, and of the others. */
const rooms = { single: [336, 384], pair: [410, 410], trio: [318, 318], square: [190, 190] } as const;
/**
 * Letter sizes in the same order, the winner first. The team name is drawn at 0.62 of them: on a
 * single board 50 gives 31 for the second and the third.
 */
const sizes = { single: [52, 50], pair: [40, 35], trio: [30, 30], square: [28, 28] } as const;

/** Beside the class, or the number: each language has another word for the winner. */
const winnerRooms = { single: 200, pair: 260, trio: 126, square: 104 } as const;
/**
 * The letter size that goes with that room. The gaps of the second and the third are not fitted
 * and need neither table.
 */
const winnerSizes = { single: 30, pair: 22, trio: 22, square: 18 } as const;

/** Of the class beside the result; the heading has it whole. */
const classLetters = { single: 12, pair: 12, trio: 12, square: LETTERS_BY_NAME } as const;
/**
 * Px for the class chip. The entry for single completes the table for each arrangement; a card
 * that stands single shows the number plate instead of the chip.
 */
const classRooms = { single: 110, pair: 110, trio: 110, square: 66 } as const;

interface CardProps {
  car: StandingsCar;
  /** From 0, the winner. */
  index: number;
  /**
   * Ready to draw: the word for the winner or leader, or what separates this car from him.
   */
  result: string;
  arrangement: Arrangement;
}

function PodiumCard({ car, index, result, arrangement }: CardProps) {
  // The delay below is made from (2 - index) * 0.25, which is 0 for the third, 0.25 for the second
  // and 0.5 for the winner, so the cards build up towards him.
  const scene = useSceneMotion();
  // The hook returns a function, which is applied to the class name at once. If no word comes out,
  // the card falls back to the number plate.
  const classWord = useClassWord(classLetters[arrangement])(car.className);
  // The setting alone is not enough: a team name that is missing or holds only spaces leaves the
  // line out.
  const showTeam = useSceneValue((config) => config.podium.showTeam);
  const isFirst = index === 0;
  // Takes the same side out of both tables. In a pair the winner gets room 410 and size 40, the
  // others 410 and 35. The cast is needed because map returns a list of any length to the type
  // checker, not two numbers.
  const [room, size] = [rooms[arrangement], sizes[arrangement]].map((of) => of[isFirst ? 0 : 1]) as [
    number,
    number,
  ];
  const chosenName = useOverlayName('podium');
  return (
    <motion.article
      className="pd-card"
      data-place={index + 1}
      data-slot={isFirst ? 'winnerSlot' : 'slot'}
      initial={motionReduced() ? { opacity: 0 } : { opacity: 0, y: 40 }}
      animate={{ opacity: 1, y: 0 }}
      transition={scene.transition<Transition>({
        duration: 0.5,
        ease: [0.16, 1, 0.3, 1],
        delay: scene.stagger((2 - index) * 0.25),
      })}
    >
      <PodiumLivery car={car} />
      <div className={isFirst ? 'air-point pd-step' : 'air-solid pd-step'}>
        <b className="air-big pd-place" data-slot="position">
          {index + 1}
        </b>
        <div className="pd-who">
          <AlikeDriverCell of={arrangement} car={car} chosen={chosenName(car)} size={size} />
          {showTeam && car.team?.trim() && (
            <FittedText text={car.team} room={room} size={size * 0.62} className="pd-team" slot="teamName" />
          )}
          <p className="pd-result">
            {arrangement === 'single' || !classWord ? (
              <NumberPlate carNumber={car.carNumber} />
            ) : (
              <span className="air-chip" data-slot="classChip">
                <FittedText text={classWord} room={classRooms[arrangement]} size={20} className="" />
              </span>
            )}
            {isFirst ? (
              <FittedText
                text={result}
                room={winnerRooms[arrangement]}
                size={winnerSizes[arrangement]}
                className="air-say"
                slot="gap"
              />
            ) : (
              <span className="air-big" data-slot="gap">
                {result}
              </span>
            )}
          </p>
        </div>
      </div>
    </motion.article>
  );
}
