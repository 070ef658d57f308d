import type { Field } from './section.ts';

/** Valid only while the test holds. With `optional`, for what is stored only when it says something. */
export function onlyIf<T, F extends Field<T>>(of: F & Field<T>, holds: (value: T) => boolean): F {
  return {
    ...of,
    parse(value) {
      const parsed = of.parse(value);
      return parsed !== undefined && holds(parsed) ? parsed : undefined;
    },
  };
}

export const hasKeys = (value: object): boolean => Object.keys(value).length > 0;
