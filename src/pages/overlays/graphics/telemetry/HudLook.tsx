/*
 * Draws a row of lamps that fill up with engine speed, and below it speed, gear and engine speed
 * in figures. One fraction from rpmFraction drives both the number of lit lamps and the redline
 * mark of the whole block.
 */
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { gearText } from '../../kit/gearText.ts';
import { REDLINE_FRACTION, rpmFraction, rpmText } from '../../kit/rpm.ts';
import { Identity } from './readoutPieces.tsx';
import type { Readout } from './useReadout.ts';

const LAMPS = 12;
const lamps = Array.from({ length: LAMPS }, (_, index) => index);
/**
 * Lamps from this index on are red whether they are lit or not.
 */
const FIRST_RED = Math.round(REDLINE_FRACTION * LAMPS);

/** Shift lamps over three large figures. */
export function HudLook({ car, rpm, peakRpm, gear, speed }: Readout) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const fraction = rpmFraction(rpm, peakRpm);
  // Half the range lights round(0.5 * 12) = 6 lamps, those with index 0 to 5. Below a
  // twenty-fourth none is lit.
  const lit = Math.round(fraction * LAMPS);
  // Without a speed a dash takes its place and the unit goes, while the unit of the engine speed
  // stays.
  return (
    <div data-redline={fraction >= REDLINE_FRACTION ? '1' : undefined}>
      <div className="air-head tele-lamps" data-slot="gauge">
        {lamps.map((lamp) => (
          <i key={lamp} data-on={lamp < lit ? '' : undefined} data-red={lamp >= FIRST_RED ? '' : undefined} />
        ))}
      </div>
      <div className="air-solid tele-figures">
        <p>
          <b className="air-big" data-slot="speed" data-none={speed ? undefined : ''}>
            {speed?.value ?? '—'}
          </b>
          {speed && <small data-slot="speedUnit">{speed.unit}</small>}
        </p>
        <b className="air-big tele-gear" data-slot="gear">
          {gearText(gear)}
        </b>
        <p>
          <b className="air-big" data-none={rpm === null ? '' : undefined}>
            {rpmText(rpm, locale)}
          </b>
          <small>{t('overlay.units.rpm')}</small>
        </p>
      </div>
      <Identity car={car} isCompact />
    </div>
  );
}
