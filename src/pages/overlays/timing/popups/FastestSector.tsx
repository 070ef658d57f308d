/*
 * Announces fastest sectors on the same common card as the fastest lap. useShownSector chooses the
 * card from a sample, the newest event on a cue, or the queue, and gives a key with it.
 * FastestSector passes both on and adds the label of the sector.
 */
import './popupTexts.ts';
import { fastestSectorHead } from '#common/race/cardContent.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useFastestSectorEvents } from '../../../logic/race/fastestSectorTracker.ts';
import { eventCard } from './eventCard.ts';
import { cuedCardKey } from './fastestLapCard.ts';
import { type FastestSectorCard, sampleSector } from './fastestSectorCard.ts';
import { MomentCard } from './MomentCard.tsx';
import { useFastestSectorQueue } from './useFastestSectorQueue.ts';

/** Announces each new fastest sector. */
export function FastestSector() {
  const t = useTranslate();
  // Sectors are counted from 0 in the card and from 1 on screen: a sectorNum of 0 reads S1.
  const { card, cardKey } = useShownSector();
  return (
    <MomentCard
      overlayKey="fastest-sector"
      cardKey={cardKey}
      title={t('overlay.fastestSector.title')}
      sector={card ? `S${card.sectorNum + 1}` : undefined}
      card={card}
    />
  );
}

function useShownSector(): { card: FastestSectorCard | null; cardKey: string } {
  const forced = useForcedShow();
  const { on, shot } = useFrameCue();
  const announces = useSceneValue(({ popups }) => popups.fastestSector);
  const queued = useFastestSectorQueue();
  const newest = fastestSectorHead(useFastestSectorEvents());
  // A cue shows the newest sector whether or not announcements are on, but forcing goes before it.
  // With no event yet the card stays empty; a new event or a new shot changes the key.
  if (!forced && on) {
    return {
      card: newest && eventCard(newest, cuedCardKey(shot)),
      cardKey: `cue-${shot}-${newest?.id}`,
    };
  }
  // The queue is followed at all times, but its card is passed on only if the scene announces
  // sectors.
  const card = forced ? sampleSector : announces ? queued : null;
  return { card, cardKey: String(card?.key) };
}
