// The moments of a race by their names. Each stands for a condition; one that is made of such moments can be told, and
// changed, without a single test in sight.
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { triggerName } from '../../../overlays/custom/triggers/triggerName.ts';

/** Whose car is meant: the one in the picture, or that of the row. */
export type CarMode = 'focused' | 'row';

/** In seconds. */
interface ChoiceParam {
  /**
   * Used by `within` when a condition is made without seconds, so it has to lie between `min` and
   * `max`.
   */
  readonly default: number;
  readonly min: number;
  readonly max: number;
  readonly labelKey: string;
}

/** As menus list them: most layers of a graphic with popups wait for one. */
export const choiceGroups = ['popup', 'car', 'row', 'race', 'league'] as const;

/**
 * `make` is what ties a name to its tests: a condition is recognised by making each choice and
 * comparing. A change to what `make` returns therefore leaves conditions written before it
 * unrecognised.
 */
export interface ShowWhenChoice {
  /**
   * Has to be unique in a list of choices, since lookups by id take the first that fits.
   */
  readonly id: string;
  readonly group: (typeof choiceGroups)[number];
  readonly labelKey: string;
  /** Of what the operator has made himself. */
  readonly name?: string;
  /**
   * Set where `make` heeds its seconds. Any number in the test then counts as this choice.
   */
  readonly param?: ChoiceParam;
  readonly make: (car: CarMode, seconds?: number) => VisibilityCondition;
}

type Test = VisibilityCondition['all'][number];
type Make = ShowWhenChoice['make'];

/**
 * A single test without `match`, the form in which a choice can stand beside others.
 */
const one = (binding: DataBinding, op: string, value: Test['value']): VisibilityCondition => ({
  all: [{ binding, op, value }],
});
/**
 * The selector stays open until the mode is known: `car('position', 'eq', 1)` called with `'row'`
 * asks whether the car of that row is first. Seconds passed to it are ignored.
 */
const car =
  (field: string, op: string, value: number | boolean): Make =>
  (type) =>
    one({ scope: 'car', selector: { type }, field }, op, value);
const flag = (value: string) => one({ scope: 'session', field: 'flag' }, 'eq', value);
const even = (value: boolean) => one({ scope: 'listRow', field: 'even' }, 'eq', value);
/**
 * Like `car`, but with an upper bound that is itself included. With `placeHold` and no seconds the
 * bound is 5, so a place gained 5 seconds ago still counts and one gained 5.1 seconds ago doesn't.
 */
const within =
  (field: string, { default: usual }: ChoiceParam): Make =>
  (type, seconds = usual) =>
    one({ scope: 'car', selector: { type }, field }, 'lte', seconds);

const gap: ChoiceParam = { default: 1, min: 0.1, max: 30, labelKey: 'control.studio.showWhen.gapAhead' };
/** Long enough to be seen by somebody who looks at the cars. */
const placeHold: ChoiceParam = {
  default: 5,
  min: 1,
  max: 60,
  labelKey: 'control.studio.showWhen.placeHold',
};

/**
 * Marks moments that need a row. `showWhenChoices` drops them outside of rows and takes the mark
 * off the rest.
 */
const inRow = { rowOnly: true } as const;

