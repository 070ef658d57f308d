// Leagues that draw the driver's card in their own way, whatever its style, one line each: theme → its drawing.
import type { ComponentType } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';

export const driverCardLooks: Readonly<Record<string, () => Promise<ComponentType<{ car: StandingsCar }>>>> =
  {};

/** Their themes have no other styles. */
export const leagueCardThemes: ReadonlySet<string> = new Set(['zeb', 'ferro-signal', 'norvane']);
