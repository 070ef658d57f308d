import './kit.css';
import { Picture } from './Picture.tsx';

interface Props {
  carNumber: string;
  /** Pictures that may stand for the number: see `useNumberArt`. */
  art?: readonly string[];
  className?: string;
  slot?: string;
}

/** The number as it stands on the car's door. Its edge has the colour of the class, `--cls`. */
export function NumberPlate({ carNumber, art = [], className, slot = 'carNumber' }: Props) {
  return (
    <span className={className ? `air-plate ${className}` : 'air-plate'} data-slot={slot}>
      <Picture sources={art} className="air-plate-art" alt={carNumber}>
        {carNumber}
      </Picture>
    </span>
  );
}
