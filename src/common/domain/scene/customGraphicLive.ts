import { hasKeys, onlyIf } from './onlyIf.ts';
import {
  counter,
  type Field,
  field,
  filledText,
  int,
  list,
  map,
  oneOf,
  optional,
  record,
  required,
  same,
  section,
  type ValueOf,
  whole,
} from './section.ts';
import { variant } from './variant.ts';

export const MAX_ROTATION_CARS = 20;

/** Letters of a car number. */
export const MAX_CAR_NUMBER = 8;

const carNumber = filledText(MAX_CAR_NUMBER);

const followKinds = variant('mode', {
  focused: {},
  none: {},
  /** The index tells which one, where several have the number. */
  car: { carNumber: required(carNumber), carIdx: optional(counter()) },
  rotation: {
    carNumbers: required(list(carNumber, { max: MAX_ROTATION_CARS, by: same, filled: true })),
    /** The car of the moment. */
    index: field(0, (value) =>
      Number.isFinite(value) ? Math.max(0, Math.trunc(value as number)) : undefined,
    ),
  },
});
export type RaceDayFollow = ValueOf<typeof followKinds>;

/** The car that a custom graphic talks about. */
export const raceDayFollow: Field<RaceDayFollow> = {
  ...followKinds,
  parse(value) {
    const follow = followKinds.parse(value);
    if (follow?.mode !== 'rotation') return follow;
    return { ...follow, index: Math.min(follow.index, follow.carNumbers.length - 1) };
  },
};

/** When a custom graphic shows, where that differs from its design. */
export const raceDayShowWhen = onlyIf(
  record({
    mode: optional(oneOf(['always'])),
    /** By trigger id. */
    holdMs: optional(onlyIf(map(int(0, 0, 120_000), { max: 16 }), hasKeys)),
  }),
  hasKeys,
);
export type RaceDayShowWhen = ValueOf<typeof raceDayShowWhen>;

/** A text, an option's id, a "#rrggbb" colour or a switch. The graphic itself knows which fits its field. */
const liveValue = field<string | boolean>('', (value) =>
  typeof value === 'string' || typeof value === 'boolean' ? value : undefined,
);

const entry = onlyIf(
  section({
    /** By the id of the field; written whole. */
    fields: optional(onlyIf(whole(map(liveValue)), hasKeys)),
    follow: optional(raceDayFollow),
    showWhen: optional(raceDayShowWhen),
  }),
  hasKeys,
);
export type GraphicLiveEntry = ValueOf<typeof entry>;

/** What the operator changes on air in a custom graphic, by graphic id. Its design stays as it is. */
export const customGraphicLive = optional(onlyIf(map(entry, { max: 64 }), hasKeys));
