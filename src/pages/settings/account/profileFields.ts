/*
 * Describes the input fields for a driver's profile and for his social accounts: key, label and
 * longest length. The limits come from shared tables, so a change there reaches the fields by
 * itself; only the car number has its limit here.
 */
import { profileLimits, socialLimits } from '#common/domain/league/profileLimits.ts';
import type { DriverSocials } from '#common/domain/live/payloads.ts';

export interface CountedField<K extends string = string> {
  readonly key: K;
  readonly labelKey: string;
  /** Of several lines. */
  readonly long?: true;
  /** In characters. */
  readonly max: number;
}

type ProfileText = Exclude<keyof typeof profileLimits, 'notes' | 'stubHometown'> | 'carNumber';

const MAX_CAR_NUMBER = 8;
/**
 * `field('team', 40)` gets the label key `control.settings.profile.field.team`, and no `long` key
 * at all unless it is passed.
 */
const field = <K extends string>(key: K, max: number, long?: true): CountedField<K> => ({
  key,
  labelKey: `control.settings.profile.field.${key}`,
  max,
  ...(long && { long }),
});
const text = (key: keyof typeof profileLimits & ProfileText, long?: true) =>
  field<ProfileText>(key, profileLimits[key], long);

/** What stands on air comes first, then what commentators tell. */
export const profileFields: readonly CountedField<ProfileText>[] = [
  text('displayName'),
  text('shortName'),
  field('carNumber', MAX_CAR_NUMBER),
  text('team'),
  text('nationality'),
  text('hometown'),
  text('sponsor'),
  text('pronunciation'),
  text('favCar'),
  text('favTrack'),
  text('highlights', true),
  text('bio', true),
];

/**
 * `Object.entries` types its keys as plain strings, hence the cast.
 */
export const socialFields = (Object.entries(socialLimits) as [keyof DriverSocials, number][]).map(
  ([key, max]) => field(key, max),
);
