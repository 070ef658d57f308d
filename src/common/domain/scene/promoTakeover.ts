import { bool, counter, int, orZero, section } from './section.ts';

/** A promotion that covers the tower: by hand, held, or every so often (0 = no timer). */
function promoTakeover() {
  return section({
    takeover: bool(false),
    takeoverIntervalSec: orZero(int(0, 60, 3600)),
    fire: counter(),
    held: bool(false),
  });
}

export const morvat = promoTakeover();
export const qorPromo = promoTakeover();
