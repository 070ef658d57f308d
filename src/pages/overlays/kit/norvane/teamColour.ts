import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TeamTable } from '#common/domain/themes/state.ts';

export const NORVANE_RED = '#E2332F';
export const NORVANE_BLUE = '#3870E0';

const plainHex = /^#(?:[\da-f]{3}|[\da-f]{6})$/i;

/** For the CSS variable `--tc`: the team's colour, else the class's where that is wanted, else the brand's red. */
export function teamColour(
  table: TeamTable | null | undefined,
  car: StandingsCar | null | undefined,
  useClassColour: boolean,
): string {
  const colours = [lookupByCar(table, car)?.color, useClassColour ? car?.classColor : undefined];
  return colours.find((colour) => colour !== undefined && plainHex.test(colour)) ?? NORVANE_RED;
}
