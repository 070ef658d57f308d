/*
 * Lists the form rows for fuel: the warning limits, the fuel bar in the rows and the pit road
 * display. The switches and look rows are exported singly as well as in joined lists, so a form
 * can place them apart. Look rows show only while their switch is on, and two warnings appear when
 * a feature is on but the row data mode keeps it from being seen. The fuel limits live in the
 * strategy section, the rest in ovalPylon.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { strategy } from '#common/domain/scene/strategy.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { FuelOfTrackRows } from './FuelOfTrackRows.tsx';
import './towerFormTexts.ts';

const bar = sectionRows(
  ovalPylon.fields.fuelBar,
  (config) => config.ovalPylon.fuelBar,
  (part, { setOvalPylon }) => setOvalPylon({ fuelBar: part }),
);
const pitRoad = sectionRows(
  ovalPylon.fields.pitRoadMode,
  (config) => config.ovalPylon.pitRoadMode,
  (part, { setOvalPylon }) => setOvalPylon({ pitRoadMode: part }),
);

const hasBar = ({ ovalPylon: { fuelBar } }: SceneConfig) => fuelBar.enabled;
const hasPitRoad = ({ ovalPylon: { pitRoadMode } }: SceneConfig) => pitRoadMode.enabled;

/**
 * Pit road times can show in two ways: the row data mode is set to pitRoad, or it is auto and the
 * pit cycle's onOpen action switches to them. Mode auto with another onOpen action is therefore
 * inert, and so is mode fuel.
 */
function isPitRoadInert({ ovalPylon: { rowDataMode }, strategy: { pitCycle } }: SceneConfig): boolean {
  const comesByItself = rowDataMode === 'auto' && pitCycle.actions.onOpen === 'pitRoadMode';
  return rowDataMode !== 'pitRoad' && !comesByItself;
}

export const fuelBarSwitch = bar.check('enabled', 'control.strategy.bar');

export const fuelBarLookRows: readonly FormRow[] = [
  bar.select('mode', 'control.strategy.bar.mode', 'control.strategy.bar.mode.', { show: hasBar }),
  {
    kind: 'warning',
    textKey: 'control.strategy.bar.inert',
    // A pinned bar warns in each row data mode but fuel; with another bar mode there is no
    // warning.
    show: (config) =>
      hasBar(config) && config.ovalPylon.fuelBar.mode === 'pinned' && config.ovalPylon.rowDataMode !== 'fuel',
  },
  bar.select('display', 'control.pylonRows.fuel', 'control.pylonRows.fuel.', { show: hasBar }),
  bar.stepper('widthPx', 'control.strategy.bar.width', { unit: 'px', step: 4, show: hasBar }),
  bar.check('showPct', 'control.strategy.bar.pct', { show: hasBar }),
];

/** From how much fuel on a car is marked. */
export const fuelWarningRows = (read: () => SceneConfig): readonly FormRow[] => {
  // Each change is laid over the fuel section as it is now, so setting warnPct sends the current
  // criticalPct along. The binding is made inside the function because it needs read.
  const fuel = sectionRows(
    strategy.fields.fuel,
    (config) => config.strategy.fuel,
    (part, { setStrategy }) => setStrategy({ fuel: { ...read().strategy.fuel, ...part } }),
  );
  // The upper limit of the critical stepper follows the warning value: with warnPct at 25,
  // criticalPct can be raised to 25 at most.
  return [
    fuel.stepper('warnPct', 'control.strategy.fuel.warn', { unit: '%', step: 5 }),
    {
      ...fuel.stepper('criticalPct', 'control.strategy.fuel.critical', { unit: '%', step: 5 }),
      // Red begins below yellow.
      depends: ({ strategy }) => ({ max: strategy.fuel.warnPct }),
    },
    { kind: 'note', textKey: 'control.strategy.fuel.note' },
  ];
};

export const pitRoadSwitch = pitRoad.check('enabled', 'control.strategy.pitRoad');

export const pitRoadLookRows: readonly FormRow[] = [
  {
    kind: 'warning',
    textKey: 'control.strategy.pitRoad.inert',
    show: (config) => hasPitRoad(config) && isPitRoadInert(config),
  },
  pitRoad.stepper('holdSec', 'control.strategy.pitRoad.hold', { unit: 's', show: hasPitRoad }),
];

/** From what the fuel of each car is reckoned; every tower can pop it out. */
export const fuelRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.strategy.head' },
  { kind: 'own', Content: () => FuelOfTrackRows({}) },
  ...fuelWarningRows(read),
];

/** The fuel as a bar in each row, and the times of the pit lane. */
export const pylonFuelRows: readonly FormRow[] = [
  fuelBarSwitch,
  ...fuelBarLookRows,
  pitRoadSwitch,
  ...pitRoadLookRows,
];
