import './driverCard.css';
import equal from 'fast-deep-equal';
import { AnimatePresence } from 'motion/react';
import { use, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useGapHistory } from '../../../logic/race/useGapHistory.ts';
import {
  driverCardLooks,
  driverCardShape,
  driverCardStyles,
  loadClassicCard,
  loadSponsorVideo,
} from './driverCardLooks.ts';
import { useCardCar } from './useCardCar.ts';
import { useDriverIntro } from './useDriverIntro.ts';

const noCars: readonly StandingsCar[] = [];

/** The card of the driver in the picture; a sponsor's clip may play beside it. */
export function LowerThird() {
  const themeId = useOverlayThemeId('driver-card');
  const car = useCardCar();
  const { position, finish, style, block, sponsorVideo } = useSceneValue(
    ({ driverCard }) => driverCard,
    equal,
  );
  const shape = driverCardShape(themeId, style);
  const SponsorVideo = sponsorVideo && themeId !== 'norvane' && lazyPage(loadSponsorVideo);
  // Only then it meets others.
  const isInTheWay = shape === 'rake' || position !== 'left';
  useCoverReport('driver-card', use(FrameRootContext), car !== null && isInTheWay);
  // Norvane's card can't be seen then, and comes afterwards.
  const isUnseen =
    useTopic('director', ({ replay }) => replay.state !== 'live', Object.is, themeId === 'norvane') ?? false;
  const isIntro = useDriverIntro(isUnseen ? null : (car?.carIdx ?? null));
  // Its place is wider than a card, and would meet what stands beside that.
  const [shown, setShown] = useState<Element | null>(null);
  useCoverReport('driver-intro', shown, isIntro);
  useCoverReport('driver-shown', shown, car !== null);
  const tellsGaps = themeId === 'ferro-signal';
  const field = useTopic('standings', ({ cars }) => cars, Object.is, tellsGaps) ?? noCars;
  const history = useGapHistory(field, tellsGaps);
  const load = driverCardLooks[themeId] ?? (shape === 'classic' ? null : driverCardStyles[shape]);

  function cardOf(shown: StandingsCar) {
    const Card = load && lazyPage(load);
    // A card of another style comes once the last one has left.
    const key = `${shown.carIdx} ${driverCardLooks[themeId] ? themeId : shape}`;
    if (Card) return <Card key={key} car={shown} history={history} />;
    const ClassicCard = lazyPage(loadClassicCard);
    return (
      <ClassicCard
        key={key}
        car={shown}
        tellsStory={themeFamily(themeId) === 'kelp'}
        hasSectors={block === 'sectors'}
      />
    );
  }
  return (
    <div className="driver-home" data-at={position} data-finish={finish}>
      {/* Seen after the card, which makes room for it. */}
      {SponsorVideo && <SponsorVideo show={car !== null} />}
      <div ref={setShown} className="driver-shown">
        {/* Stands still while cards come and go. */}
        <div>
          <AnimatePresence mode="wait">{car && cardOf(car)}</AnimatePresence>
        </div>
      </div>
    </div>
  );
}
