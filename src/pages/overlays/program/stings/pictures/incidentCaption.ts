/*
 * Turns an incident into one translated line, choosing the text by which car numbers are there.
 */
import type { Translate } from '#common/lib/translateType.ts';
import type { TakeoverStingProps } from '../contracts.ts';
import '../../../../core/texts/incidents/incidentTexts.ts';

/**
 * Only these ids become part of a translation key; a kind outside the set is shown as its own id,
 * trimmed and in capitals.
 */
const knownKinds = new Set(
  'off spin contact wall multi stopped mech slow dnf caution meatball penalty warning dsq pit'.split(' '),
);

/** "Lap 12 · Contact · #7 + #44"; empty without an incident. */
export function incidentCaption(
  incident: TakeoverStingProps['incident'],
  car: string | undefined,
  t: Translate,
): string {
  // Lap 0 passes; NaN, infinite and negative laps give no caption.
  if (!incident || !Number.isFinite(incident.lap) || incident.lap < 0) return '';
  const { kind: id, otherCarNumber: other } = incident;
  const kind = knownKinds.has(id) ? t(`control.incident.kind.${id}.tag`) : id.trim().toUpperCase();
  const facts = { lap: Math.round(incident.lap), kind };
  // Without `car` the other car's number is dropped too.
  if (!car) return t('overlay.sting.caption.incident', facts);
  return other
    ? t('overlay.sting.caption.incidentCars', { ...facts, car, other })
    : t('overlay.sting.caption.incidentCar', { ...facts, car });
}
