/*
 * Shows up to three pictures of one driver and reports how many there are through `onCount`.
 * Camera, photo and car each have their own switch in `media`, and each counts only once it has
 * something to show.
 */
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PositionChart } from '#common/domain/scene/positionChart.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';

interface Props {
  car: StandingsCar;
  media: PositionChart['media'];
  /** How many of them can be seen. */
  onCount: (count: number) => void;
}

/** The driver, his camera and his car, as far as there are pictures. */
export function MediaBay({ car, media, onCount }: Props) {
  // The camera frame is mounted as soon as the switch is on, since it is the frame that reports
  // going online. Until then it does not count.
  const [isCamLive, setCamLive] = useState(false);
  const profile = profileOf(useDriverProfiles(), car.custId);
  const photo = useFirstPicture([media.photo ? headshotUrl(car.custId, profile?.photoHash) : null]);
  const carSrc = useSceneValue((config) => carAssetUrl(config, car));
  const drawn = useStableCarImage(carSrc, carImageKey(car));
  const carImage = media.carRender && drawn !== BLANK_IMAGE ? drawn : null;
  // `media.cam` is asked again because `isCamLive` may keep its last value after the frame is
  // gone. A live camera and a photo without a car image make 2.
  const count = [media.cam && isCamLive, photo, carImage].filter(Boolean).length;
  // Runs again whenever `onCount` is a new function, so a parent that stores the count should pass
  // a stable one.
  useEffect(() => onCount(count), [count, onCount]);
  return (
    <div className="pch-bay">
      {media.cam && <DriverCamFrame custId={car.custId} collapse widthPx={320} onOnlineChange={setCamLive} />}
      {photo && <Picture sources={[photo]} className="air-livery is-wall pch-photo" data-slot="headshot" />}
      {carImage && (
        <div className="air-livery is-wall pch-car" data-slot="carImage">
          <img src={carImage} alt="" draggable={false} />
        </div>
      )}
    </div>
  );
}
