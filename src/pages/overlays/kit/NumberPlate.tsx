import './kit.css';
import { markPictureFailed, useFirstPicture } from './pictures.ts';

interface Props {
  carNumber: string;
  /** Pictures that may stand for the number: see `useNumberArt`. */
  art?: readonly string[];
  className?: string;
  slot?: string;
}

/** The number as it stands on the car's door. Its edge has the colour of the class, `--cls`. */
export function NumberPlate({ carNumber, art = [], className, slot = 'carNumber' }: Props) {
  const picture = useFirstPicture(art);
  const classes = ['air-plate', picture && 'has-art', className].filter(Boolean).join(' ');
  return (
    <span className={classes} data-slot={slot}>
      {picture ? (
        <img src={picture} alt={carNumber} draggable={false} onError={() => markPictureFailed(picture)} />
      ) : (
        <Digits text={carNumber} />
      )}
    </span>
  );
}

/** Plates are as wide as three digits. */
function Digits({ text }: { text: string }) {
  return text.length > 3 ? <span className="air-long-number">{text}</span> : text;
}
