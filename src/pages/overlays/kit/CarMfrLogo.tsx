import './kit.css';
import { useCarLogoUrl } from '../../core/cars/carLogo.ts';
import type { CarMake } from '../../core/cars/carMakes.ts';
import { Picture } from './Picture.tsx';

interface Props {
  /** The simulator's number of the model. */
  carId: number | null | undefined;
  /** Written out where there is no logo. */
  fallback?: Pick<CarMake, 'name' | 'abbr'> | null;
  imgClass?: string;
  textClass?: string;
  slot?: string;
}

/** Who builds the car. */
export function CarMfrLogo({ carId, fallback, imgClass = 'pp-mfr-logo', textClass = 'pp-mfr', slot }: Props) {
  const logo = useCarLogoUrl(carId);
  return (
    <Picture sources={[logo]} className={imgClass} alt={fallback?.name ?? 'Manufacturer'} data-slot={slot}>
      {fallback && (
        <span className={textClass} data-slot={slot}>
          {fallback.abbr}
        </span>
      )}
    </Picture>
  );
}
