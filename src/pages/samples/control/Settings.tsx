/*
 * Shows the rows, folds, cards and tiles that settings pages are made of, with short, long and
 * German texts to see how the layout bears them. Three of the controls are steered from the state
 * here: a toggle, a disclosure and a folding row. Fold and NestedSection are given no open value,
 * so whether they are open isn't decided in this component. The number fields, checks and links
 * have fixed values with empty handlers.
 */
import { useState } from 'react';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Fold } from '../../core/ui/Fold.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { PictureTile } from '../../core/ui/PictureTile.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { SettingsCard, SettingsTiles } from '../../core/ui/SettingsCard.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';

/**
 * The three tiles at the end go by index: the first is chosen and wears a badge, while the others
 * get false as their badge, which React draws as nothing. Their names serve as keys and so must
 * differ. The checks work alike, with each view ticked except Timing, and stay so because their
 * handlers store nothing.
 */
export function Settings() {
  // Belongs to the toggle in the German line alone; the text around it is fixed.
  const [on, setOn] = useState(true);
  // Starts open so that the checks inside can be seen. The disclosure reports the state it wants,
  // which is stored as it comes.
  const [open, setOpen] = useState(true);
  // Holds the opposite of what FoldRow works with, so it is turned round in both directions. It
  // starts as true, which makes open false; when the row is opened it reports true, false is
  // stored, and open becomes true. Dropping only one of the two negations would leave the row
  // stuck or answering the wrong way.
  const [isFolded, fold] = useState(true);
  // Limits are written twice for the first line, as min and max of the field and as the faint text
  // beside it, so a change to 2 or 30 has to be made in both.
  return (
    <div className="set-section">
      <Line size="l" label="Sponsor changes every" hint="Applies to the sponsor strap and the corner.">
        <NumberField value={8} min={2} max={30} unit="s" onCommit={() => {}} />
        <span className="ui-faint">2 to 30 s</span>
      </Line>
      <Line
        size="l"
        label="Leistungswarnung"
        hint="Sagt Ihnen, wenn Prozessor oder Grafikkarte ausgelastet sind."
      >
        <Toggle on={on} onChange={setOn} />
      </Line>
      <Line size="l" label="Language">
        <Select value="en" options={[{ value: 'en', label: 'English' }]} onChange={() => {}} />
      </Line>
      <Disclosure
        title="Views in the navigation"
        hint="Untick what you don’t need during a show."
        open={open}
        onToggle={setOpen}
      >
        <div className="ui-checks">
          {['Live', 'Preview', 'Timing', 'Auto Race Control', 'Overlays'].map((view) => (
            <Check key={view} checked={view !== 'Timing'} onChange={() => {}}>
              {view}
            </Check>
          ))}
        </div>
      </Disclosure>
      <Fold title="Exact times" note="0.4 s">
        <NumberField label="Seconds" value={0.4} plain onCommit={() => {}} />
      </Fold>
      <NestedSection title="Broadcast profiles" hint="Stays open or closed as it was left.">
        <SettingsCard
          title="GT Masters"
          tip="What the league looks like on air."
          summary="Saved yesterday; the theme has changed since."
          links={[{ label: 'Open', onClick: () => {} }]}
        >
          <SettingsTiles
            tiles={[
              { label: 'Drivers', value: 26 },
              { label: 'Without a number', value: 3, tone: 'warn' },
            ]}
          />
        </SettingsCard>
      </NestedSection>
      <PanelSection title="Shadow" hint="Of an editor’s panel.">
        <Line size="s" label="Blur">
          <NumberField value={8} unit="px" plain onCommit={() => {}} />
        </Line>
        <FoldRow label="Colour" face="Change" open={!isFolded} onToggle={(isOpen) => fold(!isOpen)}>
          <NumberField label="Red" value={12} plain onCommit={() => {}} />
        </FoldRow>
      </PanelSection>
      <div className="ui-line">
        <span>
          Size of names <ResetKey label="Size of names" onReset={() => {}} />
        </span>
        <b>120 %</b>
      </div>
      <LinkRow icon="link" fact="2 pages in OBS" note="Since 14:02">
        <Button size="s">Copy</Button>
      </LinkRow>
      <LinkRow failed icon="link" fact="No connection to the sheet" note="It asks for a new sign-in." />
      <ul className="ui-tiles">
        {['Broadcast', 'Endurance', 'Name that is longer than its tile'].map((name, index) => (
          <PictureTile
            key={name}
            name={name}
            picture={null}
            chosen={index === 0}
            badge={index === 0 && <Badge>Active</Badge>}
            note="Dark plates, yellow mark"
          >
            <Button size="s">Use</Button>
          </PictureTile>
        ))}
      </ul>
    </div>
  );
}
