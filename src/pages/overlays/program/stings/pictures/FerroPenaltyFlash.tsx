/*
 * Shows penalties one after another as lower thirds. `usePenaltyFlashes` decides which one is up,
 * given whether a flag is busy and how long a card holds; the card then looks up the car in the
 * live standings and falls back to what the penalty itself says. Here nothing is timed or queued.
 */
import './ferroSting.css';
import { AnimatePresence } from 'motion/react';
import { useOverlayName } from '../../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { ferroPenaltyLabel, ferroReasonLabel } from '../../../../logic/ferro/penaltyLabels.ts';
import { FerroCoverZone } from '../../../kit/ferro/FerroCoverZone.tsx';
import { FerroLowerThird } from '../../../kit/ferro/FerroLowerThird.tsx';
import { FerroFlagGlyph, FerroNameBlock } from '../../../kit/ferro/ferroPanelParts.tsx';
import type { FerroPenaltyFlashProps } from '../contracts.ts';
import texts from './texts.en.json' with { type: 'json' };
import { type PenaltyFlash, usePenaltyFlashes } from './usePenaltyFlashes.ts';

addTexts(texts);

/** A new penalty as a lower third; it waits while a flag has the place. */
export function FerroPenaltyFlash({ busy, holdMs }: FerroPenaltyFlashProps) {
  const flash = usePenaltyFlashes(busy, holdMs);
  // The zone stays mounted and is active while there is a flash. The key makes the next flash a
  // card of its own, and "wait" lets the old one finish leaving before the new one enters.
  return (
    <FerroCoverZone coverKey="ferro-penalty-lt" active={flash !== null}>
      <AnimatePresence mode="wait">{flash && <PenaltyCard key={flash.key} flash={flash} />}</AnimatePresence>
    </FerroCoverZone>
  );
}

function PenaltyCard({ flash: { carIdx, penalty } }: { flash: PenaltyFlash }) {
  const t = useTranslate();
  const nameOf = useOverlayName('flag-stings');
  const car = useTopic('standings', ({ cars }) => cars.find((one) => one.carIdx === carIdx));
  // A car that is missing from the standings still gets a name, from the penalty, but no team. A
  // flash without a penalty is labelled as the meatball flag, and with neither source the name is
  // empty.
  const named = car ?? { driverName: penalty?.driverName ?? '', team: null };
  const reason = ferroReasonLabel(penalty?.reason, t);
  return (
    <FerroLowerThird
      tone="penalty"
      topLine
      block={<FerroFlagGlyph />}
      side={
        <span className="ferro-sting-sanction">
          <b>{penalty ? ferroPenaltyLabel(penalty, t) : t('overlay.penalty.meatball')}</b>
          {reason && <small className="air-note">{reason}</small>}
        </span>
      }
    >
      <FerroNameBlock
        eyebrow={t('overlay.sting.ferro.penaltyCar', { num: car?.carNumber ?? penalty?.carNumber ?? '' })}
        name={nameOf(named).toUpperCase()}
        meta={named.team?.trim().toUpperCase() ?? ''}
      />
    </FerroLowerThird>
  );
}
