/*
 * Offers two selects over one array of figures, in which the position is the place on the card.
 * Each choice rebuilds the whole array through withFigure and stores it, so no empty place is left
 * between figures.
 */
import { columnOn } from '#common/domain/columns/registry.ts';
import { type HotLapStat, hotLapKeys } from '#common/domain/columns/surfaces.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import './qualifyingFormTexts.ts';

/** The two figures on a card; the second has its place only after a first. */
export function HotLapFigureRows() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const stats = useSceneValue((config) => config.showcaller.qualifying.stats);
  // A place opens once those before it are filled: with no figures place 1 is disabled as 1 > 0,
  // with one figure it is open.
  return [0, 1].map((place) => {
    const label = t('control.ovf.hlc.stat', { n: place + 1 });
    return (
      <Line key={place} label={label}>
        <Select<HotLapStat | ''>
          value={stats[place] ?? ''}
          disabled={place > stats.length}
          options={[
            { value: '', label: t('control.ovf.hlc.stat.none') },
            ...hotLapKeys.map((value) => ({
              value,
              label: t(columnOn('hotLap', value)?.labelKey ?? value),
              disabled: stats.includes(value) && stats[place] !== value,
            })),
          ]}
          onChange={(stat) =>
            setters.setShowcaller({ qualifying: { stats: withFigure(stats, place, stat || null) } })
          }
        />
      </Line>
    );
  });
}

/** Without the first figure the second takes its place. */
export function withFigure(
  stats: readonly HotLapStat[],
  place: number,
  stat: HotLapStat | null,
): HotLapStat[] {
  // Clearing place 0 of [a, b] leaves [b], so b moves up. The Set keeps the first of two equal
  // figures: b put into place 0 of [a, b] gives [b].
  return [...new Set([...stats.slice(0, place), ...(stat ? [stat] : []), ...stats.slice(place + 1)])];
}
