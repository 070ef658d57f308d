// Names and teams share a row. The driver's name goes before the team's while that stays readable; then it gives way.
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { onThemeSheet } from '../../../core/theme/loadThemeSheet.ts';

/** Of a team's name. Longer ones count as this long. */
export const TEAM_LETTERS = 30;
/** A team too wide for its cell is drawn at this size where that helps. */
const TIGHT = 0.86;
/** In widths of its type size: below it nobody reads the team. */
const LEAST_TEAM = 7;

/** Where names and teams can't both have what they want, teams get this much of it: in every row the same. */
export const TEAM_SHARE = 0.4;
/** In px: a longer name ends in dots rather than being drawn for less room. */
const LEAST_NAME = 70;

/** Narrow letters are reckoned, not measured. */
const SAFE = 0.96;

let canvas: CanvasRenderingContext2D | null | undefined;

function textCanvas(): CanvasRenderingContext2D | null {
  if (canvas === undefined) {
    canvas = typeof document === 'undefined' ? null : document.createElement('canvas').getContext('2d');
  }
  return canvas;
}

const px = (value: string) => Number.parseFloat(value) || 0;

/** Of the texts as the cell would write them; undefined where nothing can be measured. */
export function measureWidestText(cell: Element, texts: readonly string[]): number | undefined {
  const context = textCanvas();
  if (!context) return undefined;
  const style = getComputedStyle(cell);
  const size = px(style.fontSize);
  if (size > 0) context.font = `${style.fontStyle} ${style.fontWeight} ${size}px ${style.fontFamily}`;
  context.fontStretch = canvasStretch(px(style.fontStretch) || 100);
  const spacing = px(style.letterSpacing);
  const widths = texts.map((text) => {
    const written = style.textTransform === 'uppercase' ? text.toUpperCase() : text;
    return context.measureText(written).width + spacing * [...text].length;
  });
  return Math.max(0, ...widths);
}

/** The canvas knows a few widths by name: the next one above is never too narrow. */
function canvasStretch(percent: number): CanvasFontStretch {
  if (percent <= 50) return 'ultra-condensed';
  if (percent <= 62.5) return 'extra-condensed';
  if (percent <= 75) return 'condensed';
  if (percent <= 87.5) return 'semi-condensed';
  return percent <= 100 ? 'normal' : 'semi-expanded';
}

/** What a row leaves its driver's and its team's name, whatever the page is scaled by. */
export function rowFreeWidth(row: HTMLElement): number {
  const style = getComputedStyle(row);
  const scale = row.offsetWidth > 0 ? row.getBoundingClientRect().width / row.offsetWidth || 1 : 1;
  const cells = [...row.children] as HTMLElement[];
  const others = cells
    .filter((cell) => !cell.matches('[data-fit]'))
    .map((cell) => {
      const { marginLeft, marginRight } = getComputedStyle(cell);
      return cell.getBoundingClientRect().width / scale + px(marginLeft) + px(marginRight);
    });
  const inner = row.clientWidth - px(style.paddingLeft) - px(style.paddingRight);
  return others.reduce((left, width) => left - width, inner - px(style.columnGap) * (cells.length - 1));
}

/** For the root of a board; `onFree` hears what its rows leave for both. Runs again with another `layoutKey` or other teams, once fonts have come, and when its width changes. */
export function useNameFitting(
  layoutKey: string,
  teams: readonly string[],
  onFree: (px: number) => void,
): RefObject<HTMLDivElement | null> {
  const root = useRef<HTMLDivElement>(null);
  const [refresh, setRefresh] = useState(0);
  useEffect(() => {
    const board = root.current;
    if (!board) return;
    let isGone = false;
    const again = () => {
      if (!isGone) setRefresh((before) => before + 1);
    };
    void document.fonts.ready.then(again);
    const forgetSheets = onThemeSheet(again);
    // Another theme brings other letters.
    document.fonts.addEventListener('loadingdone', again);
    let width = board.clientWidth;
    const observer = new ResizeObserver(() => {
      if (board.clientWidth === width) return;
      width = board.clientWidth;
      again();
    });
    observer.observe(board);
    return () => {
      isGone = true;
      forgetSheets();
      document.fonts.removeEventListener('loadingdone', again);
      observer.disconnect();
    };
  }, []);

  const names = teams.join('\n');
  useLayoutEffect(() => {
    if (!root.current) return;
    fitNames(root.current, names ? names.split('\n') : []);
    const rows = [...root.current.querySelectorAll<HTMLElement>('[data-row]')];
    // Nothing has a width while the graphic is hidden.
    const free = Math.floor(Math.min(...rows.map(rowFreeWidth)));
    if (free > 0 && Number.isFinite(free)) onFree(free);
  }, [layoutKey, names, refresh, onFree]);
  return root;
}

/** As wide as the theme writes them. */
function lettersIn(name: HTMLElement): number {
  const { style } = name;
  return px(style.getPropertyValue('--len')) * (px(getComputedStyle(name).getPropertyValue('--caps')) || 1);
}

