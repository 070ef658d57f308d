/*
 * Sorts a selection into one kind. Several elements are judged as a whole before any element type
 * counts; a lone one takes its kind from a table by type, with 'other' for types that the table
 * lacks.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { activeElement, type Selection } from './elements.ts';
import { selectedTexts } from './textStyles.ts';

const kinds = {
  text: 'text',
  dataText: 'dataText',
  panel: 'shape',
  image: 'image',
  repeater: 'list',
  icon: 'icon',
  tyre: 'tyre',
  sectors: 'sectors',
  carRender: 'carRender',
  driverPhoto: 'driverPhoto',
  stack: 'stack',
  cameraFrame: 'cameraFrame',
  vector: 'vector',
  chart: 'chart',
  ticker: 'ticker',
  nationFlag: 'nationFlag',
} as const satisfies { [T in GraphicElement['type']]?: string };

export type SelectionKind =
  (typeof kinds)[keyof typeof kinds] | 'clip' | 'none' | 'texts' | 'multi' | 'other';

/** What is selected, as far as it decides what can be set about it. */
export function selectionKind(doc: GraphicDoc, selection: Selection): SelectionKind {
  const element = activeElement(doc, selection);
  if (!element) return 'none';
  const count = selection.ids.length;
  if (count > 1) return selectedTexts(doc, selection).length === count ? 'texts' : 'multi';
  // Has to come before the table, which would answer 'image' for one with an animation too.
  if (element.type === 'image' && element.animation) return 'clip';
  return element.type in kinds ? kinds[element.type as keyof typeof kinds] : 'other';
}
