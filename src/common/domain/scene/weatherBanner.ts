import { int, oneOf, section } from './section.ts';

export const weatherBanner = section({
  style: oneOf(['compact', 'recap']),
  /** 0 = stays until it is switched off. */
  holdSec: int(15, 0, 300),
});
