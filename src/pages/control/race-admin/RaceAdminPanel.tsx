/*
 * Puts together the desk from which orders go to the simulator and messages, pit lane state and
 * penalty details go to the graphics. The chosen car and the reason live here, kept per session,
 * and are handed down to the blocks that use them. They are set together through `choose`, either
 * by the car picker or by a steward decision that is applied. Each command row then builds its own
 * chat line from the driver token it is given. Blocks with simulator orders are left out when the
 * session says that it takes no penalties.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Combobox } from '../../core/ui/Combobox.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { driverToken } from '../race-control/engine/ruleActionCommand.ts';
import { AutoStewardSection } from './AutoStewardSection.tsx';
import { type AdminGroup, adminCommands } from './adminCommands.ts';
import { CommandRow } from './CommandRow.tsx';
import { PenaltyDetailsSection } from './PenaltyDetailsSection.tsx';
import { PitLaneSection } from './PitLaneSection.tsx';
import { RaceControlMessageComposer } from './RaceControlMessageComposer.tsx';
import { StewardDecisionsSection } from './StewardDecisionsSection.tsx';
import { useHasChat } from './useChatLine.ts';
import './raceAdminTexts.ts';
import './raceAdmin.css';

/**
 * A constant instead of a new `[]` on each render, which would make the memoized car options be
 * built anew every time.
 */
const noCars: readonly never[] = [];

/**
 * What the desk needs of a car. Lap times, positions and the like stay out, so their constant
 * changes don't count as a change of the roster.
 */
type Entry = Pick<StandingsCar, 'carIdx' | 'carNumber' | 'simCarNumber' | 'driverName'>;

/**
 * `map` makes a new array, so sorting leaves the payload untouched. Numeric comparison puts "9"
 * before "10". `simCarNumber` is left out entirely when undefined.
 */
const entries = (cars: readonly StandingsCar[]): readonly Entry[] =>
  cars
    .map(({ carIdx, carNumber, simCarNumber, driverName }) => ({
      carIdx,
      carNumber,
      driverName,
      ...(simCarNumber !== undefined && { simCarNumber }),
    }))
    .sort((a, b) => a.carNumber.localeCompare(b.carNumber, undefined, { numeric: true }));

/** The next race may give the index of a car to another one. */
const isSameCar = (one: Entry, other: Entry) =>
  one.carIdx === other.carIdx && one.carNumber === other.carNumber;

/** The race director's desk: every order to the simulator, the pit lane, messages, penalties. */
export function RaceAdminPanel() {
  // Compared by content: `entries` builds new objects for every payload, and by reference each of
  // them would look like a new roster.
  const roster = useTopic('standings', ({ cars }) => entries(cars), equal) ?? noCars;
  const session = useTopic('session', ({ raceControl }) => raceControl?.sessionKey);
  // It changes only where it is chosen: a penalty must not hit another car, nor have the reason of an earlier race.
  const [chosen, setChosen] = useKeptState<Entry | null>(`race-admin.car.${session}`, null);
  // Kept under the session key like the car, so a reason can't be carried into the next race.
  const [reason, setReason] = useKeptState(`race-admin.reason.${session}`, '');
  // Only an explicit `false` hides the orders. A session without capabilities, or no payload yet,
  // counts as taking them.
  const takesOrders = useTopic('session', ({ capabilities }) => capabilities?.penalties !== false) ?? true;
  const hasChat = useHasChat();
  // Looked up again in the current roster, so that a driver change shows in the name and the
  // token. If the car has left the roster, the kept entry stands in for it and the choice isn't
  // lost.
  const listed = chosen && roster.find((entry) => isSameCar(entry, chosen));
  // Somebody else may drive it by now.
  const car = listed ?? chosen;
  // The reason always changes along with the car: picking a car without words clears the reason of
  // the one before. A steward decision passes both, and if its car isn't in the roster, nobody is
  // chosen while the text still stays.
  const choose = (next: Entry | null, words = '') => {
    setChosen(next);
    setReason(words);
  };
  return (
    <Panel id="race-admin" className="ra" foot={<AutoStewardSection />}>
      {takesOrders && (
        <>
          <Commands group="race" defaultOpen />
          <CarBlock car={car} reason={reason} roster={roster} onChoose={choose} />
          <Commands group="session" />
        </>
      )}
      {hasChat && <Commands group="chat" driver={car && driverToken(car)} />}
      <PitLaneSection hasKeys={takesOrders} />
      <RaceControlMessageComposer roster={roster} />
      <PenaltyDetailsSection />
      <StewardDecisionsSection
        onApply={(carIdx, text) => choose(roster.find((entry) => entry.carIdx === carIdx) ?? null, text)}
      />
    </Panel>
  );
}

interface CommandsProps {
  group: AdminGroup;
  /** The chosen car, for those of the keys that are about one. */
  driver?: string | null;
  defaultOpen?: boolean;
}

/**
 * The key contains the driver for commands about a car, so a change of driver mounts a new row and
 * a half-confirmed press isn't carried over. Rows that aren't about a car keep their key and their
 * state.
 */
function Commands({ group, driver = null, defaultOpen }: CommandsProps) {
  const t = useTranslate();
  return (
    <PanelBlock id={`ra.${group}`} title={t(`control.raceadmin.group.${group}`)} defaultOpen={defaultOpen}>
      <div>
        {adminCommands[group].map((command) => (
          <CommandRow
            key={`${command.kind} ${command.ofCar && driver}`}
            command={command}
            driver={command.ofCar ? driver : null}
          />
        ))}
      </div>
    </PanelBlock>
  );
}

interface CarBlockProps {
  car: Entry | null;
  /** Goes on air with the next penalties of the car. */
  reason: string;
  roster: readonly Entry[];
  /**
   * Leaving out the reason clears it. The button that drops the reason relies on this by passing
   * the same car again.
   */
  onChoose: (car: Entry | null, reason?: string) => void;
}

function CarBlock({ car, reason, roster, onChoose }: CarBlockProps) {
  const t = useTranslate();
  // The index is the value, since numbers and names are only for reading and searching; a pick is
  // translated back into a roster entry by that index.
  const options = useMemo(
    () =>
      roster.map(({ carIdx, carNumber, driverName }) => ({
        value: carIdx,
        mark: carNumber,
        label: driverName,
      })),
    [roster],
  );
  // Null while no car is chosen. The rows are still shown then, and those whose line can't be
  // built without a driver are disabled.
  const driver = car && driverToken(car);
  return (
    <PanelBlock
      id="ra.car"
      title={t('control.raceadmin.group.car')}
      summary={car && `#${car.carNumber} ${car.driverName}`}
      defaultOpen
    >
      <div className="ra-car">
        <b>{car && `#${car.carNumber}`}</b>
        <Combobox
          wide
          label={t('control.raceadmin.pickCar')}
          placeholder={t('control.raceadmin.pickCar')}
          options={options}
          value={car && roster.includes(car) ? car.carIdx : null}
          onPick={(carIdx) => onChoose(roster.find((entry) => entry.carIdx === carIdx) ?? null)}
        />
      </div>
      {reason && (
        <p className="ra-reason">
          <span>{t('control.raceadmin.reason', { reason })}</span>
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.raceadmin.dropReason')}
            onClick={() => onChoose(car)}
          />
        </p>
      )}
      <div>
        {adminCommands.car.map((command) => (
          // Another car is another key: what was pressed once for the last one counts no more.
          <CommandRow key={`${command.kind} ${driver}`} command={command} driver={driver} reason={reason} />
        ))}
      </div>
    </PanelBlock>
  );
}
