import './popupTexts.ts';
import { fastestSectorHead } from '../../../../common/race/cueContent.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useForcedShow } from '../../../core/lib/useForcedShow.ts';
import { useTranslate } from '../../../core/lib/useTranslate.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFastestSectorEvents } from '../../../logic/shared/fastestSectorTracker.ts';
import { cuedCardKey } from './fastestLapCard.ts';
import { MomentCard } from './MomentCard.tsx';
import {
  type FastestSectorCard,
  sampleSector,
  sectorCard,
  useFastestSectorQueue,
} from './useFastestSectorQueue.ts';

const noCars: [] = [];

/** Announces each new fastest sector. */
export function FastestSector() {
  const t = useTranslate();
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
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const queued = useFastestSectorQueue(cars);
  const newest = fastestSectorHead(useFastestSectorEvents());
  if (!forced && on) {
    return {
      card: newest && sectorCard(newest, cars, cuedCardKey(shot)),
      cardKey: `cue-${shot}-${newest?.id}`,
    };
  }
  const card = forced ? sampleSector : announces ? queued : null;
  return { card, cardKey: String(card?.key) };
}
