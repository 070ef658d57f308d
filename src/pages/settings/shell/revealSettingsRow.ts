// Brings a row of the settings into view by its words, also out of a block that is closed: what is in such a block isn't
// on the page, so the blocks are opened one after another until the row is there.

import { normalizeSearchText } from '#common/lib/searchText.ts';
import { reducedMotionOn } from '../../core/page/pageKind.ts';
import { focusableIn } from '../../core/ui/moveFocus.ts';
import { requestNestedReveal } from '../../core/ui/nestedReveal.ts';

/** The page needs this long to show what it has without opening anything. */
const OPEN_BLOCKS_AFTER_MS = 250;
const GIVE_UP_AFTER_MS = 2500;
/** A busy machine may fetch the section for so long; the times above count from when it is there. */
const LOADING_MS = 15_000;
/** A block that is still closed then doesn't listen. */
const BLOCK_OPENS_MS = 300;
const FLASH_MS = 1800;

/** It scrolls, so that its parts, not itself, grow. */
const PANE = '.set-body';
const LABELS = [
  '.set-field-label',
  '.set-nested-title',
  '.ovg-title',
  '.form-head',
  '.form-rows .ui-line > :first-child',
  '.hk-label',
  '.oc-name',
  '.ui-tile-head > b',
  '[role=tab]',
  'button.ui-btn',
  'legend',
  'h3',
  'h4',
].join();
const ROWS = '.set-field, .hk-row, .ui-line, .oc, .ovg, .set-nested, .ui-tile';

/** Returns the end of the search; `onDone` tells whether the row was found. */
export function revealSettingsRow(label: string, onDone?: (found: boolean) => void): () => void {
  const wanted = normalizeSearchText(label);
  const askedAt = performance.now();
  let startedAt = askedAt;
  const tried = new Set<string>();
  /** Only when no label says just this does one that holds it count. */
  let isExact = true;
  let opened: { title: string; at: number } | null = null;
  let frame = requestAnimationFrame(look);

  function look(): void {
    const pane = document.querySelector(PANE);
    const found = pane && findSettingsLabel(pane, wanted, isExact);
    if (found) {
      opened = null;
      revealFoundRow(found);
      onDone?.(true);
      return;
    }
    const now = performance.now();
    if (!pane?.querySelector(LABELS) && now - askedAt < LOADING_MS) startedAt = now;
    const isSearching = pane !== null && now - startedAt > OPEN_BLOCKS_AFTER_MS && openNext(pane, now);
    if (!isSearching && now - startedAt > GIVE_UP_AFTER_MS) {
      closeOpened();
      onDone?.(false);
      return;
    }
    frame = requestAnimationFrame(look);
  }

  /** False when all blocks have been looked into, twice. */
  function openNext(pane: Element, now: number): boolean {
    const closed = [...pane.querySelectorAll('.set-nested:not(.open) .set-nested-title')].map(
      ({ textContent }) => textContent,
    );
    if (opened) {
      const isOpening = closed.includes(opened.title) && now - opened.at < BLOCK_OPENS_MS;
      if (!isOpening) closeOpened();
      return true;
    }
    const title = closed.find((one) => !tried.has(one));
    if (title === undefined) {
      if (!isExact) return false;
      isExact = false;
      tried.clear();
      return true;
    }
    tried.add(title);
    opened = { title, at: now };
    requestNestedReveal(title, true);
    return true;
  }

  function closeOpened(): void {
    if (opened) requestNestedReveal(opened.title, false);
    opened = null;
  }

  return () => {
    cancelAnimationFrame(frame);
    closeOpened();
  };
}

/**
 * The group that is called this, else the first label that says just this, else one that begins with it, else one that
 * holds it.
 */
function findSettingsLabel(pane: Element, wanted: string, isExact: boolean): HTMLElement | null {
  if (wanted === '') return null;
  const scoreOf = (label: HTMLElement) => {
    const text = normalizeSearchText(label.textContent);
    if (text === wanted) return label.matches('.ovg-title') ? 4 : 3;
    if (isExact || label.matches('.ui-btn')) return 0;
    return text.startsWith(wanted) ? 2 : Number(text.includes(wanted));
  };
  let best: HTMLElement | null = null;
  let bestScore = 0;
  for (const label of pane.querySelectorAll<HTMLElement>(LABELS)) {
    const score = scoreOf(label);
    if (score > bestScore) [best, bestScore] = [label, score];
  }
  return best;
}

function revealFoundRow(label: HTMLElement): void {
  if (label.matches('.set-nested:not(.open) .set-nested-title')) requestNestedReveal(label.textContent, true);
  if (label.role === 'tab' && label.ariaSelected !== 'true') label.click();
  const row = label.closest(ROWS) ?? label;
  const behavior = reducedMotionOn() ? 'auto' : 'smooth';
  // By then an opened block has its size, and its other classes.
  requestAnimationFrame(() => {
    // The keyboard goes on from there. But the first key of a theme puts it on air.
    if (!row.matches('.ui-tile')) focusableIn(row)[0]?.focus({ preventScroll: true });
    bringIntoView(row, behavior);
    row.classList.add('set-hit-flash');
    const letGo = keepInView(row);
    setTimeout(() => {
      row.classList.remove('set-hit-flash');
      letGo();
    }, FLASH_MS);
  });
}

function bringIntoView(row: Element, behavior: ScrollBehavior): void {
  // The middle of a whole graphic's settings shows neither its name nor what comes first.
  row.scrollIntoView({ block: row.clientHeight > innerHeight / 2 ? 'start' : 'center', behavior });
}

/** What comes later, in it or above it, would push it away. Whoever scrolls himself isn't held. */
function keepInView(row: Element): () => void {
  const pane = row.closest(PANE);
  // It also tells the sizes with which it begins.
  let isBegun = false;
  const sizes = new ResizeObserver(() => {
    if (isBegun) bringIntoView(row, 'auto');
    isBegun = true;
  });
  const letGo = () => {
    sizes.disconnect();
    for (const event of ['wheel', 'pointerdown', 'keydown']) pane?.removeEventListener(event, letGo);
  };
  for (const event of ['wheel', 'pointerdown', 'keydown']) pane?.addEventListener(event, letGo);
  for (const part of pane?.children ?? []) sizes.observe(part);
  return letGo;
}
