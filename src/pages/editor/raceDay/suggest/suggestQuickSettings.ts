// The first quick settings for a graphic: what people most often change about one, found by what its layers show.
import type { ControlOption, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import type { Size } from '#common/document/format/style.ts';
import { entrances, nameStyles } from '#common/templates/kit/controls.ts';
import { colourTargets } from './colourTargets.ts';
import { isText, type Layer, suggestionLayers } from './layers.ts';
import { suggestRows } from './suggestRows.ts';

export interface SuggestOptions {
  /**
   * Just the height is used, as the limit for more rows; without a canvas it is 1080.
   */
  readonly canvas?: Size;
  /** Not as large as the picture of a broadcast. */
  readonly social?: boolean;
  /**
   * Like `social`, it keeps the entrance from being suggested.
   */
  readonly sting?: boolean;
  /** Off: frames may not change. */
  readonly frames?: boolean;
}

type Elements = readonly GraphicElement[];
/**
 * Ids that occur exactly once among all layers, nested ones included.
 */
type Eligible = ReadonlySet<string>;

/** The settings that are there, with new ones behind them. */
export function suggestQuickSettings(
  elements: Elements,
  { canvas, social = false, sting = false, frames = true }: SuggestOptions,
  existing: readonly QuickControl[] = [],
): readonly QuickControl[] {
  // Nested layers are included here, while headings, the entrance and the search for a list's
  // headings work on the top level of `elements`.
  const layers = suggestionLayers(elements);
  const eligible = withOwnId(layers);
  const has = (test: (control: QuickControl) => boolean) => existing.some(test);
  // Recognises a choice of rows by its patches, not by its id, so one that the user made under
  // another name also prevents a second.
  const setsRows = ({ kind, ...rest }: QuickControl) =>
    kind === 'choice' &&
    (rest as { options: readonly ControlOption[] }).options.some(({ patches }) =>
      patches.some(({ set }) => set.rowCount !== undefined),
    );
  // The order is the priority: when room runs short, the settings at the end are dropped first.
  const candidates = [
    suggestColour(layers, eligible, 'accent', 'accent', 'Accent colour'),
    suggestNameStyle(layers, eligible),
    frames && !has(setsRows) ? suggestRows(elements, eligible, canvas?.h ?? 1080) : null,
    ...shownParts.map(([id, label, test]) => suggestToggle(elements, eligible, id, label, test)),
    suggestColour(layers, eligible, 'accent2', 'accent2', 'Second colour'),
    suggestColour(layers, eligible, 'panel', 'panel-colour', 'Panel colour'),
    suggestHeading(elements, eligible, textTargets(existing)),
    social || sting || has(({ kind }) => kind === 'motion') ? null : suggestEntrance(elements, eligible),
  ].filter((candidate) => candidate !== null);

  // An equal id or an equal label is enough to hold a suggestion back, so running this again on
  // its own result does not add the same settings twice.
  const isNew = ({ id, label }: QuickControl) => !has((one) => one.id === id || one.label === label);
  const kept = candidates
    .filter(isNew)
    .map((control): QuickControl => (control.kind === 'motion' ? control : { ...control, live: false }));
  // Motion is split off so that it can be given its place first and still come last.
  const still = kept.filter(({ kind }) => kind !== 'motion');
  const moving = kept.filter(({ kind }) => kind === 'motion');
  // Zero when the existing settings already fill or exceed the limit. These are kept whole in any
  // case.
  const room = Math.max(0, controlLimits.controls - existing.length);
  // With room for three and one entrance, two of the others are kept; with room for one, just the
  // entrance. Without the inner `Math.max`, a room of 0 would give `slice(0, -1)` and let settings
  // through.
  return [...existing, ...still.slice(0, Math.max(0, room - moving.length)), ...moving.slice(0, room)];
}

/** With two of one id nobody could say which is meant. */
function withOwnId(layers: readonly Layer[]): Eligible {
  // Counts over all layers, so an id used both at the top and inside a stack is out in both
  // places.
  const times = new Map<string, number>();
  for (const { element } of layers) times.set(element.id, (times.get(element.id) ?? 0) + 1);
  return new Set([...times].flatMap(([id, count]) => (count === 1 ? id : [])));
}

/**
 * Elements whose words can already be edited by a setting.
 */
const textTargets = (controls: readonly QuickControl[]) =>
  new Set(
    controls.flatMap((control) =>
      control.kind === 'text' ? control.targets.map(({ elementId }) => elementId) : [],
    ),
  );

/** Only for all that has the colour: with a part of it the graphic would have two. */
function suggestColour(
  layers: readonly Layer[],
  eligible: Eligible,
  token: Parameters<typeof colourTargets>[1],
  id: string,
  label: string,
): QuickControl | null {
  const targets = colourTargets(layers, token);
  // One ambiguous id or one target too many cancels the setting, where other suggestions would
  // leave out or cut off targets.
  const isWhole =
    targets.length <= controlLimits.targets && targets.every(({ elementId }) => eligible.has(elementId));
  return targets.length > 0 && isWhole ? { id, label, kind: 'color', targets } : null;
}

/**
 * Offers the ways to write a driver's name. One format is taken as the present one, and each
 * option patches the same names, so they stay alike whichever is chosen.
 */
function suggestNameStyle(layers: readonly Layer[], eligible: Eligible): QuickControl | null {
  const names = layers.flatMap(({ element }) =>
    element.type === 'dataText' &&
    element.binding.scope === 'car' &&
    element.binding.field === 'driverName' &&
    eligible.has(element.id)
      ? element
      : [],
  );
  const [first, ...others] = names;
  if (!first) return null;
  // The widest name decides; of equal widths the earlier one stays.
  const widest = others.reduce((wide, one) => (one.frame.w > wide.frame.w ? one : wide), first);
  const format = widest.format ?? 'plain';
  const styles = Object.entries(nameStyles);
  // Looks up the style by the format it writes. A format that is not among the styles gives no
  // setting, since there would be no present value to show.
  const now = styles.find(([, [, written]]) => written === format)?.[0];
  if (now === undefined) return null;
  // Names in another format are left as they are: a plain name beside a wider `lastName` gets no
  // patch.
  const targets = names.filter((one) => (one.format ?? 'plain') === format).slice(0, controlLimits.targets);
  const options = styles.map(([id, [label, written]]) => ({
    id,
    label,
    patches: targets.map((one) => ({ elementId: one.id, set: { format: written } })),
  }));
  return { id: 'name-style', label: 'Name style', kind: 'choice', options, value: now };
}

const shows =
  (...fields: readonly string[]) =>
  (element: GraphicElement) =>
    'binding' in element && element.binding !== undefined && fields.includes(element.binding.field);

// biome-ignore format: one a line
const shownParts: readonly (readonly [id: string, label: string, test: (element: GraphicElement) => boolean])[] = [
  ['show-team', 'Show team', shows('team', 'teamName')],
  ['show-gap', 'Show gap', shows('gapToLeaderSec', 'intervalSec', 'classIntervalSec', 'relativeGap', 'gapToWinnerSec')],
  ['show-class', 'Show class', shows('className')],
  ['show-number', 'Show car number', shows('carNumber')],
  ['show-lap-time', 'Show lap time', shows('lastLapTimeSec', 'bestLapTimeSec', 'bestQualLapTimeSec', 'avgLapTimeSec')],
  ['show-logo', 'Show logo', (element) => element.type === 'image' && element.source?.startsWith('brand:') === true],
];

/** Hiding must leave something to read, and never the largest text. */
function suggestToggle(
  elements: Elements,
  eligible: Eligible,
  id: string,
  label: string,
  test: (element: GraphicElement) => boolean,
): QuickControl | null {
  // Elements switched off count neither as something to hide nor as text that would remain.
  const seen = suggestionLayers(elements).filter(({ element }) => !element.off);
  const found = seen.filter(({ element }) => eligible.has(element.id) && test(element));
  if (found.length === 0) return null;
  const texts = seen.filter(({ element }) => isText(element));
  // This also holds for a graphic without any text, so `Math.max` below gets at least one number.
  if (texts.every((text) => found.includes(text))) return null;
  const largest = Math.max(...texts.map(({ element }) => sizeOf(element)));
  // Equal size is enough: a team of 20 px beside a name of 20 px is not offered, beside one of 30
  // px it is.
  if (found.some(({ element }) => isText(element) && sizeOf(element) >= largest)) return null;
  const ids = found.flatMap((layer) => {
    // Plates, headings and labels are looked up for texts. An image such as a logo is hidden
    // alone.
    const plate = isText(layer.element) ? plateOf(layer, eligible) : [];
    const words = [...headingsOf(layer.element, elements, eligible), ...labelsOf(layer, eligible)];
    return [layer.element, ...plate, ...words].map((one) => one.id);
  });
  // Neighbours can share a plate or a word, so ids are made unique before the limit is applied;
  // cutting first would waste places on repeats.
  const targets = [...new Set(ids)].slice(0, controlLimits.targets).map((elementId) => ({ elementId }));
  return { id, label, kind: 'toggle', targets };
}

/** The words over the column of a list in which it stands: without the column they would head nothing. */
function headingsOf(part: GraphicElement, elements: Elements, eligible: Eligible): Elements {
  // Finds the list by identity of the row's element, among lists at the top level. An element
  // deeper inside a stack of the row finds none.
  const list = elements.find((one) => one.type === 'repeater' && one.row.includes(part));
  if (list?.type !== 'repeater' || !isText(part)) return [];
  const top = list.frame.y;
  const columns = list.row.filter(isText);
  return elements.filter(({ id, type, off, frame: { x, y, w, h } }) => {
    // The words must end within one row height above the list and be no taller than a row: with
    // the list at 100 and rows of 40, the foot lies above 60 and at most at 100.
    const isAbove = y + h <= top && y + h > top - list.rowHeight && h <= list.rowHeight;
    if (type !== 'text' || off || !eligible.has(id) || !isAbove) return false;
    const below = columns.filter(({ frame }) => {
      // Frames in a row count from the list's left edge, those of the headings from the graphic's,
      // so the list's x is added before comparing.
      const left = list.frame.x + frame.x;
      return x < left + frame.w && left < x + w;
    });
    // A title over two columns fails here and stays when one of them is hidden.
    return below.length === 1 && below[0] === part;
  });
}

/** Of the height of a label: what begins further below isn't named by it, nor what begins above its middle. */
const LABEL_REACH = 0.7;
const LABEL_OVERLAP = 0.5;
/** Of the width of a value: a label over less of it belongs to its neighbour. */
const LABEL_SHARE = 0.4;

/** Small words right before or above a value that name it alone. */
function labelsOf({ element: part, siblings }: Layer, eligible: Eligible): Elements {
  if (!isText(part)) return [];
  const words = siblings.filter(
    (one) => one.type === 'text' && !one.off && eligible.has(one.id) && sizeOf(one) < sizeOf(part),
  );
  // Before a whole line of values the words name them all.
  const isInLine = siblings.some((one) => one.type !== 'text' && isText(one) && standsBefore(part, one, 0.5));
  // In a line of values, such as a label followed by two numbers, hiding the first must not take
  // the label from the second.
  const before = isInLine ? [] : words.filter((label) => standsBefore(label, part));
  const above = words.filter((label) => {
    // Words already taken as standing before the value are not counted, or they would make a
    // second text below the label above.
    const below = siblings.filter(
      (one) => one !== label && isText(one) && !before.includes(one) && standsBelow(one, label),
    );
    return below.length === 1 && below[0] === part;
  });
  // A word may be in both lists; the caller removes repeats.
  return [...before, ...above];
}

/** `reach`: of its height. */
function standsBefore(
  { frame: label }: GraphicElement,
  { frame: value }: GraphicElement,
  reach = 1,
): boolean {
  // The label's middle must lie inside the height of the value. The gap may be negative, so a
  // slight overlap counts too: a label 20 high reaches a value 15 away, but with a reach of 0.5
  // only one up to 10 away.
  const middle = label.y + label.h / 2;
  const gap = value.x - (label.x + label.w);
  return middle > value.y && middle < value.y + value.h && Math.abs(gap) <= label.h * reach;
}

function standsBelow({ frame: value }: GraphicElement, { frame: label }: GraphicElement): boolean {
  // For a label from 34 to 58, 24 high, a value may begin from 46 up to just under 74.8. A value
  // 300 wide must share more than 120 with it.
  const foot = label.y + label.h;
  const shared = Math.min(value.x + value.w, label.x + label.w) - Math.max(value.x, label.x);
  return (
    value.y >= foot - label.h * LABEL_OVERLAP &&
    value.y < foot + label.h * LABEL_REACH &&
    shared > value.w * LABEL_SHARE
  );
}

/**
 * A text without a size counts as 0, so it is smaller than any text that states one.
 */
const sizeOf = ({ style }: GraphicElement) => style?.fontSize ?? 0;

/** The surface that belongs to this text alone, with the marks on it: without the text they would stand there empty. */
function plateOf({ element: text, siblings }: Layer, eligible: Eligible): readonly GraphicElement[] {
  const panels = siblings.filter((one) => one.type === 'panel' && !one.off && eligible.has(one.id));
  // The first panel that passes wins. One that also holds another text, or an inner panel around
  // this text, fails, and the search goes on.
  for (const plate of panels.filter((panel) => holds(panel, text))) {
    const others = siblings.filter((one) => one !== text && one !== plate && holds(plate, one));
    // A mark is another panel on the plate that does not itself hold the text, such as a colour
    // stripe.
    const isMark = (one: GraphicElement) => panels.includes(one) && !holds(one, text);
    if (others.every(isMark)) return [plate, ...others];
  }
  return [];
}

/**
 * Judged by the centre, edges included, so an element that sticks out of the panel still belongs
 * to it.
 */
function holds({ frame: outer }: GraphicElement, { frame }: GraphicElement): boolean {
  const [x, y] = [frame.x + frame.w / 2, frame.y + frame.h / 2];
  return x >= outer.x && x <= outer.x + outer.w && y >= outer.y && y <= outer.y + outer.h;
}

const LEAST_HEADING = 18;
/**
 * The most letters the user may type, not a limit on the text already there.
 */
const TITLE_LETTERS = 60;

function suggestHeading(
  elements: Elements,
  eligible: Eligible,
  taken: ReadonlySet<string>,
): QuickControl | null {
  // Takes plain texts with at least three letters in a row. Those with an `i18nKey` or `versions`
  // are left out, as their words do not come from `text` alone.
  const [first, ...others] = elements.filter(
    (element) =>
      element.type === 'text' &&
      eligible.has(element.id) &&
      !element.off &&
      element.i18nKey === undefined &&
      element.versions === undefined &&
      /\p{L}{3}/u.test(element.text) &&
      sizeOf(element) >= LEAST_HEADING,
  );
  if (!first) return null;
  // Of equal sizes the first in the document stays.
  const heading = others.reduce((large, one) => (sizeOf(one) > sizeOf(large) ? one : large), first);
  // If the largest already has a text setting there is no suggestion: the next smaller one is not
  // offered as the title instead.
  if (taken.has(heading.id)) return null;
  const targets = [{ elementId: heading.id }];
  return { id: 'title', label: 'Title', kind: 'text', targets, maxLength: TITLE_LETTERS };
}

/** What comes in by itself. Of many layers the largest: the small ones on them keep their own way. */
function suggestEntrance(elements: Elements, eligible: Eligible): QuickControl | null {
  // Looks at the top level only, so a stack comes in as one piece and what it holds is not listed.
  const seen = elements.filter(({ id, off }) => !off && eligible.has(id));
  // If some elements already have an entrance, the setting is for those alone; if none has, all
  // that are seen are candidates.
  const moving = seen.filter(({ enter }) => enter && enter.kind !== 'none');
  const areaOf = ({ frame }: GraphicElement) => frame.w * frame.h;
  const targets = (moving.length > 0 ? moving : seen)
    .toSorted((a, b) => areaOf(b) - areaOf(a))
    .slice(0, controlLimits.targets)
    .map(({ id }) => ({ elementId: id }));
  return targets.length > 0
    ? { id: 'entrance', label: 'Entrance', kind: 'motion', targets, presets: entrances }
    : null;
}
