/*
 * Shows a tyre compound as a picture, with its label as the text that stands in when the picture
 * can't be had.
 */
import './kit.css';
import { tyreCompoundInfo } from '../../core/cars/tyreCompound.ts';
import { Picture } from './Picture.tsx';

interface Props {
  /** The letter that the simulator gives. */
  code: string | null | undefined;
  className?: string;
  slot?: string;
}

/** The compound that the car is on. */
export function TyreChip({ code, className, slot }: Props) {
  const compound = tyreCompoundInfo(code);
  // A code without a known compound leaves no empty chip in the row.
  if (!compound) return null;
  const { tone, label, url } = compound;
  return (
    <span
      className={className ? `tyre-chip ${className}` : 'tyre-chip'}
      data-compound={tone}
      data-slot={slot}
      title={label}
    >
      <Picture sources={[url]} className="tyre-ic" alt={label}>
        {label}
      </Picture>
    </span>
  );
}
