// Ready-made calculations. Their words go on air as they stand: whoever picks one can change them.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import {
  type CalcNode,
  calcChoice,
  firstDriverNumberField,
  calcLiteral as lit,
  calcSource as read,
} from './nodes.ts';
import '../dataTexts.ts';

/**
 * A recipe holds keys of texts and a finished expression. The members that depend on the kind of
 * recipe are set by `ofDrivers`, `ofAll` and `bare`.
 */
export interface CalcRecipe {
  readonly id: string;
  /** Keys of texts. */
  readonly name: string;
  /**
   * Absent on recipes that went through `bare`, so readers must cope without it.
   */
  readonly description?: string;
  /** Only for tables of drivers. */
  readonly driver: boolean;
  /** Words and numbers that may be set without opening the steps, by their place in the expression. */
  readonly controls?: readonly { readonly label: string; readonly path: readonly string[] }[];
  /**
   * Where `fill` exists, this may hold empty ids as placeholders, and the node from `fill` takes
   * its place.
   */
  readonly expression: CalcNode;
  /** Fits it to the tables; nothing where it makes no sense. */
  readonly fill?: (tables: readonly CustomDataCollection[], ownerId: string) => CalcNode | null;
}

/**
 * What a recipe below has to spell out; `ofAll` derives the remaining members from its id.
 */
type Parts = Pick<CalcRecipe, 'expression' | 'fill'> & {
  /** The places of what may be set: "conditions.1.right". */
  readonly sets?: readonly string[];
};

/**
 * This and the other arrow helpers must stand above `calcRecipes`, because the list is built while
 * the module loads. The function declarations at the end are hoisted and may follow it.
 */
const text = (...parts: readonly CalcNode[]): CalcNode => ({ kind: 'text', parts });
const round = (value: CalcNode, decimals: number): CalcNode => ({ kind: 'round', value, decimals });
const math = (op: string, left: CalcNode, right: CalcNode): CalcNode => ({ kind: 'math', op, left, right });
const compare = (op: string, left: CalcNode, right: CalcNode): CalcNode => ({
  kind: 'compare',
  op,
  left,
  right,
});
/**
 * Both outcomes are literals of text directly under `then` and `else`, so `words` can point at
 * them.
 */
const when = (condition: CalcNode, yes: string, no: string) => calcChoice(condition, lit(yes), lit(no));
/**
 * The three decimals are fixed for both formats that use this.
 */
const formatted = (as: string, value: CalcNode): CalcNode => ({ kind: 'format', as, decimals: 3, value });
/**
 * Numbers compared with or added to a count need that unit too, since a plain number clashes with
 * it. `satisfies` makes the compiler check that "count" is a unit.
 */
const count = (value: number) => lit(value, 'count' satisfies CalcUnit);
/**
 * Counted from the root of the expression, so it fits recipes whose outermost step is a `when`.
 */
const words = ['then', 'else'];

