// Tables with hundreds of elements that come on air at once would hold up all that moves on the page: they are drawn a
// few rows at a time, the first ones first. A row has its place, and its entrance runs, from the beginning.
import { useEffect, useState } from 'react';
import { isStillRender } from '../../../core/page/pageKind.ts';

/** Elements that are drawn in one go: some ten milliseconds of work. */
const AT_ONCE = 60;

interface Row {
  index: number;
  elements: number;
  draw(): void;
}

const waiting = new Set<Row>();
let room = AT_ONCE;
let isNextDue = false;
/** Pictures come in between, and no page slows it down as it does with timers. */
const turns = new MessageChannel();
turns.port1.onmessage = drawNext;

function askForTurn() {
  if (!isNextDue) turns.port2.postMessage(null);
  isNextDue = true;
}

function takeRoom(elements: number): boolean {
  askForTurn();
  if (room <= 0) return false;
  room -= elements;
  return true;
}

function drawNext() {
  isNextDue = false;
  room = AT_ONCE;
  for (const row of [...waiting].sort((a, b) => a.index - b.index)) {
    if (!takeRoom(row.elements)) return;
    waiting.delete(row);
    row.draw();
  }
}

/** How late the elements of a row are drawn, ms; null while they wait for their turn. */
export function useTurn(index: number, elements: number, waits: boolean): number | null {
  const [came] = useState(() => performance.now());
  const [lateMs, setLate] = useState(() => {
    const isAmongFirst = index * elements < AT_ONCE;
    return !waits || isStillRender() || (isAmongFirst && takeRoom(elements)) ? 0 : null;
  });
  const isWaiting = lateMs === null;
  useEffect(() => {
    if (!isWaiting) return;
    const row = { index, elements, draw: () => setLate(performance.now() - came) };
    waiting.add(row);
    askForTurn();
    return () => void waiting.delete(row);
  }, [isWaiting, index, elements, came]);
  return lateMs;
}
