/*
 * Shows the picture of a car, and a drawn outline with the car number as long as there is no
 * picture to show. The address comes from the scene config and the car, and useStableCarImage gets
 * it together with a key made from the car.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

/** The car as it is painted, or the shape of one with its number. */
export function PodiumLivery({ car }: { car: StandingsCar }) {
  const src = useSceneValue((config) => carAssetUrl(config, car));
  // Having no image and having BLANK_IMAGE are treated alike, since an empty picture would leave
  // the step without any sign of the car.
  const image = useStableCarImage(src, carImageKey(car));
  return (
    <div className="pd-car" data-slot="carImage">
      <i className="air-livery is-wall" />
      {image && image !== BLANK_IMAGE ? (
        <img src={image} alt="" draggable={false} />
      ) : (
        <svg viewBox="0 0 200 56" aria-hidden="true">
          <path d="M4 46c0-12 8-17 44-20L76 9c12-6 44-6 58 0l24 17c24 2 36 6 38 14v6z" />
          <circle cx="44" cy="44" r="11" />
          <circle cx="156" cy="44" r="11" />
          <text x="100" y="42" className="air-big" data-slot="carNumber">
            {car.carNumber}
          </text>
        </svg>
      )}
    </div>
  );
}