// biome-ignore format: one moment a line
const ruleChoices: readonly (Omit<ShowWhenChoice, 'labelKey'> & { readonly rowOnly?: true })[] = [
  { id: 'focused', group: 'car', make: car('isFocusedCar', 'eq', true), ...inRow },
  { id: 'evenRow', group: 'row', make: () => even(true), ...inRow },
  { id: 'oddRow', group: 'row', make: () => even(false), ...inRow },
  { id: 'lapDown', group: 'car', make: car('lapsDown', 'gte', 1) },
  { id: 'fastestLap', group: 'car', make: car('isFastestLapHolder', 'eq', true) },
  { id: 'classFastestLap', group: 'car', make: car('isClassFastestLapHolder', 'eq', true) },
  { id: 'personalBest', group: 'car', make: car('lastLapIsPersonalBest', 'eq', true) },
  { id: 'leader', group: 'car', make: car('position', 'eq', 1) },
  { id: 'classLeader', group: 'car', make: car('isClassLeader', 'eq', true) },
  { id: 'gained', group: 'car', make: car('placesGained', 'gt', 0) },
  { id: 'lost', group: 'car', make: car('placesGained', 'lt', 0) },
  { id: 'movedUp', group: 'car', make: car('positionChange', 'gt', 0) },
  { id: 'movedDown', group: 'car', make: car('positionChange', 'lt', 0) },
  { id: 'justGained', group: 'car', make: within('secSincePlaceGained', placeHold), param: placeHold },
  { id: 'justLost', group: 'car', make: within('secSincePlaceLost', placeHold), param: placeHold },
  { id: 'pit', group: 'car', make: car('onPitRoad', 'eq', true) },
  { id: 'closeAhead', group: 'car', make: within('intervalSec', gap), param: gap },
  { id: 'inPicture', group: 'race', make: () => one({ scope: 'director', field: 'focusedCarIdx' }, 'gte', 0) },
  { id: 'yellow', group: 'race', make: () => ({ all: [...flag('yellow').all, ...flag('caution').all], match: 'any' }) },
  { id: 'caution', group: 'race', make: () => flag('caution') },
  { id: 'localYellow', group: 'race', make: () => flag('yellow') },
  { id: 'underGreen', group: 'race', make: () => one({ scope: 'session', field: 'isUnderGreen' }, 'eq', true) },
  { id: 'green', group: 'race', make: () => flag('green') },
  { id: 'red', group: 'race', make: () => flag('red') },
  { id: 'white', group: 'race', make: () => flag('white') },
  { id: 'chequered', group: 'race', make: () => flag('checkered') },
  { id: 'cooldown', group: 'race', make: () => one({ scope: 'session', field: 'racePhase' }, 'eq', 'cooldown') },
];

/** A popup of the graphic, and the values that set it off. */
export interface PopupMoments {
  readonly id: string;
  /**
   * Each value becomes a choice of its own, beside the one for the popup as a whole.
   */
  readonly values?: readonly { readonly value: string | number; readonly name: string }[];
}

/** `league`: what the operator's tables tell. */
export function showWhenChoices(
  mode: CarMode,
  league: readonly ShowWhenChoice[] = [],
  popups: readonly PopupMoments[] = [],
): readonly ShowWhenChoice[] {
  // The order matters beyond menus: where several choices fit a test, the first is taken, and a
  // new row gets the first single one not yet used. Built-in moments therefore go before those of
  // tables and popups.
  return [
    ...ruleChoices
      .filter(({ rowOnly }) => mode === 'row' || !rowOnly)
      .map(({ rowOnly: _, ...choice }) => ({
        ...choice,
        labelKey: `control.studio.rules.when.${choice.id}`,
      })),
    ...league,
    ...popups.flatMap(({ id, values = [] }) => [
      popupChoice(id),
      ...values.map(({ value, name }) => popupChoice(id, value, name)),
    ]),
  ];
}

/**
 * Without a value it stands for the popup showing at all, with one for the value that set it off.
 * The id joins the parts with colons: `flag` alone gives `popup:flag`, `flag` with `dsq` gives
 * `popup:flag:dsq`.
 */
function popupChoice(trigger: string, value?: string | number, valueName?: string): ShowWhenChoice {
  const name = triggerName(trigger);
  return {
    id: ['popup', trigger, ...(value === undefined ? [] : [value])].join(':'),
    group: 'popup',
    name: valueName ? `${name}: ${valueName}` : name,
    labelKey: 'control.studio.showWhen.popupShowing',
    // Compared with `undefined` and not tested for truth, so that a value of 0 still gets a test
    // of its own.
    make: () =>
      value === undefined
        ? one({ scope: 'trigger', trigger, field: 'active' }, 'eq', true)
        : one({ scope: 'trigger', trigger, field: 'value' }, 'eq', value),
  };
}
