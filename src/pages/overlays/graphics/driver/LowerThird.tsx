import './driverCard.css';
import { AnimatePresence } from 'motion/react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { themeFamily } from '../../../../common/domain/themes/lookup.ts';
import { lazyPage } from '../../../core/lib/lazyPage.ts';
import { useOverlayThemeId } from '../../../core/lib/useOverlayThemeId.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ClassicCard } from './ClassicCard.tsx';
import { DriverCardSponsorVideo } from './DriverCardSponsorVideo.tsx';
import { driverCardLooks, leagueCardThemes } from './driverCardLooks.ts';
import { PylonPlate } from './PylonPlate.tsx';
import { RakeCard } from './RakeCard.tsx';
import { RoadCard } from './RoadCard.tsx';
import { useCardCar } from './useCardCar.ts';
import { useSectorBests } from './useSectorBests.ts';

/** The card of the driver in the picture; a sponsor's clip may play beside it. */
export function LowerThird() {
  const themeId = useOverlayThemeId('driver-card');
  const car = useCardCar();
  const { position, finish, style } = useSceneValue(({ driverCard }) => driverCard);
  const isSectors = useSceneValue(({ driverCard }) => driverCard.block === 'sectors');
  const sectorBests = useSectorBests(isSectors);
  const isNorvane = themeId === 'norvane';

  function cardOf(shown: StandingsCar) {
    const look = driverCardLooks[themeId];
    if (look) {
      const Look = lazyPage(look);
      return <Look key={shown.carIdx} car={shown} />;
    }
    const shape = leagueCardThemes.has(themeId) ? 'classic' : style;
    if (shape === 'pylon-plate') return <PylonPlate key={shown.carIdx} car={shown} />;
    if (shape === 'road') return <RoadCard key={shown.carIdx} car={shown} />;
    if (shape === 'rake') return <RakeCard key={shown.carIdx} car={shown} />;
    return (
      <ClassicCard
        key={shown.carIdx}
        car={shown}
        tellsStory={themeFamily(themeId) === 'kelp'}
        sectorBests={isSectors ? sectorBests : null}
      />
    );
  }
  return (
    <div className="driver-home" data-at={position} data-finish={finish}>
      <AnimatePresence mode="wait">{car && cardOf(car)}</AnimatePresence>
      {!isNorvane && <DriverCardSponsorVideo show={car !== null} />}
    </div>
  );
}
