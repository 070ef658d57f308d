// Texts that can be read, and that people would mind all the same as they stand.
import type { DrawnBox } from '../checks/drawnBoxes.ts';
import type { SeenText } from '../checks/seenTexts.ts';
import { columnFaults } from './columns.ts';
import { atEdge, touching } from './crowded.ts';
import { emptyPlates, missingCells } from './emptyPlaces.ts';
import type { Fault } from './fault.ts';
import { needlessDots } from './needlessDots.ts';

/** `isMoving`: lines that run through the picture. */
export function layoutFaults(
  texts: readonly SeenText[],
  boxes: readonly DrawnBox[],
  isMoving: (id: string) => boolean = () => false,
): readonly Fault[] {
  const still = texts.filter(({ id }) => !isMoving(id));
  return [
    ...columnFaults(still),
    ...touching(still),
    ...atEdge(still, boxes),
    ...needlessDots(still, boxes),
    ...emptyPlates(texts, boxes),
    ...missingCells(still, boxes),
  ];
}
