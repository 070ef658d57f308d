/*
 * Draws a badge with the colour and letter of the compound that the selected car is on. The
 * compound is read live, tyreLook turns it into a look, and the element's own style has its say on
 * corners and lettering.
 */
import type { CSSProperties } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';
import { selectorTopics } from './selectorTopics.ts';
import { tyreLetterPx, tyreLook } from './tyreColours.ts';

/** The compound that a car is on, as a badge. */
export function TyreElement(props: ElementProps<'tyre'>) {
  const { el } = props;
  const { shape, showLabel, fallback, labelInk } = { ...elementDefaults.tyre, ...el };
  // No car and no compound both become null.
  const compound = useLiveValue(
    selectorTopics(el.car),
    (context) => selectCar(el.car, context)?.tyreCompound ?? null,
  );
  const { box, themed, layers } = useElementBox(props);
  const { colour, ink, letter } = tyreLook(compound, labelInk);
  // The letter decides whether there is something to show, even where showLabel keeps it out of
  // the badge. With another fallback the badge stays without a letter.
  if (!letter && fallback === 'hidden') return null;
  const style: CSSProperties = {
    ...box.style,
    display: 'grid',
    placeItems: 'center',
    background: colour,
    color: ink,
    borderRadius: shape === 'circle' ? '50%' : (box.style.borderRadius ?? 6),
    fontSize: themed.fontSize ?? tyreLetterPx(el.frame),
    fontWeight: themed.fontWeight ?? 800,
    lineHeight: 1,
  };
  return (
    <div {...box} className="tyre-badge" style={style}>
      {showLabel && letter}
      {layers}
    </div>
  );
}
