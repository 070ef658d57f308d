import { type ReactNode, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { BLANK_IMAGE, carAssetUrl } from '../../../core/cars/carImage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { markPictureFailed, useFirstPicture } from '../../kit/pictures.ts';

interface Props {
  car: StandingsCar;
  className?: string;
  /** Stands in for a picture that can't be had. */
  children?: ReactNode;
}

/** The car as it is painted. It fades in when it has loaded, which may take a while for a new paint. */
export function CarPicture({ car, className = '', children }: Props) {
  const source = useSceneValue((config) => carAssetUrl(config, car));
  const src = useFirstPicture([source === BLANK_IMAGE ? null : source]);
  const [loaded, setLoaded] = useState('');
  if (!src) return children;
  return (
    <img
      className={`gs-car ${className}`}
      src={src}
      alt=""
      draggable={false}
      data-slot="carImage"
      data-loaded={loaded === src ? '' : undefined}
      onLoad={() => setLoaded(src)}
      onError={() => markPictureFailed(src)}
    />
  );
}

/** Loads the pictures of the cars that come next. */
export function NextCars({ cars }: { cars: readonly StandingsCar[] }) {
  return (
    <div hidden>
      {cars.map((car) => (
        <CarPicture key={car.carIdx} car={car} />
      ))}
    </div>
  );
}
