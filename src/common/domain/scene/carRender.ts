import { bool, oneOf, section } from './section.ts';

export const carRender = section({
  shadow: bool(false),
  /** What stands in for a car without a picture. */
  fallback: oneOf(['none', 'number']),
});
