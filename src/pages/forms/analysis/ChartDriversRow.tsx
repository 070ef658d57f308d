/*
 * Builds the form row that chooses which cars have a line in the position chart. The scene's chart
 * setting holds the picks as car numbers, while the standings topic supplies the cars on offer and
 * the names on their chips. A typed number and a pressed chip both end in one write of the whole
 * list through the scene setters. No pick is kept here, so the chips follow what the scene holds.
 */
import equal from 'fast-deep-equal';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { MAX_CHART_DRIVERS } from '#common/domain/scene/positionChart.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import { carByNumber, fieldByPlace } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Chip } from '../../core/ui/Chip.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { CHART_COLOURS } from '../../logic/chart/positionSeries.ts';
import { SharedNumbers } from '../kit/SharedNumbers.tsx';
import './analysisFormTexts.ts';
import './analysisForm.css';

/** Whose lines the chart has, each picked one in the colour of its line. */
export function ChartDriversRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const { mode, drivers } = useSceneValue((config) => config.positionChart);
  const numbers = useTopic('standings', numbersOf, isSameField) ?? [];
  const names = useTopic('standings', namesOf, equal);
  const cap = mode === 'compare' ? MAX_CHART_DRIVERS : 1;
  // The stored list can be longer than the cap, as after a change from compare to single. Only its
  // first entries count then, and the rest stays stored until the next write cuts it off.
  const picks = drivers.slice(0, cap);
  const isFull = picks.length >= cap;
  // A car that isn't here keeps its key: else it could never be taken out.
  const away = picks.filter((number) => !numbers.includes(number));
  // Picks without a car in the standings come first, then the field by place, so no number turns
  // up twice.
  const keys = [...away, ...numbers];

  const set = (next: readonly string[]) => setters.setPositionChart({ drivers: next.slice(0, cap) });
  // An empty number, a full list or a number already picked leaves the setting untouched.
  const add = (number: string) =>
    number === '' || isFull || picks.includes(number) ? undefined : set([...picks, number]);
  const label = t('control.ovf.pch.drivers');
  const note = mode === 'compare' ? (isFull ? 'full' : 'compare') : 'single';
  return (
    <div className="form-block">
      <Line label={label}>
        <TextField
          value=""
          placeholder={t('control.ovf.pch.add')}
          disabled={isFull}
          onCommit={(typed) => add(normaliseCarNumber(typed.replace('#', '')))}
        />
      </Line>
      {numbers.length === 0 && <p className="form-note">{t('control.ovf.pch.drivers.empty')}</p>}
      {keys.length > 0 && (
        <div className="form-keys chart-drivers">
          {keys.map((number) => {
            // The colour goes by the place among the picks, not among the chips. Take out the
            // first of three and the other two move to colours 0 and 1.
            const place = picks.indexOf(number);
            const isPicked = place >= 0;
            return (
              <Chip
                key={number}
                on={isPicked}
                disabled={isFull && !isPicked}
                onPress={() => (isPicked ? set(picks.filter((pick) => pick !== number)) : add(number))}
              >
                {isPicked && <i style={{ background: CHART_COLOURS[place % CHART_COLOURS.length] }} />}
                {`#${number} ${names?.[number] ?? ''}`.trim()}
              </Chip>
            );
          })}
        </div>
      )}
      <SharedNumbers numbers={picks} />
      <p className="form-note">{t(`control.ovf.pch.drivers.${note}`, { n: cap })}</p>
    </div>
  );
}

function numbersOf({ cars }: StandingsPayload): readonly string[] {
  // Two car numbers can come out the same once normalised. The Set keeps one of them, as the chips
  // use the number as their React key.
  return [...new Set(fieldByPlace(cars).map(({ carNumber }) => normaliseCarNumber(carNumber)))];
}

/** Places change all the time; the keys stay where they are while somebody aims at one. */
function isSameField(a: readonly string[], b: readonly string[]): boolean {
  // Sorts copies, because sort works in place and the lists must keep their order by place.
  return equal([...a].sort(), [...b].sort());
}

/** Drivers take turns in a car. */
function namesOf({ cars }: StandingsPayload): Readonly<Record<string, string>> {
  return Object.fromEntries(
    cars.map(({ carNumber }) => {
      const number = normaliseCarNumber(carNumber);
      // Entries that share a number all ask carByNumber, so they write the same name and it
      // doesn't matter which comes last.
      return [number, carByNumber(cars, number)?.driverName ?? ''];
    }),
  );
}
