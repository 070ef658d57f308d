/*
 * Renders an SVG filter that recolours a photo by its brightness, either between two colours or
 * through a multiplied tint. Both ways end within the alpha of the source, so transparent parts of
 * a photo stay transparent.
 */
import type { DriverPhotoElement } from '#common/document/format/elements.ts';
import { clamp } from '#common/lib/clamp.ts';
import { plainColourCss } from './colourCss.ts';

interface Props {
  /** By which the photo's own style names the filter. */
  id: string;
  treatment: NonNullable<DriverPhotoElement['treatment']>;
}

/** Gives photos from different places one look: two colours for all tones, or a tint over them. */
export function PhotoTreatmentFilter({ id, treatment }: Props) {
  // The matrix writes luminance into alpha, and `in` keeps that share of the light colour over the
  // dark one. Black gives the dark colour, white the light one, and a grey of 0.5 half of each.
  if (treatment.kind === 'duotone') {
    return (
      <filter id={id} colorInterpolationFilters="sRGB">
        <feColorMatrix values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  0.2126 0.7152 0.0722 0 0" result="lum" />
        <feFlood style={{ floodColor: plainColourCss(treatment.dark) }} result="dark" />
        <feFlood style={{ floodColor: plainColourCss(treatment.light) }} result="light" />
        <feComposite in="light" in2="lum" operator="in" result="lightPart" />
        <feComposite in="lightPart" in2="dark" operator="over" result="duo" />
        <feComposite in="duo" in2="SourceAlpha" operator="in" />
      </filter>
    );
  }
  // Weighs the tinted photo against the original: 0.3 gives 0.3 and 0.7. Clamping keeps both
  // weights from going negative.
  const share = clamp(treatment.amount, 0, 1);
  return (
    <filter id={id} colorInterpolationFilters="sRGB">
      <feColorMatrix type="saturate" values="0" result="grey" />
      <feFlood style={{ floodColor: plainColourCss(treatment.color) }} result="tint" />
      <feBlend in="tint" in2="grey" mode="multiply" result="tinted" />
      <feComposite in="tinted" in2="SourceAlpha" operator="in" result="tintedA" />
      <feComposite
        in="tintedA"
        in2="SourceGraphic"
        operator="arithmetic"
        k1={0}
        k2={share}
        k3={1 - share}
        k4={0}
      />
    </filter>
  );
}
