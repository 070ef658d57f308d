/*
 * Lets the user choose whose lines a chart draws. The chips switch between four modes, and below
 * them stand only the fields that belong to the present one. Switching mode starts from the values
 * of `newCars`, which may need the live standings; the fields then change single values through
 * `set`. Car numbers, whether typed or taken from the standings, pass through `readCarNumbers`, so
 * the same rules hold for both.
 */
import type { ChartCars } from '#common/document/format/elements.ts';
import { chartLimits } from '#common/document/format/limits.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { normaliseChartSettings } from '../../doc/chartSettings.ts';
import { ClassPicker } from '../../values/ClassPicker.tsx';
import { useKnownClasses } from '../../values/knownClasses.ts';
import { useLiveSnapshot } from '../../values/liveSnapshot.ts';
import { changeChart } from './ChartPanels.tsx';
import { EditChips } from './EditChips.tsx';
import { useEdit } from './useEdit.ts';
import './itemTexts.ts';

const modes = ['topN', 'class', 'chosen', 'focusedRivals'] as const;

/** Whose lines the chart draws. */
export function ChartCarsPanel() {
  const t = useTranslate();
  const chart = useEdit('chart');
  const { standings } = useLiveSnapshot(['standings']);
  const { classes } = useKnownClasses();
  if (!chart) return null;
  const { cars } = chart.element;
  // Takes the complete choice, not a part of it: callers spread `cars` so that the other values of
  // the mode survive. The settings are normalised along with each change.
  const set = (next: ChartCars, mark = 'cars') =>
    chart.change((element) => normaliseChartSettings(element, { cars: next }), mark);
  const number = (
    label: string,
    value: number,
    least: number,
    most: number,
    onCommit: (n: number) => void,
  ) => (
    <Line label={label} size="s">
      <NumberField value={value} min={least} max={most} onCommit={onCommit} />
    </Line>
  );
  return (
    <>
      <EditChips
        label={t('control.studio.toolbar.chartCars')}
        values={modes}
        value={cars.type}
        nameOf={(mode) => t(`control.studio.chart.cars.${mode}`)}
        edit={(mode) => {
          // The first known class is the start for "class", or 0 while none is known. Missing
          // standings count as an empty field of cars.
          const next = newCars(mode, classes[0]?.classId ?? 0, standings?.cars ?? []);
          // The empty patch leaves the cars alone. Pressing the present mode again would otherwise
          // reset its numbers, for instance a `n` of 5 back to 10.
          return changeChart(mode === cars.type || !next ? {} : { cars: next });
        }}
      />
      {(cars.type === 'topN' || cars.type === 'class') &&
        number(t('control.studio.chart.howMany'), cars.n, 1, chartLimits.cars, (n) => set({ ...cars, n }))}
      {cars.type === 'class' && (
        <ClassPicker value={cars.classId} onChange={(classId) => set({ ...cars, classId })} />
      )}
      {cars.type === 'chosen' && (
        <Line label={t('control.studio.chart.numbers')} size="s">
          <TextField
            wide
            value={cars.carNumbers.join(', ')}
            check={(text) => {
              // Names the first word that isn't a car number: "12, x7, y" reports "x7".
              const unread = wordsOf(text).find((word) => !isCarNumber(word));
              return unread ? t('ui.number.unread', { text: unread }) : null;
            }}
            onCommit={(text) => {
              const carNumbers = readCarNumbers(text);
              // Without a single readable number nothing is stored, so the list can't become empty
              // this way.
              return carNumbers.length > 0 && set({ type: 'chosen', carNumbers });
            }}
          />
        </Line>
      )}
      {cars.type === 'focusedRivals' && (
        <>
          {number(t('control.studio.chart.ahead'), cars.ahead, 0, chartLimits.rivals, (ahead) =>
            set({ ...cars, ahead }),
          )}
          {number(t('control.studio.chart.behind'), cars.behind, 0, chartLimits.rivals, (behind) =>
            set({ ...cars, behind }),
          )}
        </>
      )}
    </>
  );
}

/** How each choice begins; null while there is no car to choose. */
function newCars(
  mode: (typeof modes)[number],
  classId: number,
  racing: readonly StandingsCar[],
): ChartCars | null {
  switch (mode) {
    case 'topN':
      return { type: mode, n: 10 };
    case 'class':
      return { type: mode, classId, n: 10 };
    case 'focusedRivals':
      return { type: mode, ahead: 1, behind: 1 };
    case 'chosen': {
      // Begins with the first two cars of the running order, so the chart has lines to draw at
      // once.
      const first = runningOrder(racing).slice(0, 2);
      // Joined and read again like typed text, which drops numbers that `isCarNumber` refuses and
      // doubles. If none is left the result is null and the mode stays as it was.
      const carNumbers = readCarNumbers(first.map(({ carNumber }) => carNumber).join(' '));
      return carNumbers.length > 0 ? { type: mode, carNumbers } : null;
    }
  }
}

/** "12, 7 7" → 12 and 7. Leading zeros belong to the number: 07 is another car than 7. */
export function readCarNumbers(text: string): readonly string[] {
  // The set keeps the order of first mention, and the cut comes last, so doubles and unreadable
  // words don't use up places.
  return [...new Set(wordsOf(text).filter(isCarNumber))].slice(0, chartLimits.chosenCars);
}

/**
 * Commas and white space separate alike, in any number. A separator at either end yields an empty
 * word, which the filter drops: " 12,,7 " gives 12 and 7.
 */
const wordsOf = (text: string) => text.split(/[\s,]+/).filter((word) => word !== '');
/**
 * Digits only, so a sign or a point is refused. The limit is on the length of the word, and
 * leading zeros count towards it.
 */
const isCarNumber = (word: string) => /^\d+$/.test(word) && word.length <= chartLimits.carNumber;
