// All tools, one a line: what makes it, the room that it takes above the canvas, when it leaves that, and its line in
// "All settings". Below them, which of them each kind of selection has.
import type { SelectionKind } from '../doc/selectionKind.ts';
import { generalItems } from './generalItems.ts';
import { carItems } from './items/carItems.ts';
import { chartItems } from './items/chartItems.ts';
import { flagItems } from './items/flagItems.ts';
import { listItems } from './items/listItems.ts';
import { mediaItems } from './items/mediaItems.ts';
import { stackItems } from './items/stackItems.ts';
import { textItems } from './items/textItems.ts';
import { tickerItems } from './items/tickerItems.ts';
import { vectorItems } from './items/vectorItems.ts';
import type { MakeItem } from './items.ts';
import { ruleItems } from './ruleItems.ts';

/**
 * One line of the table below. `make` is only stored there; an item comes into being when it is
 * called with the context of the selection, and it may answer null. The other fields are fixed for
 * a tool, whatever is selected. As an example of `fold`: of the tools for a data text, `ifEmpty`
 * with 4 leaves before `bold` with 3, and that one before `steadyNumbers` with 1.
 */
interface Tool {
  readonly make: MakeItem;
  /** In px; without it there is an icon alone. */
  readonly width?: number;
  /** A higher one leaves the bar earlier. 0: only when no other is left. */
  readonly fold?: number;
  /**
   * Where "All settings" has it. "no": said elsewhere; "section": a section says it; "inLine": its few words have room in
   * the line; else the line that it shares. Absent: a line of its own.
   */
  readonly inSettings?: 'no' | 'section' | 'inLine' | 'letters' | 'align' | 'distribute';
  /** There is nothing to spread between two. */
  readonly ofThree?: true;
}

/** The first that answers makes it: some tools mean another thing for each family of elements. */
const first =
  (...makes: readonly MakeItem[]): MakeItem =>
  (at) => {
    // The order of the arguments decides. For `follows` the maker of carItems is asked first, and
    // that of mediaItems only if the first gives nothing. So each maker has to answer null for
    // elements that are not its own, or it hides those after it. The tool keeps one id, one width
    // and one line in the table for all families.
    for (const make of makes) {
      const item = make(at);
      if (item) return item;
    }
    // Null says that the tool has no meaning for this selection, just as single makers say it:
    // `altRows` in ruleItems answers null for all but a repeater.
    return null;
  };

/**
 * The condition is true for each type; it is there because it makes TypeScript take the members of
 * a union one by one. Plain `keyof` of a union gives only the keys that all members share: for `{
 * a: 1 } | { b: 1 }` that is never, while this gives "a" | "b". An id that two groups have, such
 * as `follows` in carItems and mediaItems, counts once and so needs a single line.
 */
type IdsOf<T> = T extends unknown ? keyof T : never;
/** One that is made and has no line below is named by the compiler. */
type ItemId = IdsOf<
  | typeof generalItems
  | typeof ruleItems
  | typeof stackItems
  | typeof textItems
  | typeof listItems
  | typeof mediaItems
  | typeof carItems
  | typeof vectorItems
  | typeof chartItems
  | typeof tickerItems
  | typeof flagItems
>;