function fitNames(board: HTMLElement, teams: readonly string[]): void {
  const all = (selector: string, within: HTMLElement = board) => [
    ...within.querySelectorAll<HTMLElement>(selector),
  ];
  const nameCells = all('[data-fit="name"]');
  const teamCells = all('[data-fit="team"]');
  for (const cell of teamCells) delete cell.dataset.tight;
  for (const cell of nameCells) {
    cell.style.minWidth = '';
    cell.style.removeProperty('--room');
    cell.style.removeProperty('--longest');
    cell.classList.remove('is-narrow');
  }

  const [firstTeam] = teamCells;
  const widest = firstTeam && measureWidestText(firstTeam, teams);
  const least = LEAST_TEAM * ((firstTeam && px(getComputedStyle(firstTeam).fontSize)) || 12);
  const lists = all('[data-fit-list]').map((list) => {
    if (widest === undefined) return { list };
    const natural = Math.ceil(widest) + 2;
    const rooms = all('[data-row]', list).map((row) => {
      const name = row.querySelector('[data-fit="name"]');
      const needed = name ? Math.ceil(measureWidestText(name, [name.textContent ?? '']) ?? 0) + 3 : 0;
      const free = rowFreeWidth(row);
      return { free, besideName: Math.floor(free - needed) };
    });
    const squeezed = Math.min(natural, ...rooms.map(({ besideName }) => besideName));
    const share = Math.floor(Math.min(...rooms.map(({ free }) => free)) * TEAM_SHARE);
    return { list, natural, squeezed, shared: Math.min(natural, Math.max(least, share)) };
  });
  const isReadable = lists.every(({ squeezed }) => squeezed === undefined || squeezed >= least);
  for (const { list, squeezed, shared } of lists) {
    const width = isReadable ? squeezed : shared;
    if (width === undefined) list.style.removeProperty('--cho-tm-w');
    else list.style.setProperty('--cho-tm-w', `${width}px`);
    list.toggleAttribute('data-fitted', width !== undefined);
  }

  for (const cell of nameCells) cell.style.minWidth = 'max-content';
  const isTooLong = ({ parentElement: row }: HTMLElement) =>
    row !== null && row.scrollWidth > row.clientWidth;
  const tooLong = nameCells.filter(isTooLong);
  // All names of a board stand in one font. It may be set larger than the first one, so that more of them are too long.
  if (tooLong.length > 0) {
    for (const cell of nameCells) cell.classList.add('is-narrow');
    narrowNames(
      nameCells,
      nameCells.filter((cell) => tooLong.includes(cell) || isTooLong(cell)),
    );
    for (const { list, natural } of lists) if (natural) widenTeams(list, natural);
  }
  const tight = teamCells.filter(({ firstElementChild: text }) => {
    const { scrollWidth = 0, clientWidth = 0 } = text ?? {};
    return scrollWidth > clientWidth + 1 && scrollWidth * TIGHT + 2 <= clientWidth;
  });
  for (const cell of tight) cell.dataset.tight = '';
}

/** Teams that were squeezed get the room that no driver of the list needs in narrower letters. */
function widenTeams(list: HTMLElement, natural: number): void {
  const width = px(list.style.getPropertyValue('--cho-tm-w'));
  const names = [...list.querySelectorAll<HTMLElement>('[data-fit="name"]')];
  const spare = names.map((cell) => {
    const { paddingLeft, paddingRight } = getComputedStyle(cell);
    const text = cell.firstElementChild?.scrollWidth ?? cell.clientWidth;
    return cell.clientWidth - px(paddingLeft) - px(paddingRight) - text - 1;
  });
  const more = Math.floor(Math.min(natural - width, ...spare));
  if (more <= 0) return;
  for (const { style } of names) {
    if (px(style.minWidth) > 0) style.minWidth = `${px(style.minWidth) - more}px`;
  }
  list.style.setProperty('--cho-tm-w', `${width + more}px`);
}

/** As everywhere on air, letters get narrower and smaller before any is lost, and all look like the longest. */
function narrowNames(names: readonly HTMLElement[], tooLong: readonly HTMLElement[]): void {
  for (const cell of tooLong) cell.style.minWidth = '0';
  const widths = tooLong.map((cell) => cell.offsetWidth);
  const rooms = tooLong.map((cell, index) => (widths[index] ?? 0) - px(getComputedStyle(cell).paddingLeft));
  const room = Math.max(LEAST_NAME, Math.min(...rooms) * SAFE);
  const longest = Math.max(1, ...names.map(lettersIn));
  tooLong.forEach((cell, index) => {
    // What the name gives up must not go to the team.
    cell.style.minWidth = `${widths[index]}px`;
  });
  for (const cell of names) {
    cell.style.setProperty('--room', String(room));
    cell.style.setProperty('--longest', String(longest));
  }
}
