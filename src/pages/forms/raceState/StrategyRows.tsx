/*
 * Edits one pit strategy: its name, its colour and its stops with lap, fuel and time. It keeps no
 * state; each edit builds a new strategy from the props and hands it to onChange. The sheet
 * supplies race length and tank size, which limit the laps, decide whether a stop can be added and
 * allow the warning about an empty tank. Stops are told apart by their lap, so no two of them may
 * share one.
 */
import {
  MAX_STRATEGY_STOPS,
  type PitStrategy,
  type PitStrategySheet,
  type PitStrategyStop,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { emptyAfter, freeLap, withStop } from './fuelSheet.ts';
import './raceState.css';
import './raceStateTexts.ts';

const LONGEST_NAME = 40;
const MOST_LITRES = 500;
const LONGEST_STOP_SEC = 600;
/** A stop without fuel takes time, and the other way round: else it is none. */
const LEAST = 0.1;

interface Props {
  strategy: PitStrategy;
  sheet: PitStrategySheet;
  /**
   * Names the strategy where its own name is empty, as the placeholder, and begins the labels of
   * the controls on each stop.
   */
  label: string;
  onChange: (strategy: PitStrategy) => boolean;
  onRemove: () => void;
}

/** One way to the finish, stop by stop. */
export function StrategyRows({ strategy, sheet, label, onChange, onRemove }: Props) {
  const t = useTranslate();
  const { name, colour, stops } = strategy;
  // Can only be worked out with both a race length and a tank size; as long as one is 0 the note
  // is left out.
  const empty = sheet.laps > 0 && sheet.tankL > 0 ? emptyAfter(strategy, sheet) : undefined;
  // Everything but the stops is copied, so name and colour survive an edit of the list.
  const setStops = (next: readonly PitStrategyStop[]) => onChange({ ...strategy, stops: next });
  return (
    <div className="form-block">
      <div className="rsf-stop">
        <TextField
          label={t('control.ovf.nvPit.name')}
          maxLength={LONGEST_NAME}
          value={name}
          placeholder={label}
          onCommit={(text) => onChange({ ...strategy, name: text })}
        />
        <ColourField
          label={t('control.ovf.nvPit.colour')}
          value={colour}
          onCommit={(next) => onChange({ ...strategy, colour: next })}
        />
        <ConfirmButton
          kind="quiet"
          icon="trash"
          label={`${label}: ${t('control.ovf.nvPit.remove')}`}
          onConfirm={onRemove}
        />
      </div>
      {stops.map((stop, index) => {
        // Compared by identity, not by content, so exactly this stop is left out even if another
        // has the same fuel and time.
        const others = stops.filter((one) => one !== stop);
        // The edited stop goes to the end of the list. Nothing here sorts by lap: the rows are
        // numbered in the order in which the stops arrive in the props.
        const set = (part: Partial<PitStrategyStop>) => setStops([...others, { ...stop, ...part }]);
        // The fields in a row have no visible names of their own, so each label carries strategy,
        // stop and part. The index counts from 0, the number shown from 1.
        const nameOf = (part: string) =>
          `${label}, ${t('control.ovf.nvPit.stopN', { n: index + 1 })}: ${part}`;
        // The lap is the row's key, which is why a typed lap passes through freeLap with the other
        // stops, and why a changed lap builds the row anew. The last lap on offer is one before
        // the finish: 29 of 30, and 1 while the length is unknown. If the race is made shorter,
        // stops at or past its end stay and bring up a note. Fuel and time guard each other: with
        // 20 L and 0 s, fuel cannot go below 0.1 while time may stay 0.
        return (
          <div key={stop.lap} className="rsf-stop">
            <span className="rsf-place">{index + 1}</span>
            <NumberField
              plain
              mark={t('control.ovf.nvPit.lap')}
              label={nameOf(t('control.ovf.nvPit.lap'))}
              value={stop.lap}
              min={1}
              max={Math.max(1, sheet.laps - 1)}
              onCommit={(lap) => set({ lap: freeLap(others, lap, sheet.laps) })}
            />
            <NumberField
              plain
              unit="L"
              decimals={1}
              label={nameOf(t('control.ovf.nvPit.fuel'))}
              value={stop.litres}
              min={stop.sec > 0 ? 0 : LEAST}
              max={MOST_LITRES}
              onCommit={(litres) => set({ litres })}
            />
            <NumberField
              plain
              unit="s"
              decimals={1}
              label={nameOf(t('control.ovf.nvPit.time'))}
              value={stop.sec}
              min={stop.litres > 0 ? 0 : LEAST}
              max={LONGEST_STOP_SEC}
              onCommit={(sec) => set({ sec })}
            />
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={nameOf(t('control.ovf.nvPit.remove'))}
              onClick={() => setStops(others)}
            />
          </div>
        );
      })}
      {sheet.laps > 0 && stops.some(({ lap }) => lap >= sheet.laps) && (
        <p className="form-note">{t('control.ovf.nvPit.beyond')}</p>
      )}
      {empty !== undefined && <p className="form-note">{t('control.ovf.nvPit.empty', { n: empty })}</p>}
      {stops.length < MAX_STRATEGY_STOPS && sheet.laps > 1 && sheet.tankL > 0 && (
        <div>
          <Button size="s" icon="plus" onClick={() => setStops(withStop(strategy, sheet))}>
            {t('control.ovf.nvPit.addStop')}
          </Button>
        </div>
      )}
    </div>
  );
}
