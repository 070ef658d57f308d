// Charts of the race.
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';
import './itemTexts.ts';

const load = () => import('./ChartPanels.tsx');

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  type: () => load().then((m) => m.ChartTypePanel),
  data: () => load().then((m) => m.ChartDataPanel),
  cars: () => import('./ChartCarsPanel.tsx').then((m) => m.ChartCarsPanel),
  laps: () => load().then((m) => m.ChartLapsPanel),
  colours: () => load().then((m) => m.ChartColoursPanel),
  axes: () => load().then((m) => m.ChartAxesPanel),
};

export const chartItems = {
  chartType: toolOf(['chart'], 'chartType', ({ chart }, { t }) => ({
    ...opens('trending-up', panels.type),
    label: t(`control.studio.chart.kind.${chart}`),
    value: 'plain',
  })),
  chartData: toolOf(['chart'], 'chartData', ({ metric }, { t }) => ({
    ...opens('database', panels.data),
    // "Position" alone would be the name of two keys.
    label: `${t('control.studio.toolbar.chartData')}: ${t(`control.studio.chart.metric.${metric}`)}`,
    value: 'plain',
  })),
  chartCars: toolOf(['chart'], 'chartCars', opens('car', panels.cars)),
  chartLaps: toolOf(['chart'], 'chartLaps', opens('clock', panels.laps)),
  chartColours: toolOf(['chart'], 'chartColours', opens('droplet', panels.colours)),
  chartAxes: toolOf(['chart'], 'chartAxes', opens('grid-dots', panels.axes)),
} satisfies ToolbarItems;
