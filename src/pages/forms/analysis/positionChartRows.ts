/*
 * Lists the form rows of the position chart and decides which of them suit the scene's mode and
 * metric. The mode splits the form first: 'official' brings a note, while the other modes bring
 * the driver picker and the chart's own settings. Within those, 'single' adds the media rows, and
 * the metric chooses between rows for lap times and rows for places. Rows read from the scene
 * config and write patches through its setters.
 */
import { positionChart } from '#common/domain/scene/positionChart.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { ofBuiltIn } from '../kit/ofBuiltIn.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import type { RowsOf } from '../kit/settingsForm.tsx';
import { showWhen } from '../kit/showWhen.ts';
import { ChartDriversRow } from './ChartDriversRow.tsx';
import './analysisFormTexts.ts';

const chart = sectionRows(
  positionChart,
  (config) => config.positionChart,
  (part, { setPositionChart }) => setPositionChart(part),
);
/**
 * Its upper limit serves both lap steppers, the one for toLap included.
 */
const { fromLap } = positionChart.fields;

/**
 * Tests for what the mode is not, so a further mode would count as live without a change here.
 */
const isLive = ({ positionChart: { mode } }: SceneConfig) => mode !== 'official';
const isSingle = ({ positionChart: { mode } }: SceneConfig) => mode === 'single';
const isOfTimes = ({ positionChart: { metric } }: SceneConfig) => metric === 'lapTime';
/**
 * Made as the opposite of isOfTimes, so exactly one of the two holds and any metric but 'lapTime'
 * counts as places.
 */
const isOfPlaces = (config: SceneConfig) => !isOfTimes(config);
/** Beside a single driver the tiles needn't say whose they are. */
const namesTiles = ({ positionChart: { mode, metric, pitTiles } }: SceneConfig) =>
  mode === 'compare' && metric === 'lapTime' && pitTiles;

/** 0 stands for an open end. */
const lapRow = (key: 'fromLap' | 'toLap', labelKey: string): FormRow => ({
  kind: 'stepper',
  labelKey,
  tipKey: 'control.ovf.pch.lapTip',
  min: 0,
  max: fromLap.of.max,
  // An open end is stored as null, which a stepper can't show, so it appears as 0.
  get: (config) => config.positionChart[key] ?? 0,
  // Reverses the reading: 0 is stored as null, 12 as 12. The computed key lets one row maker serve
  // either end.
  set: (lap, { setPositionChart }) => setPositionChart({ [key]: lap < 1 ? null : lap }),
});

/**
 * A function and not a fixed list, because the writer of the media rows needs the scene as it is
 * at the moment of a change.
 */
export const positionChartRows: RowsOf = (read) => {
  // Sends the whole media object with the changed field laid over it. Since read() runs inside the
  // writer, turning on photo and then cam keeps both; an object read once when the rows were made
  // would put the old photo value back.
  const media = sectionRows(
    positionChart.fields.media,
    (config) => config.positionChart.media,
    (part, { setPositionChart }) => setPositionChart({ media: { ...read().positionChart.media, ...part } }),
  );
  // The apply row stands outside both showWhen groups, so it has no condition on the mode.
  return [
    chart.select('mode', 'control.ovf.pch.mode', 'control.ovf.pch.mode.'),
    {
      kind: 'note',
      textKey: 'control.ovf.pch.official.note',
      show: (config) => !isLive(config),
    },
    ...showWhen(isLive, [{ kind: 'own', Content: ChartDriversRow }]),
    { kind: 'own', Content: () => StudioApplyRow({ section: 'position-chart' }) },
    ...showWhen(
      isLive,
      ofBuiltIn([
        { kind: 'head', textKey: 'control.ovf.pch.shows' },
        chart.select('metric', 'control.ovf.pch.metric', 'control.ovf.pch.metric.'),
        chart.select('axis', 'control.ovf.pch.axis', 'control.ovf.pch.axis.', { show: isOfPlaces }),
        lapRow('fromLap', 'control.ovf.pch.from'),
        lapRow('toLap', 'control.ovf.pch.to'),
        chart.stepper('lapWindow', 'control.ovf.pch.lapWindow', {
          tipKey: 'control.ovf.pch.lapTime.note',
          show: isOfTimes,
        }),
        { kind: 'head', textKey: 'control.ovf.pch.says' },
        chart.check('pitMarkers', 'control.ovf.pch.pitMarkers'),
        chart.check('pitTiles', 'control.ovf.pch.pitTiles', {
          tipKey: 'control.ovf.pch.pit.note',
          show: isOfTimes,
        }),
        chart.check('showPitFaces', 'control.ovf.pch.pitFaces', { show: namesTiles }),
        chart.check('showMfr', 'control.ovf.pch.mfr', { show: namesTiles }),
        chart.check('showHeadline', 'control.ovf.pch.headline', {
          tipKey: 'control.ovf.pch.headline.title',
          // Both tests must hold: compare fails the first, and a single driver's lap times fail
          // the second.
          show: (config) => isSingle(config) && isOfPlaces(config),
        }),
        chart.check('showTeam', 'control.ovf.grid.showTeam', { show: isSingle }),
        chart.stepper('textScale', 'control.ovf.rel.fontScale', { as: 'percent', step: 10 }),
        ...showWhen(isSingle, [
          { kind: 'head', textKey: 'control.ovf.pch.beside' },
          media.check('photo', 'control.ovf.pch.photo'),
          media.check('cam', 'control.ovf.pch.cam'),
          media.check('carRender', 'control.ovf.pch.carRender'),
          media.select('layout', 'control.ovf.pch.layout', 'control.ovf.pch.layout.'),
          { kind: 'note', textKey: 'control.ovf.pch.bay.note' },
        ]),
        { kind: 'head', textKey: 'control.ovf.pch.how' },
        chart.stepper('holdSec', 'control.ovf.pch.hold', { unit: 's' }),
        { kind: 'note', textKey: 'control.ovf.pch.hold.note' },
      ]),
    ),
  ];
};
