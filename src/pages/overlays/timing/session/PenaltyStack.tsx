/*
 * Draws penalties as a stack of cards, each with the number, the name and the reason for its flag.
 * The events come first and the cue last, unless a sample replaces them all. StackPlace puts each
 * card at its index times STEP_PX, so the others move up when an older one leaves. AnimatePresence
 * lets the leaving card play its exit first, which relies on keys that stay with their card.
 */
import './session.css';
import './penalty.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import type { CarFlag } from '#common/domain/enums.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import type { PenaltyLookProps } from './penaltyLooks.ts';
import { StackPlace } from './StackPlace.tsx';
import { MOST_PENALTIES } from './usePenaltyEvents.ts';

/**
 * Keyed by the whole of CarFlag, so a new flag does not compile until it has a text. With none
 * there is no flag image, and the reason gets 178 px instead of 118.
 */
const flagKeys: Readonly<Record<CarFlag, string>> = {
  none: 'overlay.penalty.endOfLine',
  black: 'overlay.penalty.blackFlag',
  meatball: 'overlay.penalty.meatball',
  warning: 'overlay.penalty.warning',
  dsq: 'overlay.penalty.disqualified',
  blue: 'overlay.penalty.blueFlag',
};

/** From head to head. */
const STEP_PX = 68;
/**
 * Room and letter size handed to AlikeDriverName for the names of the whole stack.
 */
const NAME_PX = 206;
const NAME_SIZE = 30;

/** One card below the other, the newest last. */
export function PenaltyStack({ events, cue, sample }: PenaltyLookProps) {
  const t = useTranslate();
  const chosenName = useOverlayName('penalty');
  const entrance = useEntrance('penalty');
  // The cue is added before the cut and stands last, so a full stack gives up its oldest event and
  // not the cue. The third card then stands at 2 × 68 = 136 px.
  const cards = sample ? [sample] : [...events, ...(cue ? [cue] : [])].slice(-MOST_PENALTIES);
  return (
    <div className="penalties">
      <AnimatePresence>
        {cards.map((card, index) => (
          <StackPlace key={card.key} y={index * STEP_PX} className="penalty-place">
            <FrameCover overlay="penalty" />
            <motion.div {...entrance} exit={{ opacity: 0, scale: 0.98, y: -10 }}>
              <div className="air-card penalty" data-flag={card.flag} data-slot="card">
                <div className="air-solid penalty-body">
                  <NumberPlate carNumber={card.carNumber} className="ses-no" />
                  <AlikeDriverName
                    of="penalties"
                    car={card}
                    chosen={chosenName(card)}
                    room={NAME_PX}
                    size={NAME_SIZE}
                  />
                  <div className="air-head penalty-why" data-slot="header">
                    {card.flag !== 'none' && (
                      <i className="air-flag" data-flag={card.flag} data-slot="flagImage" />
                    )}
                    <div>
                      <FittedText
                        text={t('overlay.penalty.tag')}
                        room={130}
                        className="air-say"
                        slot="headerTitle"
                      />
                      <FittedText
                        text={t(flagKeys[card.flag])}
                        room={card.flag === 'none' ? 178 : 118}
                        size={20}
                        className="air-say"
                        slot="reason"
                      />
                    </div>
                  </div>
                </div>
              </div>
            </motion.div>
          </StackPlace>
        ))}
      </AnimatePresence>
    </div>
  );
}
