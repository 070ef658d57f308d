/*
 * Shows the sky, both temperatures and the track surface in an animated card. useReadings picks
 * the weather from the session, turns it into texts and drops the empty ones; the banner draws
 * what remains and leaves when nothing does. The scene chooses between the compact card and the
 * recap, and the units. The sky's picture and its words both come from one icon key, so they can't
 * disagree.
 */
import '../../../core/texts/raceInfo/raceInfoTexts.ts';
import './weatherBanner.css';
import './infoTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { ReactNode } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { formatTemperature, wetnessKey } from '../../../core/texts/units.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { skyIconKey, type WeatherIconKey } from '../../kit/skyIconKey.ts';
import { WeatherGlyph } from '../../kit/WeatherGlyph.tsx';

/**
 * One cell of the card. Besides being the React key, key picks the room in words and the look of
 * the sky cell, so a renamed key has to change there too. An empty value means that nothing is
 * known.
 */
interface Reading {
  key: string;
  label: ReactNode;
  value: string;
}

/** Room for what is said in words, px. The temperatures beside it need the rest of the line, also in wide fonts. */
const words: Readonly<Record<string, number>> = { sky: 235, surface: 175 };

/** The sky, the temperatures and the state of the track. */
export function WeatherBanner() {
  useSceneClass();
  const t = useTranslate();
  const entrance = useEntrance('fromRight');
  const isRecap = useSceneValue(({ weatherBanner }) => weatherBanner.style === 'recap');
  const readings = useReadings();
  // AnimatePresence stays mounted while the section comes and goes, as it holds a leaving section
  // until its exit animation is done; returning null here would cut that off. Another style
  // changes the key, so the old card leaves and a new one enters instead of being restyled in
  // place.
  return (
    <AnimatePresence>
      {readings.length > 0 && (
        <motion.section
          key={isRecap ? 'recap' : 'compact'}
          className={isRecap ? 'air-card wb is-recap' : 'air-card wb'}
          data-slot={isRecap ? 'board' : 'card'}
          {...entrance}
        >
          <FrameCover overlay="weather-banner" />
          <header className="air-head" data-slot="header">
            <h1 className="air-say" data-slot="headerTitle">
              {t('overlay.weatherBanner.title')}
            </h1>
          </header>
          <dl className="air-solid air-cells" data-slot="infoSection">
            {readings.map(({ key, label, value }) => (
              <div key={key} className={key === 'sky' ? 'wb-sky' : undefined} data-slot="statCell">
                <dt data-slot={key === 'sky' ? 'sectionHeading' : 'statLabel'}>{label}</dt>
                <dd data-slot="statValue">
                  {words[key] ? (
                    <FittedText text={value} room={words[key]} size={isRecap ? 28 : 31} className="" />
                  ) : (
                    value
                  )}
                </dd>
              </div>
            ))}
          </dl>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/**
 * Gives the cells in a fixed order, or an empty list without a session, which takes the card away.
 */
function useReadings(): Reading[] {
  const t = useTranslate();
  const imperial = useSceneValue(({ units }) => units === 'imperial');
  // selectWeather returns a new object each time, so it is compared by content: a session update
  // that touches none of its fields gives an equal selection.
  const weather = useTopic('session', selectWeather, equal);
  if (!weather) return [];
  // Unknown and non-finite temperatures become '', which the filter at the end drops. 0 degrees
  // passes both checks and is shown.
  const temperature = (celsius: number | null) => {
    if (celsius === null || !Number.isFinite(celsius)) return '';
    const { value, unit } = formatTemperature(celsius, imperial);
    return value + unit;
  };
  // Without an icon the sky has neither glyph nor words, so its whole cell goes.
  const icon = skyIconKey(weather);
  const surface = wetnessKey(weather.trackWetness);
  const readings: Reading[] = [
    { key: 'sky', label: icon && <WeatherGlyph icon={icon} />, value: icon ? t(conditionKey(icon)) : '' },
    { key: 'air', label: t('overlay.raceInfo.row.airTemp'), value: temperature(weather.airTempC) },
    { key: 'track', label: t('overlay.raceInfo.row.trackTemp'), value: temperature(weather.trackTempC) },
    { key: 'surface', label: t('overlay.weatherBanner.surface'), value: surface ? t(surface) : '' },
  ];
  // The value alone decides, whatever the label: if just the air temperature is known, the card
  // has one cell.
  return readings.filter(({ value }) => value !== '');
}

/**
 * Goes by the start of the icon's key, so variants that differ after it share their words.
 * Whatever fits none of the tests is called overcast, which is why that answer has to stay last.
 */
export function conditionKey(icon: WeatherIconKey): string {
  if (icon.startsWith('rainy')) return 'overlay.weatherBanner.rain';
  if (icon.startsWith('fog')) return 'overlay.weatherBanner.fog';
  if (icon.startsWith('clear')) return 'overlay.weatherBanner.clear';
  if (icon.startsWith('cloudy-1')) return 'overlay.weatherBanner.partlyCloudy';
  return icon.startsWith('cloudy-2')
    ? 'overlay.weatherBanner.mostlyCloudy'
    : 'overlay.weatherBanner.overcast';
}

function selectWeather(session: SessionPayload) {
  const { skies, precipitation, fogLevel, solarAltitudeRad, trackWetness, airTempC, trackTempC } = session;
  return { skies, precipitation, fogLevel, solarAltitudeRad, trackWetness, airTempC, trackTempC };
}
