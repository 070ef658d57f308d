// `node tools/run.mjs tools/sketch.ts ID ...`: a rough picture of templates with sample values, for their authors. It
// needs no running system, and shows no shadows, pictures, shrinking texts or motion. `--all` ignores conditions.
import { mkdirSync, readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue, FillSpec, StyleSpec } from '#common/document/format/style.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { extraColourTokens, themeColourTokens } from '#common/domain/themes/colours.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';
import { type BindingContext, rowContext, type TriggerFires } from '#common/race/dataPoints/context.ts';
import { repeaterSourceCars } from '#common/race/dataPoints/repeaterCars.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { templateRecords } from '#common/templates/library.ts';
import { demoTopicPayload } from '../src/pages/core/live/demoPayloads.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';

const { positionals: ids, values: options } = parseArgs({
  allowPositionals: true,
  options: { all: { type: 'boolean', default: false } },
});
/**
 * An id that no template has stays a string, which is how the unknown ones are told apart below.
 */
const templates = ids.map((id) => templateRecords.find((template) => template.id === id) ?? id);
const unknown = templates.filter((template) => typeof template === 'string');
// A call without ids ends here too, and so prints the ids to choose from.
if (ids.length === 0 || unknown.length > 0) {
  console.error(`Unknown: ${unknown.join(', ')}\nKnown: ${templateRecords.map(({ id }) => id).join(' ')}`);
  process.exit(2);
}

/**
 * Later entries win: every extra colour starts as the same grey, the theme's swatches go over it,
 * and `panel2` has the last word.
 */
const tokens: Record<string, string> = {
  ...Object.fromEntries(Object.keys(extraColourTokens).map((key) => [key, '#8a93a0'])),
  ...Object.fromEntries(themeColourTokens.map(({ key, swatch }) => [key, swatch])),
  panel2: '#131922',
};
/**
 * The font goes into the page as base64, so the page has no file to fetch. The path counts from
 * the working directory, which has to be the one with `node_modules`.
 */
const font = readFileSync('node_modules/@fontsource-variable/saira/files/saira-latin-wght-normal.woff2');
const page = `<style>@font-face{font-family:s;font-weight:100 900;src:url(data:font/woff2;base64,${font.toString('base64')})}
body{margin:0;background:#56705c;font:16px s;color:#eef2f6}div{position:absolute;box-sizing:border-box;white-space:pre}</style>`;

/** Values that only pages work out. */
const fromPages = {
  statusFlagLabel: 'Green flag',
  statusFlagColor: '#2ed573',
  statusCountdown: '24 / 60',
  statusCountdownLabel: 'Lap',
};

mkdirSync('build/sketches', { recursive: true });
const browser = await openBrowser();
try {
  for (const template of templates) {
    // For the type checker: with a string in the list, the process has already ended above.
    if (typeof template === 'string') continue;
    const { id, doc } = template;
    const cars = demoTopicPayload.standings.cars.slice(0, 3);
    // Every trigger counts as fired once for each of the first three cars, so what is bound to one
    // has something to show. The values of `fireOn` go round: with two of them, the third car has
    // the first again. With none, the value is null.
    const triggers: TriggerFires = Object.fromEntries(
      (doc.triggers ?? []).map(({ id: triggerId, fireOn = [], snapshot = [], scope }) => [
        triggerId,
        {
          instances: cars.map((car, index) => ({
            carIdx: scope === 'car' ? car.carIdx : null,
            value: fireOn[index % fireOn.length] ?? null,
            snap: Object.fromEntries(
              snapshot.map(({ key, binding }) => {
                // A binding without a selector reads from the row, and the row is the car of this
                // instance.
                const selected = { ...binding, selector: binding.selector ?? { type: 'row' as const } };
                return [key, resolveDataPoint(selected, rowContext(demoTopicPayload, { rowCar: car }))];
              }),
            ),
          })),
        },
      ]),
    );
    const { w: width, h: height } = docCanvas(doc);
    const tab = await browser.newPage({ viewport: { width, height } });
    await tab.setContent(page + draw(doc.elements, { ...demoTopicPayload, triggers, derived: fromPages }));
    // Playwright waits for the promise this gives. Without it, the picture could be taken before
    // the font is in use.
    await tab.evaluate('document.fonts.ready');
    await tab.screenshot({ path: `build/sketches/${id}.png` });
    await tab.close();
    console.log(`build/sketches/${id}.png`);
  }
} finally {
  // Also when a template fails, so that no browser is left running.
  await browser.close();
}

/**
 * Siblings keep their order and all are placed absolutely, so a later one lies on top of an
 * earlier one.
 */
function draw(elements: readonly GraphicElement[], context: BindingContext): string {
  return elements.map((element) => drawOne(element, context)).join('');
}

