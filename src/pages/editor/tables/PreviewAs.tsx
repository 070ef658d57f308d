/*
 * Lets the operator pick the driver whose values the sample race shows. The choices are the
 * drivers found in the tables, and the pick is stored in the preview settings as a number, or null
 * for automatic. Where picking makes no sense, a hint or nothing takes its place.
 */
import { useMemo } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useTables } from '../data/customData.ts';
import { driverNameLookup } from '../data/driverNames.ts';
import { rosterOfTables } from '../preview/race/sampleTables.ts';
import { changePreview, usePreviewSettings } from '../preview/settings.ts';
import { useRaceSource } from '../values/liveSnapshot.ts';
import { useDriverSources, useSessionCars } from './sheet/useSession.ts';
import './tablesTexts.ts';

/**
 * One empty map for every render, passed where the roster takes names by number. The labels come
 * from nameOf instead.
 */
const nobody: ReadonlyMap<number, string> = new Map();

/** Whose values the canvas shows: one of the drivers in the tables takes the followed car of the invented race. */
export function PreviewAs() {
  const t = useTranslate();
  const tables = useTables();
  const source = useRaceSource();
  const previewAs = usePreviewSettings((settings) => settings.previewAs);
  const sources = useDriverSources(useSessionCars());
  // A driver without a known name is still listed, under a text with the number.
  const options = useMemo(() => {
    const nameOf = driverNameLookup(sources, tables);
    return rosterOfTables(tables, null, nobody).drivers.map(({ custId }) => ({
      value: String(custId),
      label: nameOf(custId) ?? t('control.myData.driverNumber', { id: custId }),
    }));
  }, [tables, sources, t]);
  // The order decides what is said: nothing without tables, then that no driver is in them, and
  // then that the race isn't the sample.
  if (tables.length === 0) return null;
  const hint = (key: string) => <p className="ui-section-hint">{t(`control.myData.previewAs.${key}`)}</p>;
  if (options.length === 0) return hint('none');
  if (source !== 'sample') return hint('live');
  // A stored driver who is no longer in the tables isn't among the options, so the list shows the
  // automatic entry. The setting itself stays until something is picked.
  const now = String(previewAs ?? '');
  return (
    <div className="ui-section">
      <Line size="s" label={t('control.myData.previewAs.label')}>
        <Select
          value={options.some(({ value }) => value === now) ? now : ''}
          options={[{ value: '', label: t('control.myData.previewAs.auto') }, ...options]}
          onChange={(chosen) => changePreview({ previewAs: chosen ? Number(chosen) : null })}
        />
      </Line>
      {hint('help')}
    </div>
  );
}
