/*
 * Draws a small panel that names the car on screen, with its number, surname, make, a camera label
 * and, if switched on, a sponsor strip and a camera window. `OnboardBug` picks the car and sees to
 * entering and leaving, while `Bug` can rely on having one. The hooks of `Bug` therefore run only
 * while a car is shown. `SponsorBay` finds its own data by `custId` and may still draw nothing.
 */
import './bugs.css';
import './driverTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { use } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { useNameIn } from '../../../core/drivers/useDriverCode.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { DriverSponsorStrip } from '../../kit/DriverSponsorStrip.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useDriverSponsors } from '../../kit/useDriverSponsors.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { ZebCamWindow } from '../../kit/ZebCamWindow.tsx';
import { sponsorBayMark } from './sponsorBayMark.ts';
import { useCardCar } from './useCardCar.ts';

/**
 * Handed on unscaled, together with `camSizePct`; no size is worked out here.
 */
const CAM_HEIGHT = 316;

/** Whose car the picture is taken from. */
export function OnboardBug() {
  const car = useCardCar();
  const entrance = useEntrance('fromLeft');
  // Stands outside the null check because a hook has to run on every render; the last argument
  // tells whether a car is there.
  useCoverReport('onboard-bug', use(FrameRootContext), car !== null);
  // The key is the car's index, so another car is another element, and `wait` holds it back until
  // the old one has gone. New data for the same car keeps the element and doesn't replay the
  // entrance.
  return (
    <AnimatePresence mode="wait">
      {car && (
        <motion.div key={car.carIdx} className="onboard" {...entrance}>
          <Bug car={car} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

function Bug({ car }: { car: StandingsCar }) {
  const t = useTranslate();
  const surnameOf = useNameIn('surname');
  const classStyle = useClassStyle();
  const { label, showNumberArt, showMake, showSponsor, showCam, camSizePct } = useSceneValue(
    ({ onboardBug }) => onboardBug,
    equal,
  );
  const isZeb = useOverlayThemeId('onboard-bug') === 'zeb';
  // The hook gives a function that is called at once with the car. The setting goes in as
  // `enabled`, as calling the hook conditionally would break the order of hooks.
  const art = useNumberArt({ withBuiltIn: true, enabled: showNumberArt })(car);
  // A label of nothing but spaces is trimmed away and gives place to the translated text.
  return (
    <>
      <div
        className="air-card onboard-bug"
        style={classStyle(car.classColor)}
        data-race-flag={useRaceFlag()}
        data-slot="panel"
      >
        <div className="air-solid" data-slot="header">
          <NumberPlate carNumber={car.carNumber} art={art} />
          <DriverName name={surnameOf(car.driverName).toUpperCase()} room={230} size={34} />
          {showMake && <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} slot="make" />}
        </div>
        <div className="air-head">
          <span className="air-say" data-slot="cameraLabel">
            {label.trim() || t('overlay.onboardBug.label')}
          </span>
          {showSponsor && <SponsorBay custId={car.custId} />}
        </div>
      </div>
      {isZeb && showCam && (
        <ZebCamWindow custId={car.custId} baseHeightPx={CAM_HEIGHT} sizePct={camSizePct} />
      )}
    </>
  );
}

function SponsorBay({ custId }: { custId: number }) {
  const pick = useDriverSponsors(custId);
  // The selector builds a new object at each call, so it is compared by content; by identity it
  // would look changed every time.
  const { partners, rotates } = useSceneValue(
    (config) => ({
      partners: config.partners,
      rotates: config.driverSponsors.rotation.mode === 'rotate',
    }),
    equal,
  );
  const { logo, bay } = sponsorBayMark(pick, rotates, partners);
  const ground = useSponsorBay(logo, bay);
  // Has to come after the hooks above, as `pick` can turn from null to a value while this is
  // mounted.
  if (!pick) return null;
  return (
    <div className="onboard-sponsor" data-bay={ground === 'light' ? 'light' : undefined} data-slot="sponsor">
      <DriverSponsorStrip custId={custId} />
    </div>
  );
}
