// Quick settings: what people change about a finished design without its layers.
import type {
  ControlOption,
  controlColourProps,
  GraphicDoc,
  QuickControl,
} from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement } from '#common/document/format/elements.ts';
import { patched } from '#common/lib/patched.ts';
import { entrances, nameStyles } from '#common/templates/kit/controls.ts';
import { applyLiveValues, findElement } from '../../overlays/custom/live/liveFields.ts';
import type { Edit } from './edit.ts';
import { mapElementsDeep } from './mapElements.ts';
import { pictureRefusal } from './pictureEdits.ts';
import { withPicture } from './pictures.ts';

/**
 * QuickKind is derived from this list and usualLabels is keyed by it, so a kind added here needs a
 * label before it compiles.
 */
const quickKinds = ['color', 'toggle', 'text', 'image', 'motion', 'nameStyle'] as const;
export type QuickKind = (typeof quickKinds)[number];

const usualLabels: Readonly<Record<QuickKind, string>> = {
  color: 'Colour',
  toggle: 'Show',
  text: 'Text',
  image: 'Picture',
  motion: 'Entrance',
  nameStyle: 'Name style',
};

interface Words {
  readonly label?: string;
  /** By name style; without them these have their English names. */
  readonly options?: Readonly<Record<string, string>>;
}

/** A new setting for that element, with an id that none of the graphic's settings has. */
export function quickSettingFor(
  kind: QuickKind,
  element: GraphicElement,
  existing: readonly QuickControl[],
  { label, options = {} }: Words = {},
): QuickControl {
  // A label that is missing or blank gives way to the usual one.
  const named = { id: freshId(kind, existing), label: label?.trim() || usualLabels[kind] };
  const target = { elementId: element.id };
  switch (kind) {
    case 'color':
      return { ...named, kind, targets: [{ ...target, prop: colourPropOf(element) }] };
    case 'motion':
      return { ...named, kind, targets: [target], presets: entrances };
    // This kind exists only while a setting is being made: it is stored as a choice whose id still
    // begins with nameStyle.
    case 'nameStyle':
      return { ...named, kind: 'choice', ...nameStyleChoice(element, options) };
    // Toggle, text and image need nothing beyond their target.
    default:
      return { ...named, kind, targets: [target] };
  }
}

/**
 * The kind itself if it is free, then the kind with a number from 2 on. The first gap is taken:
 * with color and color-3 in use, the next is color-2.
 */
function freshId(kind: QuickKind, existing: readonly QuickControl[]): string {
  const taken = new Set(existing.map(({ id }) => id));
  let id: string = kind;
  for (let number = 2; taken.has(id); number += 1) id = `${kind}-${number}`;
  return id;
}

const drawnAsInk: readonly GraphicElement['type'][] = ['text', 'dataText', 'icon', 'ticker'];
// biome-ignore format: one line
const pictures: readonly GraphicElement['type'][] = ['image', 'driverPhoto', 'carRender', 'cameraFrame', 'nationFlag'];

/** What people mean by the colour of such an element. */
export function colourPropOf({ type }: GraphicElement): (typeof controlColourProps)[number] {
  // The two lists have no type in common, so the order of the checks doesn't matter. What is in
  // neither, such as a panel, is coloured by its fill.
  if (drawnAsInk.includes(type)) return 'colorStyle';
  return pictures.includes(type) ? 'borderColorStyle' : 'fill';
}

/**
 * One option for each entry of nameStyles, and each writes its format into this element. The
 * current format is looked up among them, so lastName makes surname the chosen value; an element
 * without a format counts as plain.
 */
function nameStyleChoice(element: GraphicElement, labels: Readonly<Record<string, string>>) {
  const format = (element.type === 'dataText' && element.format) || 'plain';
  const styles = Object.entries(nameStyles);
  const now = styles.find(([, [, written]]) => written === format)?.[0];
  const options = styles.map(
    ([id, [label, written]]): ControlOption => ({
      ...{ id, label: labels[id] ?? label },
      patches: [{ elementId: element.id, set: { format: written } }],
    }),
  );
  // With a format that no option writes, value is left out, and the choice stays open.
  return { options, ...(now !== undefined && { value: now }) };
}

export interface WaitingPicture {
  readonly control: QuickControl;
  readonly targetId: string;
}

/** The first setting whose place for a picture is still empty: a finished design asks for a logo there. */
export function waitingPicture({ controls = [], elements }: GraphicDoc): WaitingPicture | null {
  // Settings are tried in their own order, and only the first target of each is looked at.
  for (const control of controls) {
    const targetId = control.kind === 'image' ? control.targets[0]?.elementId : undefined;
    const element = targetId === undefined ? null : findElement({ elements }, targetId);
    if (targetId === undefined || element?.type !== 'image' || element.binding || element.animation) continue;
    // A hidden picture counts as empty even with an uploaded source. So does a source of another
    // sort, such as brand:leagueLogo, since only uploads begin with the asset prefix.
    if (element.off || !element.source?.startsWith(assetPrefix)) return { control, targetId };
  }
  return null;
}

/** Puts the picture there, and shows what had been hidden for want of it. */
export const fillWaitingPicture =
  ({ control, targetId }: WaitingPicture, dataUrl: string): Edit =>
  (doc) => {
    // Asked before anything changes, so a refused picture leaves no asset behind.
    const refused = pictureRefusal(doc, dataUrl);
    if (refused) return refused;
    if (control.kind !== 'image') return doc;
    // The asset is only in next. The steps below build on that and not on doc, or the elements
    // would point to a picture that the graphic doesn't have.
    const { doc: next, assetId } = withPicture(doc, dataUrl);
    // The picture goes to each image that the setting targets, though only the first was found
    // empty.
    const targets = new Set(control.targets.map(({ elementId }) => elementId));
    const elements = mapElementsDeep(next.elements, (element) =>
      element.type === 'image' && targets.has(element.id)
        ? patched(element, { source: assetPrefix + assetId, binding: undefined })
        : element,
    );
    // Each step takes the result of the one before: the picture, then the option, then the
    // target's own off. The last is needed where no choice governs the place.
    const chosen = withOptionThatShows({ ...next, elements }, targetId);
    const shown = mapElementsDeep(chosen.elements, (element) =>
      element.id === targetId ? patched(element, { off: undefined }) : element,
    );
    return { ...chosen, elements: shown };
  };

/** A choice such as "With logo" follows. */
function withOptionThatShows(doc: GraphicDoc, targetId: string): GraphicDoc {
  // The option must set off to false in so many words; one that leaves it unmentioned doesn't
  // count.
  const shows = ({ patches }: ControlOption) =>
    patches.some(({ elementId, set }) => elementId === targetId && set.off === false);
  for (const control of doc.controls ?? []) {
    const option = control.kind === 'choice' && control.options.find(shows);
    if (!option) continue;
    // live is dropped only from the copy that is applied. The setting in the graphic keeps it.
    const { live: _, ...offered } = control;
    // Only this one setting is handed over, so the values of the others aren't applied along the
    // way.
    const { elements } = applyLiveValues({ ...doc, controls: [offered] }, { [control.id]: option.id });
    // The stored value has to follow, or the setting would still show the old option while the
    // elements show the new one.
    const controls = doc.controls?.map((one) => (one === control ? { ...control, value: option.id } : one));
    return { ...doc, elements, ...(controls && { controls }) };
  }
  return doc;
}
