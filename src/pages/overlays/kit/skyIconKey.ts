import { isNight } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';

export const weatherIconKeys = [
  'clear-day',
  'clear-night',
  'cloudy-1-day',
  'cloudy-1-night',
  'cloudy-2-day',
  'cloudy-2-night',
  'cloudy',
  'fog-day',
  'fog-night',
  'rainy-1-day',
  'rainy-1-night',
  'rainy-2-day',
  'rainy-2-night',
  'rainy-3-day',
  'rainy-3-night',
] as const;
export type WeatherIconKey = (typeof weatherIconKeys)[number];

type Sky = Pick<SessionPayload, 'skies' | 'precipitation' | 'fogLevel' | 'solarAltitudeRad'>;

const MIN_RAIN = 0.01;
const MIN_FOG = 0.2;

/** The picture of the sky; null when nothing is known of it. Rain hides fog, and fog the clouds. */
export function skyIconKey({ skies, precipitation, fogLevel, solarAltitudeRad }: Sky): WeatherIconKey | null {
  const time = isNight(solarAltitudeRad) ? 'night' : 'day';
  if (fractionOf(precipitation) >= MIN_RAIN) return `rainy-2-${time}`;
  if (fractionOf(fogLevel) >= MIN_FOG) return `fog-${time}`;
  switch (skies) {
    case 0:
      return `clear-${time}`;
    case 1:
      return `cloudy-1-${time}`;
    case 2:
      return `cloudy-2-${time}`;
    case 3:
      return 'cloudy';
    default:
      return null;
  }
}

/** Simulators give shares as fractions or in per cent. */
function fractionOf(reading: number | null): number {
  if (reading === null || !Number.isFinite(reading)) return 0;
  return reading > 1 ? reading / 100 : reading;
}
