/*
 * Draws one snapshot of the car, or a note when there is none. A reading may be missing by itself,
 * so null becomes "—" while a real zero still shows as a value. The main figures and the pedals
 * come first, and the lesser facts follow in a list.
 */
import type { RallyTelemetrySnapshot } from '#common/domain/bridge/rally.ts';
import { useFormatLocale, useTranslate } from '../core/texts/useTranslate.ts';
import { Empty } from '../core/ui/Empty.tsx';
import { formatRallyTime } from './formatRallyTime.ts';

/** The car on the stage. */
export function Telemetry({ snapshot }: { snapshot: RallyTelemetrySnapshot | null }) {
  const t = useTranslate();
  return (
    <section className="rally-card rally-car" aria-label={t('control.rally.car')}>
      {snapshot ? (
        <Car {...snapshot} />
      ) : (
        <Empty icon="steering-wheel" fact={t('control.rally.noCar')}>
          {t('control.rally.noCarNext')}
        </Empty>
      )}
    </section>
  );
}

/**
 * As a component of its own it can call its hooks without a condition, though it is drawn only
 * with a snapshot.
 */
function Car(car: RallyTelemetrySnapshot) {
  const t = useTranslate();
  const number = new Intl.NumberFormat(useFormatLocale(), { maximumFractionDigits: 1 });
  // At most one decimal, in the format of the locale: 5321.66 reads "5,321.7" in US English, and 0
  // stays "0".
  const shown = (value: number | null, unit = '') =>
    value === null ? '—' : `${number.format(value)}${unit}`;
  const { position } = car;
  // Reverse is -1 and neutral 0; a gear that isn't listed shows its number, so 3 reads "3".
  const gears: Readonly<Record<number, string>> = { [-1]: 'R', 0: 'N' };
  return (
    <>
      <h2 className="ui-cut">{car.carLabel ?? t('control.rally.unnamedCar')}</h2>
      <p className="rally-stage ui-cut">{car.stageLabel ?? t('control.rally.unnamedStage')}</p>
      <div className="rally-figures">
        <Figure label={t('control.rally.stageTime')} value={formatRallyTime(car.stageClockMs)} wide />
        <Figure
          label={t('control.rally.speed')}
          value={car.speedKmh === null ? '—' : String(Math.round(car.speedKmh))}
          unit="km/h"
        />
        <Figure
          label={t('control.rally.gear')}
          value={car.gear === null ? '—' : (gears[car.gear] ?? String(car.gear))}
        />
      </div>
      <Pedal label={t('control.rally.throttle')} value={car.throttle} />
      <Pedal label={t('control.rally.brake')} value={car.brake} />
      <dl className="rally-facts">
        <dt>{t('control.rally.rpm')}</dt>
        <dd>{shown(car.rpm)}</dd>
        <dt>{t('control.rally.steering')}</dt>
        <dd>{shown(car.steeringRaw)}</dd>
        <dt>{t('control.rally.position')}</dt>
        <dd>
          {position ? [position.x, position.y, position.z].map((value) => shown(value)).join(' / ') : '—'}
        </dd>
        <dt>{t('control.rally.air')}</dt>
        <dd>{shown(car.airTemperatureCelsius, ' °C')}</dd>
        <dt>{t('control.rally.road')}</dt>
        <dd>{shown(car.roadTemperatureCelsius, ' °C')}</dd>
      </dl>
    </>
  );
}

function Figure(props: { label: string; value: string; unit?: string; wide?: boolean }) {
  const { label, value, unit, wide = false } = props;
  return (
    <div className={wide ? 'wide' : undefined}>
      <span>{label}</span>
      <b>
        {value}
        {unit && <small> {unit}</small>}
      </b>
    </div>
  );
}

function Pedal({ label, value }: { label: string; value: number | null }) {
  // The value is a share from 0 to 1: 0.42 scales the bar to 0.42 of its width and reads "42 %".
  // Null empties the bar just as 0 does, and the "—" tells the two apart. Nothing is clamped here,
  // so the range has to hold before.
  return (
    <div className="rally-pedal">
      <span>{label}</span>
      <i>
        <i style={{ transform: `scaleX(${value ?? 0})` }} />
      </i>
      <b>{value === null ? '—' : `${Math.round(value * 100)} %`}</b>
    </div>
  );
}
