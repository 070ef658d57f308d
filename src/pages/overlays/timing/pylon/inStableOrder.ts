import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PylonSlots } from './pylonPanes.ts';

/** The cars with their slots, always in the same order: an element that is moved in the page would jump, not glide. */
export function inStableOrder(slots: PylonSlots): { car: StandingsCar; slot: number }[] {
  return slots.map((car, slot) => ({ car, slot })).sort((a, b) => a.car.carIdx - b.car.carIdx);
}