// biome-ignore format: one tool a line
const table = {
  // The whole graphic.
  options: { make: generalItems.options, width: 140, inSettings: 'no' },
  background: { make: generalItems.background, width: 100 },
  showWhen: { make: ruleItems.showWhen, width: 120 },
  // What most elements have.
  rules: { make: ruleItems.rules, width: 76, fold: 1, inSettings: 'section' },
  opacity: { make: generalItems.opacity, fold: 1, inSettings: 'no' },
  angle: { make: generalItems.angle, fold: 1, inSettings: 'section' },
  animate: { make: generalItems.animate, width: 84, inSettings: 'no' },
  position: { make: generalItems.position, width: 84, fold: 1, inSettings: 'no' },
  colour: { make: generalItems.colour },
  effects: { make: generalItems.effects, width: 76, fold: 1 },
  // Texts.
  data: { make: generalItems.data, width: 176, inSettings: 'no' },
  font: { make: generalItems.font, width: 148 },
  size: { make: generalItems.size, width: 64 },
  bold: { make: generalItems.bold, fold: 3, inSettings: 'letters' },
  italic: { make: generalItems.italic, fold: 3, inSettings: 'letters' },
  case: { make: generalItems.case, fold: 3, inSettings: 'letters' },
  align: { make: generalItems.align, inSettings: 'letters' },
  steadyNumbers: { make: textItems.steadyNumbers, fold: 1, inSettings: 'letters' },
  languages: { make: generalItems.languages, width: 104, fold: 1, inSettings: 'no' },
  format: { make: textItems.format, width: 96 },
  ifEmpty: { make: textItems.ifEmpty, width: 96, fold: 4 },
  // Several elements.
  alignLeft: { make: generalItems.alignLeft, inSettings: 'align' },
  alignHCenter: { make: generalItems.alignHCenter, inSettings: 'align' },
  alignRight: { make: generalItems.alignRight, inSettings: 'align' },
  alignTop: { make: generalItems.alignTop, inSettings: 'align' },
  alignVMiddle: { make: generalItems.alignVMiddle, inSettings: 'align' },
  alignBottom: { make: generalItems.alignBottom, inSettings: 'align' },
  distributeH: { make: generalItems.distributeH, fold: 1, inSettings: 'distribute', ofThree: true },
  distributeV: { make: generalItems.distributeV, fold: 1, inSettings: 'distribute', ofThree: true },
  // Panels, pictures and icons.
  fill: { make: generalItems.fill },
  border: { make: generalItems.border },
  corners: { make: generalItems.corners, fold: 1 },
  shadow: { make: generalItems.shadow, fold: 1 },
  glass: { make: generalItems.glass, fold: 1 },
  replace: { make: generalItems.replace, width: 84 },
  fit: { make: generalItems.fit, width: 72, inSettings: 'inLine' },
  tint: { make: generalItems.tint },
  iconPick: { make: carItems.iconPick, width: 96 },
  // Lists.
  rows: { make: listItems.rows, width: 112 },
  show: { make: listItems.show, width: 96 },
  rowGap: { make: listItems.rowGap, width: 136, fold: 1 },
  altRows: { make: ruleItems.altRows, width: 128, fold: 1 },
  editRow: { make: listItems.editRow, width: 96 },
  stagger: { make: listItems.stagger, width: 88, fold: 1 },
  popOut: { make: listItems.popOut, width: 88, fold: 1 },
  // What is about a car.
  follows: { make: first(carItems.follows, mediaItems.follows), width: 128 },
  ifMissing: { make: first(carItems.ifMissing, mediaItems.ifMissing), width: 104, fold: 1, inSettings: 'inLine' },
  tyreShape: { make: carItems.tyreShape, width: 84, fold: 1, inSettings: 'inLine' },
  tyreLabel: { make: carItems.tyreLabel, fold: 1 },
  segments: { make: carItems.segments, width: 96 },
  segmentGap: { make: carItems.segmentGap, width: 72, fold: 1 },
  carSource: { make: carItems.carSource, width: 96, fold: 1, inSettings: 'section' },
  carShadow: { make: carItems.carShadow, fold: 1 },
  // Photos and cameras.
  cameraFollows: { make: mediaItems.cameraFollows, width: 128 },
  maskShape: { make: mediaItems.maskShape, width: 84 },
  photoColour: { make: mediaItems.photoColour, width: 84 },
  cropFocus: { make: mediaItems.cropFocus, width: 96, fold: 1 },
  ring: { make: mediaItems.ring, fold: 1 },
  aspect: { make: mediaItems.aspect, width: 72, fold: 1 },
  ifDark: { make: mediaItems.ifDark, width: 104, fold: 1 },
  // Stacks.
  growsWithText: { make: stackItems.growsWithText, width: 132, fold: 1 },
  direction: { make: stackItems.direction },
  gap: { make: stackItems.gap, width: 64 },
  padding: { make: stackItems.padding, width: 64, fold: 1 },
  stackAlign: { make: stackItems.stackAlign, width: 84, inSettings: 'inLine' },
  items: { make: stackItems.items, width: 76 },
  anchor: { make: stackItems.anchor, width: 84, fold: 1 },
  // Drawings.
  vectorColours: { make: vectorItems.vectorColours, width: 84 },
  vectorLine: { make: vectorItems.vectorLine, width: 72, fold: 1 },
  separate: { make: vectorItems.separate, width: 132, fold: 1 },
  // Charts.
  chartType: { make: chartItems.chartType, width: 96, inSettings: 'inLine' },
  chartData: { make: chartItems.chartData, width: 96 },
  chartCars: { make: chartItems.chartCars, width: 84 },
  chartLaps: { make: chartItems.chartLaps, width: 72, fold: 1 },
  chartColours: { make: chartItems.chartColours, width: 84, fold: 1, inSettings: 'inLine' },
  chartAxes: { make: chartItems.chartAxes, width: 72, fold: 1 },
  // Tickers.
  tickerRows: { make: tickerItems.tickerRows, width: 84 },
  tickerCount: { make: tickerItems.tickerCount, width: 96 },
  tickerSpeed: { make: tickerItems.tickerSpeed, width: 72 },
  tickerSpacing: { make: tickerItems.tickerSpacing, width: 84, fold: 1 },
  tickerDirection: { make: tickerItems.tickerDirection, width: 72, fold: 1, inSettings: 'inLine' },
  tickerHold: { make: tickerItems.tickerHold, width: 96, fold: 1 },
  // Flags of countries.
  flagWhose: { make: flagItems.flagWhose, width: 112 },
  flagShape: { make: flagItems.flagShape, width: 96, inSettings: 'inLine' },
  flagIfUnknown: { make: flagItems.flagIfUnknown, width: 104, fold: 1, inSettings: 'inLine' },
} satisfies Readonly<Record<ItemId, Tool>>;

