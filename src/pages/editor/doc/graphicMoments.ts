// When a whole graphic shows: a condition that comes on top of those that its layers have themselves.
import equal from 'fast-deep-equal';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';

type Condition = VisibilityCondition;
type Tests = Condition['all'];

const isOneOfSeveral = ({ all, match }: Condition) => all.length > 1 && match === 'any';

/** As tests that all have to hold; null where that can't be said. Several values of one thing are one test. */
function asTests(condition: Condition | undefined): Tests | null {
  if (!condition || !isOneOfSeveral(condition)) return condition?.all ?? [];
  const [first] = condition.all;
  const isOneThing = condition.all.every(({ binding, op }) => op === 'eq' && equal(binding, first?.binding));
  const value = condition.all.map((test) => test.value as string | number);
  return first && isOneThing ? [{ binding: first.binding, op: 'in', value }] : null;
}

/** The way back. */
function asCondition(tests: Tests): Condition | undefined {
  const [first, ...others] = tests;
  if (!first) return undefined;
  if (others.length > 0 || first.op !== 'in' || !Array.isArray(first.value)) return { all: tests };
  return { all: first.value.map((value) => ({ binding: first.binding, op: 'eq', value })), match: 'any' };
}

interface GraphicMoments {
  /** What all layers wait for. */
  readonly condition: Condition | undefined;
  /** So many wait for something else as well. */
  readonly withOwn: number;
}

export function graphicMoments(elements: readonly GraphicElement[]): GraphicMoments {
  const [first] = elements;
  if (elements.every(({ visible }) => equal(testsIn(visible), testsIn(first?.visible))))
    return { condition: first?.visible?.all.length ? first.visible : undefined, withOwn: 0 };
  const shared = sharedTests(elements);
  const ownOf = ({ visible }: GraphicElement) =>
    visible !== undefined && visible.all.length > 0 && !isShared(visible, shared);
  const condition = asCondition(shared);
  // It is held as long as the layers that wait for nothing else.
  const { holdMs } = (elements.find((element) => !ownOf(element)) ?? first)?.visible ?? {};
  return {
    condition: condition && { ...condition, ...(holdMs !== undefined && { holdMs }) },
    withOwn: elements.filter(ownOf).length,
  };
}

const testsIn = (visible: Condition | undefined) =>
  visible?.all.length ? [visible.all, isOneOfSeveral(visible)] : null;

const isShared = (visible: Condition, shared: Tests) =>
  asTests(visible)?.every((test) => shared.some((one) => equal(one, test))) ?? false;

function sharedTests(elements: readonly GraphicElement[]): Tests {
  const all = elements.map(({ visible }) => asTests(visible));
  const [first] = all;
  return (first ?? []).filter((test) => all.every((tests) => tests?.some((one) => equal(one, test))));
}

/**
 * Their own moments stay, and so does a hold time other than that of the graphic. The very same layers where one of them has some, and it or the graphic is to wait for one of
 * several different things: a condition can't say both.
 */
export function setGraphicMoments(
  elements: readonly GraphicElement[],
  next: Condition | undefined,
): readonly GraphicElement[] {
  const { condition, withOwn } = graphicMoments(elements);
  const before = asTests(condition);
  const wanted = asTests(next);
  if (withOwn > 0 && (!wanted || !before || elements.some(({ visible }) => !asTests(visible))))
    return elements;
  const { holdMs: _, ...bare } = next ?? { all: [] };
  return mapSame(elements, (element) => {
    const { visible } = element;
    const own = (withOwn > 0 && asTests(visible)) || [];
    const kept = own.filter(
      (test) => ![...(before ?? []), ...(wanted ?? [])].some((one) => equal(one, test)),
    );
    const holdMs = next && visible?.holdMs === condition?.holdMs ? next.holdMs : visible?.holdMs;
    const held = holdMs !== undefined && { holdMs };
    if (kept.length === 0)
      return patched(element, { visible: next && next.all.length > 0 ? { ...bare, ...held } : undefined });
    return patched(element, { visible: { all: [...(wanted ?? []), ...kept], ...held } });
  });
}

/**
 * For a layer that stands free of what held it: it goes on waiting for both. Where one of them waits for one of several
 * different things a condition can't say both; then the layer comes and goes with the rest.
 */
export function inBothMoments(
  whole: Condition | undefined,
  own: Condition | undefined,
): Condition | undefined {
  if (!whole?.all.length) return own;
  const [first, second] = [asTests(whole), asTests(own)];
  const more = first && second?.filter((test) => !first.some((one) => equal(one, test)));
  const both = first && more && more.length > 0 ? { all: [...first, ...more] } : whole;
  const holdMs = own?.holdMs ?? whole.holdMs;
  return { ...both, ...(holdMs !== undefined && { holdMs }) };
}
