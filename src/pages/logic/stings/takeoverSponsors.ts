// The partners that a takeover shows, on its board or over the whole picture.
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { wrap } from '#common/lib/wrap.ts';

/** What board takeovers and stings have in common. */
interface Preset<Slot extends string> {
  readonly id: string;
  readonly name: string;
  readonly sponsors?: readonly {
    readonly partnerId: string;
    readonly slot: Slot;
    readonly caption?: string;
    readonly holdMs?: number;
  }[];
  readonly rotate?: boolean;
  /** One logo of its own, as older versions stored it. */
  readonly sponsor?: string;
  readonly sponsorLogo?: string;
  readonly sponsorHoldMs?: number;
}

export interface TakeoverSponsor<Slot extends string = string> {
  readonly partnerId: string;
  readonly name: string;
  readonly logo: string;
  readonly slot: Slot;
  readonly caption: string | undefined;
  readonly holdMs: number | undefined;
  /** Drawn in one colour. */
  readonly knockout: boolean;
  readonly scale: number;
  readonly bay: Partner['bay'];
}

/** Partners that are gone or have no logo fall out. */
export function takeoverSponsorsOf<Slot extends string>(
  preset: Preset<Slot>,
  partners: readonly Partner[],
): TakeoverSponsor<Slot>[] {
  const { sponsor: slot, sponsorLogo: logo } = preset;
  if (!preset.sponsors && logo && slot && slot !== 'none') {
    const entry = { partnerId: `legacy:${preset.id}`, name: preset.name, logo, slot: slot as Slot };
    return [
      {
        ...entry,
        caption: undefined,
        holdMs: preset.sponsorHoldMs,
        knockout: true,
        scale: 1,
        bay: undefined,
      },
    ];
  }
  return (preset.sponsors ?? []).flatMap(({ partnerId, slot, caption, holdMs }) => {
    const partner = partners.find((one) => one.id === partnerId);
    if (!partner?.logo) return [];
    const { name, logo, knockout, scale = 1, bay } = partner;
    return [
      { partnerId, name, logo, slot, caption: caption || partner.caption, holdMs, knockout, scale, bay },
    ];
  });
}

/** The one whose turn it is; `cursor` counts from 0. */
export function rotateSponsors<T>(sponsors: readonly T[], cursor: number): T[] {
  const count = sponsors.length;
  return count === 0 ? [] : sponsors.slice(wrap(cursor, count)).slice(0, 1);
}

/** `plays`: how often such takeovers have played, this one included. */
export function sponsorsOfPlay<Slot extends string>(
  preset: Preset<Slot>,
  partners: readonly Partner[],
  plays: number,
): TakeoverSponsor<Slot>[] {
  const sponsors = takeoverSponsorsOf(preset, partners);
  return preset.rotate ? rotateSponsors(sponsors, plays - 1) : sponsors;
}
