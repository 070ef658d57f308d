import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { takeoverSponsorsOf } from './takeoverSponsors.ts';

/** So long a partner's plate or card stays when nobody has said. */
export const PARTNER_HOLD_MS = 800;

/** How much longer than its style a full-screen sting covers the picture: for a partner's plate, and as set. */
export function takeoverExtraMs(preset: TakeoverPreset, partners: readonly Partner[]): number {
  const plate = takeoverSponsorsOf(preset, partners).find(({ slot }) => slot === 'plate');
  return (plate ? (plate.holdMs ?? PARTNER_HOLD_MS) : 0) + (preset.holdMs ?? 0);
}
