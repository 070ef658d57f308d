/*
 * Builds the form of the strategy board: rows for the figures of the race and the car, then a
 * component of its own for the planned strategies. Both halves edit one stored sheet, which is
 * normalised on reading and written back whole with the change laid over it. The rows fetch the
 * config through `read` when a change comes, while the component works from the sheet it was last
 * rendered with. Optional figures and notes appear only once the figures they depend on are there.
 */
import {
  isFuelSheetUsable,
  MAX_PIT_STRATEGIES,
  normaliseNorvanePitStrategy,
  norvanePitStrategy,
  type PitStrategySheet,
  shownFuelSheet,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { keyNumber, strategyPlotOf } from '#common/race/strategyPlot.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { newStrategy } from './fuelSheet.ts';
import { StrategyRows } from './StrategyRows.tsx';
import './raceStateTexts.ts';

const word = (name: string) => `control.ovf.nvPit.${name}`;
const { of: sheetField } = norvanePitStrategy;
const sheetOf = (config: SceneConfig) => normaliseNorvanePitStrategy(config.norvanePitStrategy);

/** The fuel sheet of the strategy board. */
export function pitStrategyRows(read: () => SceneConfig): readonly FormRow[] {
  // The setter gets a full sheet, not just the changed field, so the strategies and all other
  // figures have to be spread in here or they would be missing from what is written.
  const sheet = sectionRows(sheetField, sheetOf, (part, { setNorvanePitStrategy }) =>
    setNorvanePitStrategy({ ...sheetOf(read()), ...part }),
  );
  const litres = { unit: 'L', decimals: 1 };
  const perLap = { unit: 'L', decimals: 2, step: 0.05 };
  const seconds = { unit: 's', decimals: 1 };
  // The two saving figures are optional in the sheet, so they get a row by hand: a missing one is
  // shown as 0, and stepping down to 0 takes the key out again instead of storing a zero. Their
  // upper limit is that of `burnMaxL`.
  const saving = (key: 'fuelSaveBurnL' | 'hardSaveBurnL'): FormRow => ({
    kind: 'stepper',
    labelKey: word(key),
    min: 0,
    max: sheetField.fields.burnMaxL.max,
    ...perLap,
    get: (config) => sheetOf(config)[key] ?? 0,
    set(value, { setNorvanePitStrategy }) {
      // Takes the old figure out first, so that `rest` can be written as it is when the new value
      // is 0.
      const { [key]: _, ...rest } = sheetOf(read());
      return setNorvanePitStrategy(value > 0 ? { ...rest, [key]: value } : rest);
    },
  });
  return [
    sheet.text('title', word('title')),
    sheet.stepper('laps', word('laps')),
    sheet.stepper('tankL', word('tankL'), litres),
    sheet.text('tankNote', word('tankNote')),
    // The low figures can't be above the high ones, which come first.
    sheet.stepper('startFuelL', word('startFuelL'), {
      ...litres,
      tipKey: word('startTip'),
      show: (config) => sheetOf(config).tankL > 0,
    }),
    sheet.stepper('burnMaxL', word('burnMaxL'), perLap),
    sheet.stepper('burnMinL', word('burnMinL'), {
      ...perLap,
      tipKey: word('lowTip'),
      show: (config) => sheetOf(config).burnMaxL > 0,
    }),
    saving('fuelSaveBurnL'),
    saving('hardSaveBurnL'),
    sheet.stepper('pitDeltaMaxSec', word('pitDeltaMaxSec'), seconds),
    sheet.stepper('pitDeltaMinSec', word('pitDeltaMinSec'), {
      ...seconds,
      tipKey: word('lowTip'),
      show: (config) => sheetOf(config).pitDeltaMaxSec > 0,
    }),
    sheet.text('insight', word('insight')),
    { kind: 'own', Content: Strategies },
  ];
}

function Strategies() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const sheet = normaliseNorvanePitStrategy(useSceneValue((config) => config.norvanePitStrategy));
  const { strategies } = sheet;
  // Lays the change over the rendered sheet. Strategies are replaced as a whole list, so callers
  // pass the complete new one.
  const change = (part: Partial<PitStrategySheet>) => setters.setNorvanePitStrategy({ ...sheet, ...part });
  // Blank names fall back to a numbered word counted from 1. An index just past the end works too:
  // with two strategies, `nameOf(2)` gives the word for number 3, which the add button uses as the
  // new name.
  const nameOf = (index: number) => strategies[index]?.name.trim() || t(word('strategyN'), { n: index + 1 });
  return (
    <>
      {sheet.laps === 0 && <p className="form-note">{t(word('noLaps'))}</p>}
      {strategies.map((strategy, index) => (
        <StrategyRows
          key={index}
          strategy={strategy}
          sheet={sheet}
          label={nameOf(index)}
          onChange={(next) =>
            change({ strategies: strategies.map((one, at) => (at === index ? next : one)) })
          }
          onRemove={() => change({ strategies: strategies.filter((_, at) => at !== index), show: 'auto' })}
        />
      ))}
      {sheet.insight.trim() && !hasKeyNumber(sheet) && <p className="form-note">{t(word('insightWaits'))}</p>}
      {strategies.length < MAX_PIT_STRATEGIES && (
        <div>
          <Button
            icon="plus"
            onClick={() =>
              change({ strategies: [...strategies, newStrategy(sheet, nameOf(strategies.length))] })
            }
          >
            {t(word('add'))}
          </Button>
        </div>
      )}
      {strategies.length > 1 && (
        <Line label={t(word('show'))}>
          <Select
            value={String(sheet.show)}
            options={[
              { value: 'auto', label: t(word('showAuto')) },
              ...strategies.map((_, index) => ({ value: String(index), label: nameOf(index) })),
            ]}
            onChange={(show) => change({ show: show === 'auto' ? show : Number(show) })}
          />
        </Line>
      )}
    </>
  );
}

/**
 * Whether the insight text has a number to go with. The sheet is first cut down to what viewers
 * get, and the plots are made from that same reduced sheet, so the answer fits what is shown
 * rather than what was typed in. An unusable sheet ends it before anything is plotted.
 */
function hasKeyNumber(sheet: PitStrategySheet): boolean {
  if (!isFuelSheetUsable(sheet)) return false;
  const shown = shownFuelSheet(sheet);
  const plots = shown.strategies.map((strategy) => strategyPlotOf(shown, strategy));
  return keyNumber(shown, plots) !== null;
}
