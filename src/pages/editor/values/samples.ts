// What live values are at this moment, as editors tell it beside their names.
import { use, useMemo, useSyncExternalStore } from 'react';
import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import { usualForm, type ValueForm } from '#common/domain/data/formats.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { type BindingContext, carsOf, rowContext } from '#common/race/dataPoints/context.ts';
import { repeaterSourceCars } from '#common/race/dataPoints/repeaterCars.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { isDemoStandings } from '../../core/live/demoField.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { DerivedValuesContext, PlaceChangesContext } from '../../overlays/custom/contexts.ts';
import { formatOptionsOf, formatValue } from '../../overlays/custom/formats/formatValue.ts';
import { isCustomList, listTopics } from '../../overlays/custom/lists/listSources.ts';
import { useCustomData } from '../data/customData.ts';
import { useShownRace } from '../graphic/shownRace.ts';
import { withSampleTables } from '../preview/race/sampleTables.ts';
import { useLiveSnapshot } from './liveSnapshot.ts';
import './valueTexts.ts';

export interface Sample {
  readonly value: BoundValue;
  readonly text: string;
  /** In place of the text. */
  readonly picture?: string;
  /** Beside it. */
  readonly colour?: string;
}

/** Of a list its first row. `race`: as the canvas shows it, or as it runs, which may be at another moment. */
export function useSampleContext(
  topics: readonly Topic[],
  list?: ListSource,
  race: 'shown' | 'running' = 'shown',
): BindingContext {
  const named = [...topics, ...(list ? listTopics(list) : [])];
  // Some of the tables' columns are worked out.
  const wanted = named.includes('customData') ? [...named, 'calculatedData' as const] : named;
  const shown = useShownRace();
  const isShown = race === 'shown' && use(LiveDataOverrideContext) === null && shown !== null;
  const live = useLiveSnapshot(isShown ? [] : wanted, { isPlain: true });
  const own = useOwnTables(live, !isShown && wanted.includes('customData'));
  const told = isShown ? shown : own;
  const derived = use(DerivedValuesContext);
  const placeChanges = usePlaceChanges();
  return useMemo(() => {
    const context: BindingContext = { ...told, derived, placeChanges };
    return list ? firstRow(list, context) : context;
  }, [told, derived, placeChanges, list]);
}

/** Who has just won or lost a place, where the samples around know it. */
function usePlaceChanges(): BindingContext['placeChanges'] {
  const { subscribe, get } = use(PlaceChangesContext) ?? noChanges;
  return useSyncExternalStore(subscribe, get);
}

const noChanges = { subscribe: () => () => {}, get: () => null };

/** The tables as they are edited. A preview around it has them already. */
function useOwnTables(live: ReturnType<typeof useLiveSnapshot>, isWanted: boolean) {
  const hasPreview = use(LiveDataOverrideContext) !== null;
  const { tables, revision } = useCustomData(({ working, stored }) => ({
    tables: working,
    revision: stored?.revision ?? 0,
  }));
  return useMemo(() => {
    if (!isWanted || hasPreview || !tables) return live;
    const isMadeUp = isDemoStandings(live.standings?.cars ?? []);
    return withSampleTables(live, { tables, revision, isMadeUp, previewAs: null, names: new Map() }).race;
  }, [live, tables, revision, isWanted, hasPreview]);
}

/** Lists that wait for something to happen are told with the leader. */
function firstRow(list: ListSource, context: BindingContext): BindingContext {
  if (isCustomList(list)) {
    const row = resolveRepeaterRows(list, context)[0] ?? null;
    return rowContext(context, { row, rowCar: row?.car ?? null, listRow: 1 });
  }
  const car = repeaterSourceCars(list, context)[0] ?? runningOrder(carsOf(context))[0] ?? null;
  return rowContext(context, { row: null, rowCar: car, listRow: 1 });
}

/** As it would be read on air; "—" without a value. */
export function sampleOf(
  binding: DataBinding,
  point: DataPoint,
  context: BindingContext,
  t: Translate,
  { format, decimals }: ValueForm = usualForm(point),
): Sample {
  const value = resolveDataPoint(binding, context);
  const written = typeof value === 'string' && value !== '' ? value : undefined;
  if (point.imageValued && value !== null)
    return { value, text: t('control.myData.image'), ...(written && { picture: written }) };
  const options = { ...formatOptionsOf(context.session?.sceneConfig ?? defaultSceneConfig), binding };
  const text = formatValue(format, value, '—', decimals, options) || '—';
  return { value, text, ...(point.colorValued && written && { colour: written }) };
}