/**
 * Taken from the table itself, so a new line there is at once an id that `toolsOf` may name, and a
 * misspelt id in `toolsOf` does not compile.
 */
export type ToolId = keyof typeof table;
/**
 * The same object under a wider type. In `table` each line has just the fields that are written in
 * it, so `table.tint.fold` is a type error; `tools.tint.fold` is a number or undefined. Code that
 * goes through tools by id needs this form.
 */
export const tools: Readonly<Record<ToolId, Tool>> = table;

/**
 * `as const` keeps the ids as literals; as plain strings they would not fit the lists of ToolId
 * below. Kinds that have no `rules` tool, such as `list`, `tyre` and `chart`, spread this one
 * directly.
 */
const seen = ['opacity', 'angle'] as const;
/**
 * Contains `seen`, so a kind spreads either this or `seen`; with both, opacity and angle would be
 * there twice. For `icon` the whole row becomes iconPick, colour, effects, rules, opacity, angle,
 * animate, position.
 */
const ruled = ['rules', ...seen] as const;
/**
 * The end of the row for kinds of a single element. `none` names the two itself, because
 * `showWhen` stands between them there.
 */
const last = ['animate', 'position'] as const;
/**
 * Shared by `text`, `texts` and `dataText`. It is not the same set as the lines with `inSettings:
 * 'letters'`: `colour` has a line of its own there, while `align` and `steadyNumbers` share that
 * line but are not in this list.
 */
const letters = ['colour', 'bold', 'italic', 'case'] as const;
/**
 * Eleven tools: six that align, two that distribute, opacity, angle and position. `multi` has just
 * these, and `texts` puts font, size and the four letter tools before them, which makes seventeen.
 * `animate` is not among them, so `last` is not used here. In `toolsOf` below a kind may be
 * absent, so whoever looks one up has to allow for undefined.
 */
const ofMany = [
  ...(['alignLeft', 'alignHCenter', 'alignRight', 'alignTop', 'alignVMiddle', 'alignBottom'] as const),
  ...(['distributeH', 'distributeV', ...seen, 'position'] as const),
] as const;

/** From left to right. */
// biome-ignore format: one kind a line
export const toolsOf: { readonly [K in SelectionKind]?: readonly ToolId[] } = {
  none: ['options', 'background', 'animate', 'showWhen', 'position'],
  text: ['font', 'size', ...letters, 'fill', 'align', 'languages', 'effects', ...ruled, ...last],
  texts: ['font', 'size', ...letters, ...ofMany],
  multi: ofMany,
  dataText: ['data', 'font', 'size', ...letters, 'fill', 'align', 'format', 'steadyNumbers', 'ifEmpty', ...ruled, ...last],
  shape: ['fill', 'border', 'corners', 'shadow', 'glass', 'growsWithText', ...ruled, ...last],
  image: ['replace', 'fit', 'tint', 'effects', ...ruled, ...last],
  clip: ['replace', 'fit', ...ruled, ...last],
  icon: ['iconPick', 'colour', 'effects', ...ruled, ...last],
  list: ['rows', 'show', 'rowGap', 'altRows', 'editRow', 'stagger', 'popOut', ...seen, ...last],
  tyre: ['follows', 'tyreShape', 'tyreLabel', 'ifMissing', ...seen, ...last],
  sectors: ['follows', 'segments', 'segmentGap', ...seen, ...last],
  carRender: ['follows', 'carSource', 'fit', 'carShadow', 'ifMissing', ...ruled, ...last],
  driverPhoto: ['follows', 'maskShape', 'photoColour', 'cropFocus', 'ring', 'ifMissing', ...ruled, ...last],
  cameraFrame: ['cameraFollows', 'maskShape', 'ring', 'aspect', 'ifDark', ...seen, ...last],
  stack: ['direction', 'gap', 'padding', 'stackAlign', 'growsWithText', 'items', 'anchor', ...ruled, ...last],
  vector: ['vectorColours', 'vectorLine', 'separate', ...ruled, ...last],
  chart: ['chartType', 'chartData', 'chartCars', 'chartLaps', 'chartColours', 'chartAxes', ...seen, ...last],
  ticker: ['tickerRows', 'tickerCount', 'tickerSpeed', 'tickerSpacing', 'tickerDirection', 'tickerHold', ...seen, ...last],
  nationFlag: ['flagWhose', 'flagShape', 'flagIfUnknown', ...seen, ...last],
};
