/*
 * Fills the place of a camera without a picture with the best thing at hand for its driver. Photo
 * and car picture go to useFirstPicture in order of preference, and one that fails to load is
 * marked as failed. Without a usable picture the number plate is left, or the offline words if
 * there is no number.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { BLANK_IMAGE, carAssetUrl } from '../../../core/cars/carImage.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { Digits } from '../../kit/NumberPlate.tsx';
import { markPictureFailed, useFirstPicture } from '../../kit/pictures.ts';

interface Props {
  mode: 'photo' | 'car';
  custId: number;
  car?: StandingsCar | undefined;
}

/** Stands for a driver whose camera has no picture: the photo, the car, or its number. */
export function CamFallback({ mode, custId, car }: Props) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const profile = profileOf(useDriverProfiles(), custId);
  const carUrl = useSceneValue((config) => (car ? carAssetUrl(config, car) : null));
  // Mode 'car' never tries the photo, while in mode 'photo' the car's picture is still the second
  // choice.
  const photo = mode === 'photo' ? headshotUrl(custId, profile?.photoHash) : null;
  // The blank image is an address like any other, so it has to become null here, or it would win
  // over the plate.
  const picture = useFirstPicture([photo, carUrl === BLANK_IMAGE ? null : carUrl]);
  if (picture) {
    return (
      <div className="air-livery is-wall dcam-fb" data-kind={picture === photo ? 'photo' : 'car'}>
        <img src={picture} alt="" draggable={false} onError={() => markPictureFailed(picture)} />
      </div>
    );
  }
  return (
    <div className="dcam-fb" data-kind="plate" style={car && classStyle(car.classColor)}>
      {car?.carNumber ? (
        <span className="air-plate dcam-fb-plate">
          <Digits text={car.carNumber} sign="#" />
        </span>
      ) : (
        <span className="dcam-off">{t('overlay.driverCam.offline')}</span>
      )}
    </div>
  );
}
