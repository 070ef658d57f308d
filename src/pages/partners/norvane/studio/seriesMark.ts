import { defaultNorvaneSeries, type NorvaneSeries } from '#common/domain/scene/norvane/series.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { placeOfAccent } from '../../../overlays/kit/norvane/seriesText.ts';

export function useSeriesMark(): NorvaneSeries {
  return useSceneValue((config) => config.norvaneSeries) ?? defaultNorvaneSeries;
}

/** A part that the new name no longer has can't stand out in it. */
export function renamedSeries({ accent }: NorvaneSeries, name: string): NorvaneSeries {
  return { name, accent: placeOfAccent(name, accent) < 0 ? '' : accent };
}
