/*
 * Panels for the settings of a selected chart: its kind, what it plots, how many laps, its colours
 * and its axes. Each one reads the chart through useEdit and draws nothing when that gives none.
 * Changes take two roads. Rows of chips get changeChart, which builds an edit that EditChips can
 * try out or apply, while checks and number fields call chart.change at once. Both roads go
 * through normaliseChartSettings, so no patch is written raw.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import {
  type ChartElement,
  chartKinds,
  chartMetrics,
  chartPalettes,
} from '#common/document/format/elements.ts';
import { chartLimits } from '#common/document/format/limits.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { normaliseChartSettings } from '../../doc/chartSettings.ts';
import { EditChips } from './EditChips.tsx';
import { editOf, useEdit } from './useEdit.ts';
import './itemTexts.ts';

/**
 * Builds the edit but does not apply it, as EditChips needs the same edit for hovering and for
 * choosing. The patch is merged into the chart that the edit is handed, not into one remembered
 * from a render.
 */
export const changeChart = (patch: Patch<ChartElement>) =>
  editOf('chart', (chart) => normaliseChartSettings(chart, patch));

export function ChartTypePanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  if (!chart) return null;
  return (
    <EditChips
      label={t('control.studio.toolbar.chartType')}
      values={chartKinds}
      value={chart.element.chart}
      nameOf={(kind) => t(`control.studio.chart.kind.${kind}`)}
      edit={(kind) => changeChart({ chart: kind })}
    />
  );
}

export function ChartDataPanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  if (!chart) return null;
  const { chart: kind, metric, showAverage } = chart.element;
  // A lap chart plots places, so its chips are cut down to these two metrics, in the order of
  // chartMetrics. Other kinds get the whole list.
  const places = chartMetrics.filter((one) => one === 'position' || one === 'classPosition');
  return (
    <>
      <EditChips
        label={t('control.studio.toolbar.chartData')}
        values={kind === 'lapChart' ? places : chartMetrics}
        value={metric}
        nameOf={(one) => t(`control.studio.chart.metric.${one}`)}
        edit={(one) => changeChart({ metric: one })}
      />
      {metric === 'lapTime' && (
        <Check
          tries
          checked={showAverage === true}
          onChange={(isOn) =>
            chart.change((element) => normaliseChartSettings(element, { showAverage: isOn || undefined }))
          }
        >
          {t('control.studio.chart.average')}
        </Check>
      )}
    </>
  );
}

/** Few enough to see what happens now. */
const LAST_LAPS = 20;

/**
 * An undefined lapWindow means all laps. Unticking the check writes 20, which makes the number
 * field appear; ticking it writes undefined, and the field goes again.
 */
export function ChartLapsPanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  if (!chart) return null;
  const { lapWindow } = chart.element;
  // Shared by the check and the number field, so both write under the same mark.
  const set = (laps: number | undefined) =>
    chart.change((element) => normaliseChartSettings(element, { lapWindow: laps }), 'lapWindow');
  return (
    <>
      <Check tries checked={lapWindow === undefined} onChange={(isAll) => set(isAll ? undefined : LAST_LAPS)}>
        {t('control.studio.chart.allLaps')}
      </Check>
      {lapWindow !== undefined && (
        <Line label={t('control.studio.chart.lastLaps')} size="s">
          <NumberField value={lapWindow} min={chartLimits.laps[0]} max={chartLimits.laps[1]} onCommit={set} />
        </Line>
      )}
    </>
  );
}

/**
 * A chart without a palette of its own shows the default as current. That is for display: nothing
 * is written until a palette is chosen.
 */
export function ChartColoursPanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  if (!chart) return null;
  return (
    <EditChips
      label={t('control.studio.toolbar.chartColours')}
      values={chartPalettes}
      value={chart.element.palette ?? elementDefaults.chart.palette}
      nameOf={(palette) => t(`control.studio.chart.palette.${palette}`)}
      edit={(palette) => changeChart({ palette })}
    />
  );
}

/**
 * Keys of the axes setting and endings of the text keys at once, in the order of the checks.
 */
const parts = ['x', 'y', 'labels', 'grid'] as const;

export function ChartAxesPanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  if (!chart) return null;
  const { chart: kind, axes, lineWidth = elementDefaults.chart.lineWidth } = chart.element;
  // Lays the chart's own choices over the defaults. With axes { grid: false }, x, y and labels
  // come from the defaults and grid is off. A toggle then writes this whole merged object with one
  // part changed, so the other three become explicit too.
  const shown = { ...elementDefaults.chart.axes, ...axes };
  // Toggles of the axes pass no mark; the line width passes its own.
  const set = (patch: Patch<ChartElement>, mark?: string) =>
    chart.change((element) => normaliseChartSettings(element, patch), mark);
  return (
    <>
      {parts.map((part) => (
        <Check
          key={part}
          tries
          checked={shown[part]}
          onChange={(isOn) => set({ axes: { ...shown, [part]: isOn } })}
        >
          {t(`control.studio.chart.axis.${part}`)}
        </Check>
      ))}
      {kind !== 'bars' && (
        <Line label={t('control.studio.chart.lineWidth')} size="s">
          <NumberField
            unit="px"
            value={lineWidth}
            min={chartLimits.lineWidth[0]}
            max={chartLimits.lineWidth[1]}
            onCommit={(px) => set({ lineWidth: px }, 'lineWidth')}
          />
        </Line>
      )}
    </>
  );
}
