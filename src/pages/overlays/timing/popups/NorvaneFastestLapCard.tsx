/*
 * Draws a fastest lap for one league, with the lap number and the gain on the beaten time in a
 * small line. The outer component handles coming and going, keyed by the card's key alone; `Parts`
 * fills the card and leaves out the pieces that `useCardParts` doesn't grant. `fastestLapMeta`
 * builds the small line as plain text.
 */
import './norvaneFastestLap.css';
import { AnimatePresence, motion } from 'motion/react';
import { lapTimesApart } from '#common/race/laps.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NvStopwatchIcon } from '../../kit/norvane/NvIcons.tsx';
import { NvName } from '../../kit/norvane/NvName.tsx';
import { nvLapText } from '../../kit/norvane/nvText.ts';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useNvClassWord } from '../../kit/norvane/useNvClassWord.ts';
import type { FastestLapCard } from './fastestLapCard.ts';
import type { FastestLapLookProps } from './fastestLapLooks.ts';
import { useLapOf } from './useLapOf.ts';

/** A new fastest lap, and by how much it beats the last one. The words of this league are fixed. */
export function NorvaneFastestLapCard({ card }: FastestLapLookProps) {
  const entrance = useEntrance('moment');
  return (
    <AnimatePresence mode="wait">
      {card && (
        <motion.div key={card.key} className="air-card nv-fl" data-slot="card" {...entrance}>
          <Parts card={card} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** In the widest card, px. */
const NAME_PX = 270;

/**
 * Mounted only with a card, so its hooks never meet null. While the card leaves, it keeps the last
 * one it was given.
 */
function Parts({ card }: { card: FastestLapCard }) {
  const has = useCardParts('fastestLap');
  const lap = useLapOf(card);
  // It is the best of its class.
  const classWord = useNvClassWord()(card.className);
  // An empty text counts as absent: with the time switched off too, the whole time block is left
  // out.
  const meta = has('meta') ? fastestLapMeta(card, lap) : '';
  return (
    <>
      {has('icon') && <NvStopwatchIcon className="nv-fl-icon" />}
      <div className="nv-fl-who">
        <small>{['FASTEST LAP', classWord].filter(Boolean).join(' · ')}</small>
        <FittedText text={card.driverName} room={NAME_PX} size={27} className="" slot="driverName">
          <NvName name={card.driverName} />
        </FittedText>
      </div>
      {(has('time') || meta) && (
        <div className="nv-fl-time">
          {has('time') && <b>{nvLapText(card.timeSec)}</b>}
          {meta && <small>{meta}</small>}
        </div>
      )}
    </>
  );
}

/** "LAP 12 · −0.356" */
export function fastestLapMeta(
  { timeSec, prevSec = 0 }: Pick<FastestLapCard, 'timeSec' | 'prevSec'>,
  lap: number | null,
): string {
  // Reckoned from the times as they are read: 89.9994 and 89.7496 show as 89.999 and 89.750, so
  // the gain is 0.249, where the raw difference would round to 0.250.
  const gained = lapTimesApart(prevSec, timeSec);
  // Without `prevSec` the 0 stands in for it, and a gain that isn't above 0 is left out. With no
  // lap number either, the text is empty.
  return [lap !== null && `LAP ${lap}`, gained > 0 && `−${gained.toFixed(3)}`].filter(Boolean).join(' · ');
}
