import { type ReactNode, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { BLANK_IMAGE, carAssetUrl } from '../../../core/cars/carImage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

interface Props {
  car: StandingsCar;
  className?: string;
  /** Stands in for a picture that can't be had. */
  children?: ReactNode;
}

/** The car as it is painted. It fades in when it has loaded, which may take a while for a new paint. */
export function CarPicture({ car, className = '', children }: Props) {
  const src = useSceneValue((config) => carAssetUrl(config, car));
  const [tried, setTried] = useState({ src: '', ok: false });
  const isTried = tried.src === src;
  if (src === BLANK_IMAGE || (isTried && !tried.ok)) return children;
  return (
    <img
      className={`gs-car ${className}`}
      src={src}
      alt=""
      draggable={false}
      data-slot="carImage"
      data-loaded={isTried ? '' : undefined}
      onLoad={() => setTried({ src, ok: true })}
      onError={() => setTried({ src, ok: false })}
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
