// Conditions as moments that have names, and back.
import equal from 'fast-deep-equal';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import type { CarMode, ShowWhenChoice } from './choices.ts';

type Condition = VisibilityCondition;
type Test = Condition['all'][number];
type Choices = readonly ShowWhenChoice[];
export type Match = 'all' | 'any';

export type Recognised =
  | { readonly kind: 'always' | 'custom' }
  /** In the order of the tests; one can come twice. */
  | { readonly kind: 'known'; readonly ids: readonly string[]; readonly match: Match };

const testsOf = (condition: Condition | undefined): readonly Test[] => condition?.all ?? [];
/** Of one test it makes no difference. */
const matchOf = ({ all, match = 'all' }: Condition): Match => (all.length > 1 ? match : 'all');

/** Whether both hold at the same moments. How long they are held afterwards is another matter. */
export function sameCondition(a: Condition | undefined, b: Condition | undefined): boolean {
  const [tests, others] = [testsOf(a), testsOf(b)];
  if (!a || !b || tests.length === 0 || others.length === 0) return tests.length === others.length;
  return (
    matchOf(a) === matchOf(b) &&
    tests.length === others.length &&
    tests.every((test) => others.some((other) => equal(test, other)))
  );
}

/** Made of one test, so that it can stand beside others. */
export const isSingleChoice = (choice: ShowWhenChoice, car: CarMode) => choice.make(car).all.length === 1;

/** Whatever its seconds are. */
function belongs(test: Test, choice: ShowWhenChoice, car: CarMode): boolean {
  const [made] = choice.make(car).all;
  return (
    made !== undefined &&
    made.op === test.op &&
    equal(made.binding, test.binding) &&
    (choice.param ? typeof test.value === 'number' : equal(made.value, test.value))
  );
}

export function classifyShowWhen(
  condition: Condition | undefined,
  choices: Choices,
  car: CarMode,
): Recognised {
  const tests = testsOf(condition);
  if (!condition || tests.length === 0) return { kind: 'always' };
  const isAny = condition.match === 'any';
  const whole = choices.find((choice) => sameCondition(choice.make(car), condition));
  if (whole) return { kind: 'known', ids: [whole.id], match: isAny && tests.length === 1 ? 'any' : 'all' };
  const single = choices.filter((choice) => isSingleChoice(choice, car));
  const ids = tests.map((test) => single.find((choice) => belongs(test, choice, car))?.id);
  return ids.every((id) => id !== undefined)
    ? { kind: 'known', ids, match: isAny ? 'any' : 'all' }
    : { kind: 'custom' };
}

/** The seconds that the condition holds for it. */
export function choiceParamValue(
  condition: Condition | undefined,
  choice: ShowWhenChoice,
  car: CarMode,
): number | undefined {
  const test = choice.param && testsOf(condition).find((one) => belongs(one, choice, car));
  return typeof test?.value === 'number' ? test.value : undefined;
}

export function setChoiceParam(
  condition: Condition,
  choice: ShowWhenChoice,
  car: CarMode,
  seconds: number,
): Condition {
  return {
    ...condition,
    all: mapSame(condition.all, (test) => (belongs(test, choice, car) ? { ...test, value: seconds } : test)),
  };
}

/** Undefined when none of them is known: then it always shows. Seconds and hold time of `current` stay. */
export function buildShowWhen(
  ids: readonly string[],
  match: Match,
  choices: Choices,
  car: CarMode,
  current?: Condition,
): Condition | undefined {
  const conditions = ids
    .flatMap((id) => choices.find((choice) => choice.id === id) ?? [])
    .map((choice) => choice.make(car, choiceParamValue(current, choice, car)));
  const [first, ...others] = conditions;
  if (!first) return undefined;
  const isAny = match === 'any' && (others.length > 0 || first.all.length === 1);
  return {
    ...(others.length > 0 ? { all: conditions.flatMap(({ all }) => all) } : first),
    ...(isAny && { match: 'any' as const }),
    ...(current?.holdMs !== undefined && { holdMs: current.holdMs }),
  };
}

/** One more moment. One that is made of several tests is taken apart, as only single ones stand beside each other. */
export function addShowWhenRow(
  ids: readonly string[],
  match: Match,
  choices: Choices,
  car: CarMode,
): { readonly ids: readonly string[]; readonly match: Match } {
  const single = choices.filter((choice) => isSingleChoice(choice, car));
  const only = ids.length === 1 ? choices.find(({ id }) => id === ids[0]) : undefined;
  const whole = only?.make(car);
  const parts = (whole?.all ?? []).map((test) => single.find((choice) => belongs(test, choice, car))?.id);
  const known = parts.filter((id) => id !== undefined);
  const isApart = whole !== undefined && parts.length > 1 && known.length === parts.length;
  const before = isApart ? known : ids;
  const next = single.find(({ id }) => !before.includes(id)) ?? single[0];
  return {
    ids: next ? [...before, next.id] : before,
    match: isApart ? matchOf(whole) : match,
  };
}

type CommonShowWhen =
  | { readonly kind: 'shared'; readonly condition: Condition | undefined }
  /** So many layers have a condition of their own. */
  | { readonly kind: 'mixed'; readonly withOwn: number };

export function commonShowWhen(elements: readonly GraphicElement[]): CommonShowWhen {
  const [first, ...others] = elements;
  const condition = first?.visible?.all.length ? first.visible : undefined;
  return others.every(({ visible }) => sameCondition(visible, condition))
    ? { kind: 'shared', condition }
    : { kind: 'mixed', withOwn: elements.filter(({ visible }) => visible?.all.length).length };
}

/** All of them show together. Each is held as long as it was before. */
export function applyShowWhenToAll(
  elements: readonly GraphicElement[],
  condition: Condition | undefined,
): readonly GraphicElement[] {
  const tests = testsOf(condition);
  return mapSame(elements, (element) => {
    if (!condition || tests.length === 0) return patched(element, { visible: undefined });
    const holdMs = element.visible?.holdMs ?? condition.holdMs;
    const visible: Condition = {
      all: tests,
      ...(matchOf(condition) === 'any' && { match: 'any' as const }),
      ...(holdMs !== undefined && { holdMs }),
    };
    return patched(element, { visible });
  });
}
