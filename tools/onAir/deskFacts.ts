/*
 * Reads table cells and the number sheet out of the DOM into one flat list of facts, each tied to
 * a car number. A table row brings its own number, while all entries of the sheet share the one
 * from the chips above.
 */
import type { ShownFact } from './shownFacts.ts';

/** What the live timing and the commentator's page say. Runs in the page, so it uses only what it declares itself. */
export function deskFacts(): ShownFact[] {
  const textIn = (node: Element | null | undefined) => node?.textContent?.replace(/\s+/g, ' ').trim() ?? '';
  const ofTable = [...document.querySelectorAll('.lt-window tbody tr[data-key]')].flatMap((row) => {
    const carNumber = textIn(row.querySelector('.lt-num'));
    return [...row.querySelectorAll('td')].flatMap((cell) => {
      // Skips classes for looks or state: "lt-r lt-gap" gives "gap", and "lt-t-deleted" alone
      // gives no column.
      const column = cell.className.match(/lt-(?!(?:[lcr]|t-\w+|pos|pending|resized)\b)(\w+)/)?.[1];
      const slot = column ?? (cell.classList.contains('pos') ? 'pos' : '');
      const text = textIn(cell.querySelector('.ui-table-name')?.firstElementChild ?? cell);
      const isStruck = cell.classList.contains('lt-t-deleted');
      return slot && text ? [{ overlay: 'live timing', slot, label: '', text, carNumber, isStruck }] : [];
    });
  });
  const chips = [...document.querySelectorAll('.cm-identity .cm-chips > *')].map(textIn);
  // "#12" becomes "12"; without such a chip the number stays empty, and the check of deleted laps
  // passes over those facts.
  const carNumber = chips.find((chip) => chip.startsWith('#'))?.slice(1) ?? '';
  const ofSheet = [...document.querySelectorAll('.cm-numbers > div')].map((entry) => ({
    overlay: 'commentator',
    slot: 'statValue',
    label: textIn(entry.querySelector('dt')),
    text: textIn(entry.querySelector('dd')),
    carNumber,
    isStruck: entry.querySelector('s') !== null,
  }));
  return [...ofTable, ...ofSheet];
}
