import type { GraphicElement } from '#common/document/format/elements.ts';
import { patched } from '#common/lib/patched.ts';
import { movesAlike } from '../motionSide.ts';

type Motion = Pick<GraphicElement, 'enter' | 'exit'>;

/** How all of them come and go, as the last one to come does; undefined where they differ or are there at once. */
export function sharedMotion(elements: readonly GraphicElement[]): Motion | undefined {
  const delayOf = ({ enter }: Motion) => enter?.delayMs ?? 0;
  const [last] = elements.toSorted((a, b) => delayOf(b) - delayOf(a));
  if (!last?.enter || last.enter.kind === 'none') return undefined;
  const { enter, exit } = last;
  return elements.every((one) => one.enter && movesAlike(one.enter, enter)) ? { enter, exit } : undefined;
}

/** What has a motion of its own keeps it. */
export const withMotion = (element: GraphicElement, motion: Motion | undefined): GraphicElement =>
  motion && !element.enter && !element.exit ? patched(element, motion) : element;
