import { type CanvasSize, defaultCanvas } from '../../document/format/canvas.ts';
import type { GraphicTrigger, QuickControl } from '../../document/format/document.ts';
import type { GraphicElement } from '../../document/format/elements.ts';
import { isRecord } from '../../lib/isRecord.ts';
import type { LibraryTemplate } from '../types.ts';
import { car, when } from './data.ts';
import { shownWhile, shrink } from './elements.ts';

interface Spec
  extends Pick<LibraryTemplate, 'name' | 'about' | 'category' | 'purpose' | 'pack' | 'customData'> {
  /** Where the keys of its name and description hold another word than the id. */
  readonly textName?: string;
  /** Between the entrances of one element and the next. */
  readonly staggerMs?: number;
  /** For pictures that aren't drawn on the picture of the broadcast. */
  readonly canvas?: CanvasSize;
  /** A later one lies over an earlier one. */
  readonly elements: readonly GraphicElement[];
  readonly controls?: readonly QuickControl[];
  readonly triggers?: readonly GraphicTrigger[];
}

export function template(id: string, spec: Spec): LibraryTemplate {
  const { textName = id, staggerMs, canvas, elements, controls, triggers, ...entry } = spec;
  const labelKey = `control.builder.template.${textName}`;
  return {
    id,
    labelKey,
    descKey: `${labelKey}Desc`,
    ...entry,
    doc: {
      box: canvas ?? defaultCanvas,
      ...(canvas && { canvas }),
      ...(staggerMs !== undefined && { stagger: { stepMs: staggerMs } }),
      elements: withTheirDriver(withRoomForWords(elements, controls)),
      ...(controls && { controls }),
      ...(triggers && { triggers }),
    },
  };
}

/** Cards of the driver in the picture go while the camera follows nobody: they would tell of him in dashes. */
function withTheirDriver(elements: readonly GraphicElement[]): readonly GraphicElement[] {
  const isNamed = elements.some(
    (element) =>
      element.type === 'dataText' &&
      element.binding.field === 'driverName' &&
      element.binding.selector?.type === 'focused',
  );
  const isAlone = selectorsIn(elements).every((type) => type.startsWith('focused'));
  return isNamed && isAlone ? shownWhile(when(car('focused', 'driverName'), 'isSet'), elements) : elements;
}

/** Whom all parts tell of. Lists count as telling of others. */
function selectorsIn(part: unknown): readonly string[] {
  if (Array.isArray(part)) return part.flatMap(selectorsIn);
  if (!isRecord(part)) return [];
  const own = [part.selector, part.car, part.list].flatMap((one) => (isRecord(one) ? String(one.type) : []));
  return [...own, ...Object.values(part).flatMap(selectorsIn)];
}

/** What operators write, and names in another style, are often longer than in the design: they shrink to fit. */
function withRoomForWords(
  elements: readonly GraphicElement[],
  controls: readonly QuickControl[] = [],
): readonly GraphicElement[] {
  const changing = new Set(controls.flatMap(reworded));
  const withRoom = (element: GraphicElement): GraphicElement => {
    if (element.type === 'repeater') return { ...element, row: element.row.map(withRoom) };
    const isText = element.type === 'text' || element.type === 'dataText';
    if (!isText || element.fit || !changing.has(element.id)) return element;
    return { ...element, ...shrink(Math.max(12, Math.round((element.style?.fontSize ?? 0) / 2))) };
  };
  return elements.map(withRoom);
}

/** The elements whose words the control changes. */
function reworded(control: QuickControl): string[] {
  if (control.kind === 'text') return control.targets.map(({ elementId }) => elementId);
  if (control.kind !== 'choice') return [];
  const patches = control.options.flatMap((option) => option.patches);
  return patches.flatMap(({ elementId, set }) => ('format' in set ? [elementId] : []));
}
