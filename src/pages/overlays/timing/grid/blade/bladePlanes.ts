// How high the planes of a blade card are, px. The column at the left is as high as the rungs beside it. The sheet
// has the same heights.

const POSITION = 48;
const IDENTITY = 96;
const NUMBER = 99;
const TIME_RUNG = 75;
const RUNG = 51;
const CAR = { least: 60, most: 150, gap: 3 };

export interface BladePlanes {
  card: number;
  /** 0: there is no room for the car, or no picture of it. */
  car: number;
}

/** `rungs`: all but the one with the lap time. */
export function bladePlanes(rungs: number, { hasTime = false, hasCar = false }): BladePlanes {
  const below = (hasTime ? TIME_RUNG : 0) + rungs * RUNG;
  const card = Math.max(IDENTITY + below, POSITION + NUMBER + (hasCar ? CAR.least + CAR.gap : 0));
  const room = Math.min(CAR.most, card - POSITION - NUMBER - CAR.gap);
  return { card, car: hasCar && room >= CAR.least ? room : 0 };
}
