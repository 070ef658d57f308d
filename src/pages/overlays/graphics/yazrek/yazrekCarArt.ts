import { BLANK_IMAGE, carAssetUrl } from '../../../core/cars/carImage.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFirstPicture } from '../../kit/pictures.ts';

/** The picture of the car that the driver races today; null without one, or when it can't be had. */
export function useYazrekCarArt(custId: number | undefined, wanted: boolean): string | null {
  const overrides = useSceneValue((config) => config.carRenderOverrides);
  const address = useTopic(
    'standings',
    ({ cars }) => {
      const car = cars.find((one) => one.custId > 0 && one.custId === custId);
      return car ? carAssetUrl({ carRenderOverrides: overrides }, car) : null;
    },
    Object.is,
    wanted && custId !== undefined,
  );
  return useFirstPicture([address === BLANK_IMAGE ? null : address]);
}