/** In the order of the editor. */
export const calcRecipes: readonly CalcRecipe[] = [
  ofDrivers('championship-gap', {
    expression: text(read('championship.confirmedPointsGap'), lit(' pts to top')),
  }),
  ofDrivers('championship-points', { expression: text(read('championship.confirmedPoints'), lit(' pts')) }),
  ofDrivers('championship-change', { expression: read('championship.moverDelta') }),
  ofDrivers('championship-cut', {
    expression: when(read('championship.aboveCut'), 'INSIDE CUT', 'BELOW CUT'),
    sets: words,
  }),
  bare(
    ofDrivers('gained', {
      expression: math('subtract', read('driver.startPosition'), read('driver.position')),
    }),
  ),
  bare(
    ofDrivers('lap', {
      expression: round(math('subtract', read('driver.lastLapTimeSec'), read('driver.bestLapTimeSec')), 2),
    }),
  ),
  bare(
    ofDrivers('battle', { expression: compare('lte', read('driver.classIntervalSec'), lit(1, 'seconds')) }),
  ),
  bare(ofAll('score', { expression: math('add', count(0), count(0)) })),
  bare(ofAll('label', { expression: when(lit(true), 'Ready', 'Waiting') })),
  bare(ofAll('text', { expression: text(lit('Score: '), count(0)) })),
  ofDrivers('pit-label', { expression: when(read('driver.onPitRoad'), 'IN PITS', 'ON TRACK'), sets: words }),
  ofDrivers('top-class', {
    expression: compare('lte', read('driver.classPosition'), count(3)),
    sets: ['right'],
  }),
  ofDrivers('speed-label', { expression: text(round(read('driver.speedKph'), 0), lit(' km/h')) }),
  ofDrivers('laps-label', { expression: text(lit('Laps: '), read('driver.lapsCompleted')) }),
  ofAll('minutes-left', {
    expression: text(
      round(math('divide', read('session.remaining'), lit(60, 'seconds')), 1),
      lit(' min remaining'),
    ),
  }),
  ofAll('laps-left', { expression: text(read('session.lapsRemaining'), lit(' laps remaining')) }),
  ofAll('closing-laps', {
    expression: {
      kind: 'all',
      conditions: [
        compare('gt', read('session.lapsRemaining'), count(0)),
        compare('lte', read('session.lapsRemaining'), count(5)),
      ],
    },
    sets: ['conditions.1.right'],
  }),
  ofDrivers('gained-label', {
    expression: when(
      compare('gt', read('driver.startPosition'), read('driver.position')),
      'MOVING UP',
      'HOLDING OR DOWN',
    ),
    sets: words,
  }),
  ofDrivers('lap-average-5', {
    expression: formatted('lapTime', { kind: 'lapAverage', source: 'driver.lastLapTimeSec', laps: 5 }),
  }),
  ofDrivers('gap-teammate', { expression: formatted('gap', { kind: 'gap', to: 'teammate' }) }),
  ofDrivers('laps-since-pit', {
    expression: {
      kind: 'fallback',
      value: read('driver.lapsSincePit'),
      // Before the first stop all its laps; nothing for a car whose stops nobody could count.
      otherwise: read('driver.stintLap'),
    },
  }),
  ofDrivers('table-place', {
    expression: { kind: 'tableRank', collectionId: '', fieldId: '', order: 'desc' },
    // Prefers a number field of the owner's table, then one of another driver table, and gives
    // null if there is none. The result has the shape of `expression` with real ids in place of
    // the empty ones.
    fill(tables, ownerId) {
      const field = firstDriverNumberField(tables, ownerId);
      return field && { kind: 'tableRank', ...field, order: 'desc' };
    },
  }),
  ofDrivers('class-best-lap-rank', {
    expression: { kind: 'rank', source: 'driver.bestLapTimeSec', over: 'class', order: 'asc' },
  }),
  ofDrivers(
    'class-fastest-last-lap',
    {
      expression: compare(
        'eq',
        { kind: 'rank', source: 'driver.lastLapTimeSec', over: 'class', order: 'asc' },
        count(1),
      ),
    },
    'classFastestLap',
  ),
];

/**
 * `driver` must come after the spread, or the false from `ofAll` would win. An undefined `name`
 * still triggers the default there.
 */
function ofDrivers(id: string, parts: Parts, name?: string): CalcRecipe {
  return { ...ofAll(id, parts, name), driver: true };
}

/**
 * The id "closing-laps" gives the key "control.myData.recipe.closingLaps". Its set
 * "conditions.1.right" becomes a control with the label "control0" under that key and the path
 * "conditions", "1", "right". `sets` is taken out of `parts` so that it doesn't end up in the
 * recipe. Labels go by position, so reordering `sets` means reordering the texts.
 */
function ofAll(id: string, { sets, ...parts }: Parts, name = camel(id)): CalcRecipe {
  const key = `control.myData.recipe.${name}`;
  return {
    id,
    name: `${key}.name`,
    description: `${key}.description`,
    driver: false,
    ...parts,
    ...(sets && {
      controls: sets.map((path, index) => ({ label: `${key}.control${index}`, path: path.split('.') })),
    }),
  };
}

/** Its name says all. */
function bare({ description: _, ...recipe }: CalcRecipe): CalcRecipe {
  // Destructuring has already left the description out of this copy; the recipe passed in is
  // unchanged.
  return recipe;
}

function camel(id: string): string {
  // `\w` matches digits as well, and upper case leaves them as they are: "lap-average-5" becomes
  // "lapAverage5".
  return id.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());
}
