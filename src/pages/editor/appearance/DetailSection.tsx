/*
 * Offers settings that belong to one type of layer, described as tables of rows. The first
 * selected element decides which table is drawn; a type without a table gets no panel. A row reads
 * its value from that element with `get`, and `set` turns a new value into an edit, which
 * `Details` passes to the builder. Values that are missing in the document are shown as their
 * defaults.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import type {
  CarRenderElement,
  GraphicElement,
  TrackMapElement,
  TyreElement,
} from '#common/document/format/elements.ts';
import { trackMapThickness } from '#common/document/format/limits.ts';
import { textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../forms/kit/rows.ts';
import { tyreLetterPx } from '../../overlays/custom/elements/tyreColours.ts';
import type { Edit } from '../doc/edit.ts';
import { patchElements, patchStyle } from '../doc/elements.ts';
import { labelKeyOf } from '../doc/typeInfo.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import './appearanceTexts.ts';

/**
 * Takes an edit and, from the steppers here, a mark naming the property; the check rows give none.
 */
type Change = (edit: Edit, mark?: string) => void;
type Rows<Element extends GraphicElement> = readonly RecordRow<Element, Change>[];

const [thinnest, thickest] = trackMapThickness;

const mapRows: Rows<TrackMapElement> = [
  {
    kind: 'check',
    labelKey: 'control.builder.detail.mapCars',
    // The default steps in only where `showCars` is undefined, so a stored false stays off.
    get: ({ showCars = elementDefaults.trackMap.showCars }) => showCars,
    set: (showCars, change) => change(patchElements({ showCars })),
  },
  {
    kind: 'check',
    labelKey: 'control.builder.detail.mapNumbers',
    // Repeats the default of the row above, so that a map that never stored `showCars` shows or
    // hides this row in step with that check.
    show: ({ showCars = elementDefaults.trackMap.showCars }) => showCars,
    get: ({ showNumbers = elementDefaults.trackMap.showNumbers }) => showNumbers,
    set: (showNumbers, change) => change(patchElements({ showNumbers })),
  },
  {
    kind: 'check',
    labelKey: 'control.builder.detail.mapFocused',
    tipKey: 'control.builder.detail.mapFocusedHint',
    show: ({ showCars = elementDefaults.trackMap.showCars }) => showCars,
    get: ({ highlightFocused = elementDefaults.trackMap.highlightFocused }) => highlightFocused,
    set: (highlightFocused, change) => change(patchElements({ highlightFocused })),
  },
  {
    kind: 'stepper',
    labelKey: 'control.builder.detail.mapLine',
    unit: '×',
    decimals: 2,
    min: thinnest,
    max: thickest,
    step: 0.25,
    get: ({ thickness = elementDefaults.trackMap.thickness }) => thickness,
    set: (thickness, change) => change(patchElements({ thickness }), 'thickness'),
  },
];

const tyreRows: Rows<TyreElement> = [
  {
    kind: 'check',
    labelKey: 'control.builder.detail.tyreInk',
    // Only 'readable' counts as on. Switching off writes undefined instead of a second value,
    // which this reads as off again.
    get: ({ labelInk }) => labelInk === 'readable',
    set: (on, change) => change(patchElements({ labelInk: on ? 'readable' : undefined })),
  },
  {
    kind: 'stepper',
    labelKey: 'control.builder.detail.tyreLetter',
    unit: 'px',
    decimals: 1,
    leastDecimals: 0,
    min: textStyleLimits.fontSize[0],
    max: textStyleLimits.fontSize[1],
    show: ({ showLabel = elementDefaults.tyre.showLabel }) => showLabel,
    // A size of its own wins; without one the number is worked out from the frame, and so follows
    // the frame until a size is set here.
    get: ({ style, frame }) => style?.fontSize ?? tyreLetterPx(frame),
    // The size lies in the element's style, hence `patchStyle` where the other rows patch the
    // element itself.
    set: (fontSize, change) => change(patchStyle({ fontSize }), 'fontSize'),
  },
];

const carRows: Rows<CarRenderElement> = [
  {
    kind: 'check',
    labelKey: 'control.builder.detail.carEnters',
    get: ({ replayEnter }) => replayEnter === true,
    // `on || undefined` keeps true and turns false into undefined, so off is never written as
    // false.
    set: (on, change) => change(patchElements({ replayEnter: on || undefined })),
  },
];

/** What only one type of layer has. */
export function DetailSection() {
  // With nothing selected this is undefined, and the switch ends in its default.
  const [element] = useSelected().elements;
  switch (element?.type) {
    case 'trackMap':
      return <Details rows={mapRows} element={element} />;
    case 'tyre':
      return <Details rows={tyreRows} element={element} />;
    case 'carRender':
      return <Details rows={carRows} element={element} />;
    default:
      return null;
  }
}

/**
 * The shared type parameter ties the table to the element: after the switch has narrowed the type,
 * rows for another type would not compile.
 */
function Details<Element extends GraphicElement>({
  rows,
  element,
}: {
  rows: Rows<Element>;
  element: Element;
}) {
  const t = useTranslate();
  const builder = useBuilder();
  return (
    <PanelSection title={t(labelKeyOf(element))}>
      <RecordRows rows={rows} record={element} to={(edit, mark) => void builder.change(edit, mark)} />
    </PanelSection>
  );
}
