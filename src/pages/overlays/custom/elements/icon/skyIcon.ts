import type { skyIcons, WeatherIcon } from '#common/document/format/elements.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { skyIconKey } from '../../../kit/skyIconKey.ts';

export type SkyIcon = (typeof skyIcons)[number];

/** From "moderately wet" on. */
const WET_TRACK = 5;

type Weather = Parameters<typeof skyIconKey>[0] & Pick<SessionPayload, 'trackWetness'>;

/** The sky over the track; null while nothing is known of it. Rain on a track that stands in water is heavy. */
export function skyIcon(weather: Weather): SkyIcon | null {
  const key = skyIconKey(weather);
  if (!key) return null;
  if (key.startsWith('rainy')) return (weather.trackWetness ?? 0) > WET_TRACK ? 'heavy-rain' : 'rain';
  if (key.startsWith('clear')) return 'sun';
  return key.startsWith('cloudy-1') || key.startsWith('cloudy-2') ? 'partly-cloudy' : 'cloud';
}

type Motion = Exclude<NonNullable<WeatherIcon['animate']>, 'auto'>;

export const skyMotions: Readonly<Record<SkyIcon, Motion>> = {
  sun: 'pulse',
  'partly-cloudy': 'float',
  cloud: 'float',
  rain: 'rain',
  'heavy-rain': 'rain',
};
