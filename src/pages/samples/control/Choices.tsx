/*
 * Shows the controls that pick from a set or switch something, in their normal, small, disabled
 * and half-set forms. Each live control follows the same loop: it draws the value held here, and
 * its handler stores the next one. Some values feed more than one control, so a change in one
 * shows in its neighbour too.
 */
import { useId, useState } from 'react';
import { Check, Radios } from '../../core/ui/Check.tsx';
import { Chip, RemovableChip } from '../../core/ui/Chip.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';

/**
 * The values are what the state holds and the labels what is read. The longest label shows how a
 * narrow Select copes with its text.
 */
const languages = [
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
  { value: 'es', label: 'Español' },
  { value: 'pt', label: 'Português (Brasil)' },
];

export function Choices() {
  // Browsers group radio buttons by name, so a fixed name would join two copies of this sample
  // drawn on one page, and choosing in one would clear the other. useId gives each mounted copy a
  // name of its own.
  const radios = useId();
  // Shared by three Selects: choosing Deutsch in the first or the small one changes all three, and
  // the disabled one follows along. The start value must be among the languages.
  const [language, setLanguage] = useState('en');
  const [mode, setMode] = useState('dark');
  const [align, setAlign] = useState('left');
  // Drives two toggles that exclude each other. The second shows the opposite and turns its answer
  // round before storing it: switching Class positions on gives next as true, stores false, and so
  // switches Group by class off.
  const [on, setOn] = useState(true);
  // Draws only the Team names check. The half-ticked and the disabled one have fixed faces,
  // whatever is stored here.
  const [teams, setTeams] = useState(true);
  const [order, setOrder] = useState('gains');
  // Set when the slider commits, and kept between 0 and 100 by its limits. The format puts a
  // narrow no-break space before the sign, so 62 reads as 62 % and never breaks over two lines.
  const [weight, setWeight] = useState(62);
  return (
    <div className="kit-stack">
      <div className="kit-line">
        <Select label="Language" value={language} options={languages} onChange={setLanguage} />
        <Select label="Small" size="s" value={language} options={languages} onChange={setLanguage} />
        <Select label="Off" value={language} options={languages} onChange={setLanguage} disabled />
        <Segments
          label="Colour mode"
          value={mode}
          onChange={setMode}
          choices={[
            { value: 'dark', label: 'Dark' },
            { value: 'light', label: 'Light' },
          ]}
        />
        <Segments
          label="Align"
          iconsOnly
          size="s"
          value={align}
          onChange={setAlign}
          choices={[
            { value: 'left', label: 'Left', icon: 'align-left' },
            { value: 'center', label: 'Centre', icon: 'align-center' },
            { value: 'right', label: 'Right', icon: 'align-right' },
          ]}
        />
      </div>
      <div className="kit-line">
        <Toggle label="Group by class" on={on} onChange={setOn} />
        <Toggle label="Class positions" on={!on} onChange={(next) => setOn(!next)} />
        <Toggle label="Not for this theme" on disabled onChange={() => {}} />
        <Check checked={teams} onChange={setTeams}>
          Team names
        </Check>
        <Check checked={false} partly onChange={setTeams}>
          Some classes
        </Check>
        <Check checked disabled onChange={setTeams}>
          Not now
        </Check>
      </div>
      <Radios
        label="Movers"
        name={radios}
        value={order}
        onChange={setOrder}
        choices={[
          { value: 'gains', label: 'Places gained since the start' },
          { value: 'losses', label: 'Places lost since the start' },
        ]}
      />
      <Slider
        label="Battles"
        value={weight}
        min={0}
        max={100}
        format={(value) => `${value}\u202f%`}
        onCommit={setWeight}
      />
      <div className="kit-line">
        <Chip onPress={() => {}}>Endurance</Chip>
        <Chip on onPress={() => {}}>
          Sprint
        </Chip>
        <Chip disabled onPress={() => {}}>
          Oval
        </Chip>
        <RemovableChip label="cockpit" onRemove={() => {}} />
      </div>
    </div>
  );
}
