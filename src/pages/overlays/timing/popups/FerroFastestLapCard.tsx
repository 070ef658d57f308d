/*
 * Draws a fastest lap as a purple lower third inside a cover zone. The zone is active only while
 * there is a card and `useForcedShow` doesn't hold; the card itself is drawn in both cases. Its
 * key joins the card's key and time, so a change of either brings in a new lower third, and
 * `mode="wait"` lets the old one leave first.
 */
import './popups.css';
import { AnimatePresence } from 'motion/react';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FerroCoverZone } from '../../kit/ferro/FerroCoverZone.tsx';
import { FerroLowerThird } from '../../kit/ferro/FerroLowerThird.tsx';
import { FerroNameBlock } from '../../kit/ferro/ferroPanelParts.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { FastestLapMark } from '../touringCar/FastestLapMark.tsx';
import type { FastestLapLookProps } from './fastestLapLooks.ts';
import { useLapOf } from './useLapOf.ts';

/** A new fastest lap in the place of the driver's card, which makes room. */
export function FerroFastestLapCard({ card }: FastestLapLookProps) {
  const t = useTranslate();
  const forced = useForcedShow();
  const nameOf = useOverlayName('fastest-lap');
  const decimals = useSceneValue(lapTimeDecimals);
  // The hooks run before the check for a card, so this one is given null as well. While the lap is
  // null, the block holds the mark alone.
  const lap = useLapOf(card);
  // It is the best of its class.
  const classWord = useClassWord();
  // Number 7 of "Sample Team" gives "#7 · SAMPLE TEAM"; a missing or blank team leaves "#7".
  // Without a card this is null, but then nothing reads it.
  const about = card && [`#${card.carNumber}`, card.team?.trim().toUpperCase()].filter(Boolean).join(' · ');
  return (
    <FerroCoverZone
      coverKey="ferro-fastest-lt"
      active={card !== null && !forced}
      className="ferro-foot ferro-fastest"
    >
      <AnimatePresence mode="wait">
        {card && (
          <FerroLowerThird
            key={`${card.key} ${card.timeSec}`}
            tone="purple"
            topLine
            block={
              <>
                <FastestLapMark />
                {lap !== null && <b>{t('overlay.fastestLap.ferro.lap', { n: lap })}</b>}
              </>
            }
            side={<b className="air-big">{formatLapTime(card.timeSec, decimals)}</b>}
            sideKind="end"
          >
            <FerroNameBlock
              eyebrow={[t('overlay.fastestLap.title'), classWord(card.className)].filter(Boolean).join(' · ')}
              name={nameOf(card).toUpperCase()}
              meta={about ?? ''}
            />
          </FerroLowerThird>
        )}
      </AnimatePresence>
    </FerroCoverZone>
  );
}
