import type { FocusTeam } from '#common/domain/themes/state.ts';

/** A car's number as people write it: "#24" is 24. */
export const typedCarNumber = (text: string): string => text.trim().replace(/^#\s*/, '');

/** The car that graphics pick out, from what is typed; null: none. */
export function focusOnCar(text: string): FocusTeam | null {
  const carNumber = typedCarNumber(text);
  return carNumber ? { carNumber } : null;
}

export function carInFocus(focus: FocusTeam | null | undefined): string {
  return focus && 'carNumber' in focus ? focus.carNumber : '';
}
