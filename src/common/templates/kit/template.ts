import { type CanvasSize, defaultCanvas } from '../../document/format/canvas.ts';
import type { GraphicTrigger, QuickControl } from '../../document/format/document.ts';
import type { GraphicElement } from '../../document/format/elements.ts';
import type { LibraryTemplate } from '../types.ts';
import { shrink } from './elements.ts';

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
      elements: withRoomForWords(elements, controls),
      ...(controls && { controls }),
      ...(triggers && { triggers }),
    },
  };
}

/** Operators' words are often longer than those of the design: they get smaller before they leave their frame. */
function withRoomForWords(
  elements: readonly GraphicElement[],
  controls: readonly QuickControl[] = [],
): readonly GraphicElement[] {
  const typed = new Set(
    controls.flatMap((control) =>
      control.kind === 'text' ? control.targets.map(({ elementId }) => elementId) : [],
    ),
  );
  return elements.map((element) =>
    element.type === 'text' && typed.has(element.id) && !element.fit
      ? { ...element, ...shrink(Math.max(12, Math.round((element.style?.fontSize ?? 0) / 2))) }
      : element,
  );
}
