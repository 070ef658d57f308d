// What operators change without opening the design. The controls here look and sound the same in every graphic. They
// aren't offered on air, unless `onAir` is around them.

import type { controlColourProps, QuickControl } from '../../document/format/document.ts';
import type { GraphicElement } from '../../document/format/elements.ts';
import type { MotionPresetId } from '../../document/format/motion.ts';
import type { ValueFormat } from '../../domain/data/formats.ts';
import { type Box, frame } from './elements.ts';
import { findElement } from './findElement.ts';
import { type Look, style } from './look.ts';

type ColourProp = (typeof controlColourProps)[number];
/** By element id, what of it takes the colour. */
type Painted = Readonly<Record<string, ColourProp | readonly ColourProp[]>>;

export const accent = (painted: Painted) => colourControl('accent', 'Accent colour', painted);
export const accent2 = (painted: Painted) => colourControl('accent2', 'Second colour', painted);
export const panelColour = (painted: Painted) => colourControl('panel-colour', 'Panel colour', painted);

const shownParts = {
  gap: 'Show gap',
  number: 'Show car number',
  team: 'Show team',
  class: 'Show class',
  'lap-time': 'Show lap time',
  logo: 'Show logo',
  championship: 'Show championship name',
} as const;

/** Shows or hides the elements together. */
export function show(what: keyof typeof shownParts, ...ids: readonly string[]): QuickControl {
  return toggle(`show-${what}`, shownParts[what], ...ids);
}

export const nameStyles = {
  full: ['Full name', 'plain'],
  surname: ['Surname', 'lastName'],
  code: ['Three letters', 'abbrev3'],
  initial: ['Initial and surname', 'initialDot'],
} as const satisfies Record<string, readonly [label: string, format: ValueFormat]>;

/** `now`: how the elements write names in the design. */
export function nameStyle(now: keyof typeof nameStyles, ...ids: readonly string[]): QuickControl {
  const options = Object.entries(nameStyles).map(([id, [label, format]]) => [
    id,
    [label, Object.fromEntries(ids.map((elementId) => [elementId, { format }]))] as const,
  ]);
  return choice('name-style', 'Name style', now, Object.fromEntries(options));
}

export function title(ids: string | readonly string[], maxLength?: number): QuickControl {
  return textControl('title', 'Title', ids, maxLength);
}

interface RowsFollow {
  readonly grow?: readonly string[];
  readonly follow?: readonly string[];
  readonly also?: (count: number) => Readonly<Record<string, Patch>>;
}

/**
 * How many rows the list has. Its frame changes by the height of the rows that come or go; so does that of the panels
 * that `grow`, and what stands below moves along with `follow`.
 */
export function rows(
  elements: readonly GraphicElement[],
  listId: string,
  counts: readonly number[],
  { grow = [], follow = [], also = () => ({}) }: RowsFollow = {},
): QuickControl {
  const list = findElement(elements, listId);
  if (list.type !== 'repeater') throw new Error(`"${listId}" is no list`);
  const { rowCount, rowHeight, rowGap = 0, columns = 1 } = list;
  const options = counts.map((count) => {
    const change = ((count - rowCount) / columns) * (rowHeight + rowGap);
    const boxOf = (id: string, down: number, taller: number): Patch => {
      const { x, y, w, h } = findElement(elements, id).frame;
      return { box: [x, y + down, w, h + taller] };
    };
    const patches = {
      [listId]: { rowCount: count, ...boxOf(listId, 0, change) },
      ...Object.fromEntries(grow.map((id) => [id, boxOf(id, 0, change)])),
      ...Object.fromEntries(follow.map((id) => [id, boxOf(id, change, 0)])),
      ...also(count),
    };
    return [`rows-${count}`, [`${count} rows`, patches] as const];
  });
  return choice('rows', 'Rows', `rows-${rowCount}`, Object.fromEntries(options));
}

export const entrances: readonly MotionPresetId[] = [
  'slide-left',
  'slide-up',
  'wipe-right',
  'fade-in',
  'pop',
  'blur-in',
  'drive-in',
  'flip-down',
];

/** How the elements come in. Offered on air as well. */
export function entrance(ids: readonly string[], presets = entrances): QuickControl {
  return { id: 'entrance', label: 'Entrance', kind: 'motion', targets: targetsOf(ids), presets };
}

export function onAir({ live, ...control }: QuickControl): QuickControl {
  return control;
}

export function colourControl(id: string, label: string, painted: Painted): QuickControl {
  const targets = Object.entries(painted).flatMap(([elementId, props]) =>
    [props].flat().map((prop) => ({ elementId, prop })),
  );
  return { id, label, kind: 'color', live: false, targets };
}

export function toggle(id: string, label: string, ...ids: readonly string[]): QuickControl {
  return { id, label, kind: 'toggle', live: false, targets: targetsOf(ids) };
}

export function textControl(
  id: string,
  label: string,
  ids: string | readonly string[],
  maxLength?: number,
): QuickControl {
  const targets = targetsOf([ids].flat());
  return { id, label, kind: 'text', live: false, targets, ...(maxLength !== undefined && { maxLength }) };
}

/** What an option changes about an element. */
export interface Patch {
  readonly box?: Box;
  readonly look?: Look;
  readonly off?: boolean;
  readonly text?: string;
  readonly format?: ValueFormat;
  readonly rowCount?: number;
}

/** `options`: by id the label, and by element id the changes. `now` is the option of the design. */
export function choice<Id extends string>(
  id: string,
  label: string,
  now: NoInfer<Id>,
  options: Readonly<Record<Id, readonly [label: string, patches: Readonly<Record<string, Patch>>]>>,
): QuickControl {
  const entries = Object.entries<readonly [string, Readonly<Record<string, Patch>>]>(options);
  return {
    id,
    label,
    kind: 'choice',
    live: false,
    options: entries.map(([optionId, [optionLabel, patches]]) => ({
      id: optionId,
      label: optionLabel,
      patches: Object.entries(patches).map(([elementId, { box, look, ...set }]) => ({
        elementId,
        set: { ...set, ...(box && { frame: frame(box) }), ...(look && { style: style(look) }) },
      })),
    })),
    value: now,
  };
}

function targetsOf(ids: readonly string[]) {
  return ids.map((elementId) => ({ elementId }));
}
