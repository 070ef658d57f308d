/*
 * Shows the fields that take typing, filled, empty, locked, disabled and with an error. Values
 * come from the state here and go back through one of two ways: onChange while the text is being
 * edited, or onCommit once the field hands over a finished value. The driver list is the one part
 * fed by the broadcast; fields with a fixed value and an empty handler keep what they were given.
 */
import { useState } from 'react';
import { useTopic } from '../../core/live/topicHooks.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Combobox } from '../../core/ui/Combobox.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { TextField } from '../../core/ui/TextField.tsx';

/**
 * Named colours offered by the first colour field. The state holds the name and not the hex value,
 * so the field needs this list to find the colour to show.
 */
const tokens = [
  { value: 'accent', label: 'Accent', colour: '#f0f000' },
  { value: 'accent2', label: 'Accent 2', colour: '#2e63e6' },
  { value: 'text', label: 'Text', colour: '#eef2f6' },
];

export function Fields() {
  const [name, setName] = useState('Rivermark Cup');
  // Kept through onChange because the error is worked out again on each render. The start value
  // lacks the prefix, so the field opens with its error showing; the error goes as soon as the
  // text begins with the prefix in small letters, whatever follows it.
  const [address, setAddress] = useState('studio.example');
  // Stored as it is typed, but nothing in this sample is filtered by it.
  const [search, setSearch] = useState('');
  const [seconds, setSeconds] = useState(12);
  // Limits, step and decimals belong together: from 0.8 one step of 0.1 leads to 0.9, which a
  // single decimal can show in full. A finer step would need more decimals to be seen.
  const [gap, setGap] = useState(0.8);
  // Must be the value of a token or a colour that the field can read. The Ground field beside it
  // shows the other way, a plain hex value without tokens.
  const [colour, setColour] = useState('accent2');
  // Holds the carIdx of the picked driver. Null stands for nobody, since 0 is a number like any
  // other index and couldn't tell the two apart.
  const [driver, setDriver] = useState<number | null>(null);
  // An empty list until standings arrive, so the Combobox draws with no options instead of failing
  // on map.
  const cars = useTopic('standings', (payload) => payload.cars) ?? [];
  return (
    <div className="kit-stack">
      <div className="kit-line">
        <TextField label="League" value={name} onCommit={setName} />
        <TextField
          label="Address"
          value={address}
          onChange={setAddress}
          error={address.startsWith('https://') ? null : 'Begin with https://'}
        />
        <TextField label="Set by the theme" value="Rivermark Cup" locked />
        <TextField label="No name yet" value="" placeholder="Name of the preset" onCommit={() => {}} />
      </div>
      <div className="kit-line">
        <SearchField label="Search overlays" value={search} onChange={setSearch} />
        <Combobox
          label="Driver"
          placeholder="Find a driver"
          value={driver}
          options={cars.map((car) => ({ value: car.carIdx, label: car.driverName, mark: car.carNumber }))}
          onPick={setDriver}
          countText={(found, all) => `${found} of ${all} drivers`}
        />
        <NumberField label="Hold" value={seconds} min={2} max={120} step={1} unit="s" onCommit={setSeconds} />
        <NumberField
          label="Fight counts below"
          value={gap}
          min={0.3}
          max={3}
          step={0.1}
          decimals={1}
          unit="s"
          size="s"
          onCommit={setGap}
        />
        <NumberField label="Off" value={12} unit="s" disabled onCommit={() => {}} />
      </div>
      <div className="kit-line">
        <ColourField transparent label="Text" value={colour} tokens={tokens} onCommit={setColour} />
        <ColourField label="Ground" value="#f0f000" onCommit={() => {}} />
        <ColourField label="None" value="" placeholder="The theme’s" onCommit={() => {}} />
      </div>
      <div className="kit-halves">
        <NumberField plain size="s" mark="X" label="X" value={178} onCommit={() => {}} />
        <NumberField plain size="s" mark="W" label="Width" value={610} unit="px" onCommit={() => {}} />
      </div>
      <TextArea label="Biography" value="Won her first race at Kestrel Park." rows={2} onCommit={() => {}} />
    </div>
  );
}