function drawOne(element: GraphicElement, context: BindingContext): string {
  // `--all` passes over `visible` only: an element that is `off` stays away, and states still go
  // by their own conditions.
  if (element.off || (!options.all && !conditionHolds(element.visible, context))) return '';
  const states = (element.states ?? []).filter((state) => conditionHolds(state.when, context));
  if (states.some((state) => state.hide)) return '';
  // Of the states that hold, the last one wins, property by property. What no state names stays as
  // the element has it.
  const style = Object.assign({}, element.style, ...states.map((state) => state.style)) as StyleSpec;
  const { x, y, w, h } = element.frame;
  // A text is a flex box, to centre it in its height. `text-align` doesn't move the shrunken text
  // inside such a box, so its side is set with `justify-content` as well.
  const line = { left: 'start', center: 'center', right: 'end' }[style.align ?? 'left'];
  const isText = element.type === 'text' || element.type === 'dataText';
  const flow = isText ? `display:flex;align-items:center;justify-content:${line};` : '';
  const place = `left:${x}px;top:${y}px;width:${w}px;height:${h}px;${flow}`;
  // An absolute div is the origin for the divs in it, so the frames of children count from its
  // corner and not from the canvas.
  return `<div title="${element.id}" style="${place}${css(style, context)}">${content(element, context)}</div>`;
}

function content(element: GraphicElement, context: BindingContext): string {
  const { w, h } = element.frame;
  switch (element.type) {
    case 'panel':
      return '';
    case 'text':
      return element.text;
    case 'dataText': {
      const { binding, format, prefix = '', suffix = '', decimals } = element;
      const value = resolveDataPoint(binding, context);
      // Zero and false are values and are shown. Only null and an empty text go on to the
      // fallback, and without one a dash shows that data is missing.
      if (value !== null && value !== '') return prefix + say(value, format, decimals) + suffix;
      const { fallback } = element;
      if (typeof fallback === 'string') return fallback;
      if (fallback?.mode === 'hide') return '';
      return fallback?.mode === 'text' ? fallback.text : '—';
    }
    case 'stack':
      return draw(element.children, context);
    case 'repeater': {
      const { columns = 1, rowGap = 0, columnGap = 0, rowCount, rowHeight } = element;
      const lines = Math.ceil(rowCount / columns);
      // What the gaps leave is shared equally: a width of 620 with 2 columns and a gap of 20 gives
      // 300 each, and the second column starts at 320.
      const width = (w - (columns - 1) * columnGap) / columns;
      return rowsOf(element.list, context, element.sort)
        .slice(0, rowCount)
        .map((row, index) => {
          const [column, line] =
            columns > 1 ? [index % columns, Math.floor(index / columns)] : [0, index % lines];
          const place = `left:${column * (width + columnGap)}px;top:${line * (rowHeight + rowGap)}px`;
          return `<div style="${place};width:${width}px;height:${rowHeight}px">${draw(element.row, row)}</div>`;
        })
        .join('');
    }
    case 'ticker': {
      const step = element.itemWidth + (element.gap ?? 24);
      // As many as begin within the width: 1000 px at a step of 300 take 4 items, the last of them
      // beginning at 900 and free to reach past the edge.
      const items = rowsOf(element.list, context).slice(0, Math.ceil(w / step));
      return items
        .map(
          (row, index) => `<div style="left:${index * step}px;height:${h}px">${draw(element.row, row)}</div>`,
        )
        .join('');
    }
    // Types without a drawing of their own get a dashed frame with their name, so their place and
    // size can still be judged.
    default:
      return `<div style="inset:0;border:2px dashed #fff8;font-size:11px;color:#fff">${element.type}</div>`;
  }
}

function rowsOf(
  list: ListSource,
  context: BindingContext,
  sort?: 'position' | 'classPosition' | 'startPosition',
) {
  // Cars come first and other rows after them. `listRow` counts from 1 through both, so it is
  // given only once they are joined.
  const cars = repeaterSourceCars(list, context, sort).map((car) => ({ rowCar: car, row: null }));
  const others = resolveRepeaterRows(list, context).map((row) => ({ rowCar: row.car, row }));
  return [...cars, ...others].map((row, index) => rowContext(context, { ...row, listRow: index + 1 }));
}

