/*
 * Lets the operator pick a driver and shows the given editor for him. Candidates are the cars of
 * the live standings together with the ids that have entries in the scene config. The choice is
 * remembered with its label, so it survives when both sources lose the driver or his name.
 */
import { type ComponentType, useState } from 'react';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Select } from '../../core/ui/Select.tsx';
import { rosterRows, useRosterCsv } from './rosterCsv.ts';
import './rosterTexts.ts';
import './roster.css';

const carsOf = ({ cars }: StandingsPayload) => cars;
const overridesOf = (config: SceneConfig) => config.onAirOverrides;
/**
 * Joined to one string, which compares by value where a fresh array would differ on each call.
 */
const extrasOf = (config: SceneConfig) =>
  [
    config.onAirOverrides,
    config.driverCams,
    config.driverSponsors.byDriver,
    config.carRenderOverrides,
    config.spotlightFields,
  ]
    .flatMap((byDriver) => Object.keys(byDriver ?? {}))
    .join();

/** What a driver brings along where the league says nothing: camera, sponsors, picture, facts. */
export function BroadcastFallbackPicker({ Editor }: { Editor: ComponentType<{ custId: number }> }) {
  const t = useTranslate();
  const cars = useTopic('standings', carsOf);
  // With no extras, splitting the empty string yields one blank that becomes 0; the filter for
  // positive ids below removes it.
  const known = useSceneValue(extrasOf).split(',').map(Number);
  const overrides = useSceneValue(overridesOf);
  const roster = new Map(rosterRows(useRosterCsv()).map(({ custId, name }) => [custId, name]));
  const [chosen, choose] = useState<{ custId: number; label: string } | null>(null);
  const names = new Map(cars?.map(({ custId, driverName }) => [custId, driverName]));
  // `||` also skips empty names. The order is live name, on-air override, roster, remembered
  // label, and at last the bare number such as `#7`.
  const nameOf = (custId: number) =>
    names.get(custId) ||
    overrides[custId]?.name ||
    roster.get(custId) ||
    (custId === chosen?.custId ? chosen.label : `#${custId}`);
  // The set merges a driver who is both in the session and in the config; those in the session
  // come first.
  const drivers = [...new Set([...names.keys(), ...known])]
    .filter((custId) => Number.isSafeInteger(custId) && custId > 0)
    .map((custId) => ({ custId, label: nameOf(custId) }));
  // He may leave the session while somebody types about him.
  if (chosen && !drivers.some(({ custId }) => custId === chosen.custId)) drivers.push(chosen);
  const driver = drivers.find(({ custId }) => custId === chosen?.custId) ?? drivers[0];
  // Nor does the order matter, which changes all the time.
  if (driver && (driver.custId !== chosen?.custId || driver.label !== chosen.label)) choose(driver);
  return (
    <div className="dbc-fallback">
      <p className="set-field-hint">{t('control.broadcast.fallback.hint')}</p>
      {!driver && <p>{t('control.broadcast.fallback.empty')}</p>}
      {driver && (
        <>
          <Select
            label={t('control.broadcast.fallback.driver')}
            value={String(driver.custId)}
            options={drivers.map(({ custId, label }) => ({ value: String(custId), label }))}
            onChange={(value) => choose(drivers.find(({ custId }) => String(custId) === value) ?? driver)}
          />
          <Editor key={driver.custId} custId={driver.custId} />
        </>
      )}
    </div>
  );
}
