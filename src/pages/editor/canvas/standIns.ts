import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sharedArea } from '#common/lib/rects.ts';
import { canMeet } from '../checks/onScreen/together.ts';
import { walkElements } from '../doc/walk.ts';

/** Of the larger one: what shares so much of its place with another one takes turns with it. */
const SHARED = 0.5;

/**
 * For each element those that stand in its place at other moments, as the names of the flags do, and what comes and goes
 * with them. The first one first.
 */
const standIns = oncePer((doc: GraphicDoc): ReadonlyMap<string, readonly string[]> => {
  const waiting: Waiting[] = [];
  const moments = new Map<string, number>();
  /** Letters that always show: others over them can't be read, as the name of the track over that of the league. */
  const steady: Placed[] = [];
  for (const { element, listId, part, stackId } of walkElements(doc)) {
    const { visible, off, type } = element;
    const place = `${listId} ${part}`;
    if (stackId || off) continue;
    if (visible && visible.all.length > 0) {
      const key = `${place} ${JSON.stringify(visible)}`;
      const moment = moments.get(key) ?? moments.size;
      moments.set(key, moment);
      waiting.push({ element, visible, place, moment });
    } else if (type === 'text' || type === 'dataText') steady.push({ element, place });
  }
  const turns = waiting.map((one) => ({ one, others: waiting.filter((other) => takeTurns(one, other)) }));
  /** Moments that never meet, and of which something stands in the place of something else. */
  const apart = new Set(
    turns.flatMap(({ one, others }) =>
      others.filter((other) => !canMeet([one.visible], [other.visible])).map((other) => pairOf(one, other)),
    ),
  );
  const all = turns.map(({ one, others }) => {
    const known = new Set(others);
    const moving = waiting.filter((other) => known.has(other) || apart.has(pairOf(one, other)));
    const ids = [...moving, ...steady.filter((other) => isInPlaceOf(one, other))];
    return [one.element.id, ids.map(({ element }) => element.id)] as const;
  });
  return new Map(all.filter(([, others]) => others.length > 0));
});

interface Placed {
  readonly element: GraphicElement;
  /** The part of the list in which it stands. */
  readonly place: string;
}

interface Waiting extends Placed {
  readonly visible: NonNullable<GraphicElement['visible']>;
  /** The same for all that show at the same moment in the same place. */
  readonly moment: number;
}

const takeTurns = (a: Waiting, b: Waiting): boolean => a.moment !== b.moment && isInPlaceOf(a, b);

function isInPlaceOf(a: Placed, b: Placed): boolean {
  if (a.place !== b.place || a.element.type !== b.element.type) return false;
  const [one, other] = [a.element.frame, b.element.frame];
  return sharedArea(one, other) > SHARED * Math.max(one.w * one.h, other.w * other.h);
}

function pairOf(a: Waiting, b: Waiting): string {
  return `${a.moment} ${b.moment}`;
}

const nothing: ReadonlySet<string> = new Set();

/**
 * What isn't drawn though it only waits for its moment: another one is seen in its place. `waiting`: what of the graphic
 * itself isn't on air now. Of those in a row one always is.
 */
export function keptBack(
  doc: GraphicDoc,
  waiting: readonly string[],
  selected: readonly string[],
): ReadonlySet<string> {
  const turns = standIns(doc);
  if (turns.size === 0) return nothing;
  const order = [...turns.keys()];
  const own = new Set(doc.elements.map(({ id }) => id));
  const isOnAir = (id: string) => !waiting.includes(id);
  const back = order.filter((id, at) => {
    const others = turns.get(id) ?? [];
    // With all layers selected it isn't this one that is edited.
    if (selected.includes(id) && !others.some((other) => selected.includes(other))) return false;
    if (!own.has(id)) return true;
    return !isOnAir(id) && others.some((other) => isOnAir(other) || order.indexOf(other) < at);
  });
  return new Set(back);
}