function say(value: Exclude<BoundValue, null>, format: string | undefined, decimals?: number): string {
  if (typeof value === 'string') {
    // The two shorten differently: of "Anna de Vries", `abbrev3` takes the last word and gives
    // "VRI", while `lastName` drops only the first and gives "de Vries". A single word stays whole
    // with `lastName`, as `indexOf` gives -1 and the slice starts at 0.
    if (format === 'abbrev3') return (value.split(' ').at(-1) ?? value).slice(0, 3).toUpperCase();
    return format === 'lastName' ? value.slice(value.indexOf(' ') + 1) : value;
  }
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (format === 'lapTime') return formatLapTime(value, decimals);
  if (format === 'clock') return clockText(value);
  if (format === 'ordinal') return `P${value}`;
  if (format === 'temp') return `${Math.round(value)} °C`;
  // Expects a share of 1: 0.426 becomes 43%.
  if (format === 'percent') return `${Math.round(value * 100)}%`;
  // Formats that begin with "race" are written like gaps: 3.46 becomes +3.5 unless `decimals` says
  // otherwise.
  if (format === 'gap' || format?.startsWith('race')) return `+${value.toFixed(decimals ?? 1)}`;
  return format === 'integer' ? String(Math.round(value)) : String(value);
}

function css(style: StyleSpec, context: BindingContext): string {
  // A `colorStyle` goes before a raw colour, and that before a token. A token that `tokens` lacks
  // leaves this undefined, so the field is dropped below and the ink of the surrounding div is
  // inherited.
  const ink = style.colorStyle
    ? colour(style.colorStyle, context)
    : (style.colorRaw ?? tokens[style.color ?? '']);
  const border = style.borderColorStyle
    ? colour(style.borderColorStyle, context)
    : (style.borderColorRaw ?? tokens[style.borderColor ?? '']);
  const { top = 0, right = 0, bottom = 0, left = 0 } = style.borderSides ?? {};
  const corners = style.radiusCorners;
  const clip = style.clipPath?.points.map((point) => `${point.x}% ${point.y}%`).join();
  // The order matters in CSS: `border` is a shorthand that sets width, style and colour of all
  // sides, so the fields for single sides have to follow it.
  const fields: Record<string, string | number | undefined> = {
    background: style.fill
      ? fill(style.fill, context)
      : (style.backgroundRaw ?? tokens[style.background ?? '']),
    color: ink,
    'font-size': style.fontSize && `${style.fontSize}px`,
    'font-weight': style.fontWeight,
    'font-style': style.italic ? 'italic' : undefined,
    'letter-spacing': style.letterSpacing && `${style.letterSpacing}px`,
    'line-height': style.lineHeight ? `${style.lineHeight}px` : '1.2',
    'text-align': style.align,
    'text-transform': style.uppercase ? 'uppercase' : style.textTransform,
    opacity: style.opacity,
    padding: style.padding && `${style.padding}px`,
    'border-radius': corners
      ? [corners.tl, corners.tr, corners.br, corners.bl].map((px = 0) => `${px}px`).join(' ')
      : style.radius && `${style.radius}px`,
    border: style.borderWidth && `${style.borderWidth}px solid ${border}`,
    'border-width': style.borderSides && `${top}px ${right}px ${bottom}px ${left}px`,
    'border-style': style.borderSides && 'solid',
    'border-color': border,
    transform: `rotate(${style.rotate ?? 0}deg) skewX(${style.skewX ?? 0}deg)`,
    'clip-path': clip && `polygon(${clip})`,
  };
  // Zero is kept, since an opacity of 0 has to be written. Only undefined and empty values are
  // dropped.
  return Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => `${name}:${value};`)
    .join('');
}

function fill(spec: FillSpec, context: BindingContext): string {
  if (spec.kind === 'solid') return colour(spec.color, context);
  if (spec.kind === 'image') return '#1b1e22';
  // `at` runs from 0 to 1, so a stop at 0.25 stands at 25%. A linear gradient without an angle
  // runs from top to bottom.
  const stops = spec.stops.map((stop) => `${colour(stop.color, context)} ${stop.at * 100}%`).join();
  return spec.kind === 'linear'
    ? `linear-gradient(${spec.angle ?? 180}deg,${stops})`
    : `radial-gradient(${stops})`;
}

function colour(value: ColourValue, context: BindingContext): string {
  // A token that `tokens` lacks comes out red, which stands out in the picture.
  let css = 'raw' in value ? value.raw : 'token' in value ? (tokens[value.token] ?? 'red') : 'red';
  // A bound colour comes from the data, or is the accent where the data has none. With `ink` it is
  // a fixed dark tone, and the data isn't asked.
  if ('bind' in value)
    css = value.ink ? '#0c1016' : String(resolveDataPoint(value.bind, context) ?? tokens.accent);
  // Mixed first and made transparent after, so `alpha` applies to the mixture. An amount of 0.3
  // keeps 30% of the colour itself and takes 70% of the other. An alpha of 0 counts as given and
  // makes it invisible.
  if (value.mix) css = `color-mix(in srgb,${css} ${value.mix.amount * 100}%,${value.mix.with})`;
  return value.alpha === undefined ? css : `color-mix(in srgb,${css} ${value.alpha * 100}%,transparent)`;
}
