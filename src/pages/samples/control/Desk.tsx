/*
 * Shows the parts of the race desk with made-up entries: a log in its various states, keys that
 * carry a command, foldable blocks and two rules. The log is built once when the module loads and
 * handed over as finished elements, so the list only has to place them. State is held just for
 * switching the first rule and opening the second; the other handlers are empty, and pressing a
 * command key here sends nothing.
 */
import { useState } from 'react';
import { Button } from '../../core/ui/Button.tsx';
import { EffectKey } from '../../core/ui/EffectKey.tsx';
import { LogList, LogMark, LogRow } from '../../core/ui/LogRow.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';

/**
 * One element used by two log rows. React elements are only descriptions, so each row still mounts
 * keys of its own.
 */
const tools = (
  <>
    <Button kind="quiet" size="s" icon="rotate-clockwise" label="Replay" />
    <Button kind="quiet" size="s" icon="target" label="Camera" />
  </>
);
/**
 * Taken once, when the module is first imported, and not on each render. The countdown of the
 * waiting row hangs on it, so drawing or mounting the sample again doesn't start it anew.
 */
const loadedAt = Date.now();

/**
 * Newest first, as the times show, with a mark for the end of a session at the bottom. The first
 * row's span runs from 10 s before loading to 20 s after it: 30 s in all, a third of it already
 * gone at the start, which shows the countdown under way. Someone who opens the sample again a
 * minute later finds that span over.
 */
const log = [
  <LogRow
    key="wait"
    time="1:46:20"
    lap="L 65"
    name="Field"
    tag="Acts in 20 s"
    warn
    what="Open the pit lane"
    state="wait"
    runsOut={{ from: loadedAt - 10_000, to: loadedAt + 20_000 }}
    tools={<Button size="s">Veto</Button>}
  />,
  <LogRow
    key="contact"
    time="1:41:12"
    lap="L 62"
    carNumber="14"
    name="Olli Järvinen"
    other="93"
    tag="Contact"
    warn
    what="~4x"
    tools={tools}
  />,
  <LogRow
    key="spin"
    time="1:40:55"
    lap="L 62"
    carNumber="320"
    name="Ana Hernández-Villalobos"
    tag="Spin"
    what="~2x ✓2x"
    state="sel"
    tools={tools}
  />,
  <LogRow
    key="refused"
    time="1:35:52"
    lap="L 59"
    carNumber="400"
    name="Gil Silveira da Rocha"
    tag="Refused"
    warn
    what="The simulator wants an admin"
    state="past"
    tools={
      <Button size="s" className="stays">
        Send again
      </Button>
    }
  />,
  <LogRow key="clip" time="1:24:02" name="Saving #14" what="2 more wait" state="run" />,
  <LogRow key="air" time="1:09:11" carNumber="46" name="Kasia Wiśniewska" what="On the crawl" state="air" />,
  <LogMark key="end" time="0:20:00" lap="L 11" flag="checkered">
    End of qualifying
  </LogMark>,
];

/**
 * The rows are elements already, so the list's render function gives each back as it is, and keyOf
 * reads the key that was set on it. Each new entry in the log therefore needs a key of its own:
 * without one String would turn null into the same text "null" for every such row.
 */
export function Desk() {
  // Belongs to the first rule alone; the second is always on, since its handler stores nothing.
  const [isOn, setOn] = useState(true);
  // Starts open so that the name field and the When field inside the second rule can be seen at
  // once. The first rule gets no open state and has nothing inside.
  const [isOpen, setOpen] = useState(true);
  return (
    <div className="kit-stack">
      <LogList label="Log" rows={log} keyOf={(row) => String(row.key)}>
        {(row) => row}
      </LogList>
      <div>
        <EffectKey icon="car" words="Pace laps" effect="!pacelaps 2" isCode ticks onPress={() => {}}>
          <NumberField plain size="s" label="Pace laps" value={2} unit="laps" onCommit={() => {}} />
        </EffectKey>
        <EffectKey
          icon="flag-2"
          words="Drive-through"
          sureWords="Press again → #88"
          effect="!black #88 D"
          isCode
          ticks
          onPress={() => {}}
        />
        <EffectKey icon="player-play" words="Caution look" effect="3 on, 2 off, 1 moved" onPress={() => {}} />
      </div>
      <div>
        <PanelBlock id="kit.closed" title="Pit lane" summary="closes on caution">
          <p>What it holds</p>
        </PanelBlock>
        <PanelBlock id="kit.waits" title="Announcement" waits>
          <p>Something waits for the operator.</p>
        </PanelBlock>
      </div>
      <ul>
        <RuleRow
          when="2 cars stopped within 20 s"
          then="Full-course caution"
          end="at once"
          on={isOn}
          onToggle={setOn}
          onRemove={() => {}}
        />
        <RuleRow
          when="Every third incident"
          then="Drive-through"
          end="after 6 s"
          on
          onToggle={() => {}}
          open={isOpen}
          onOpen={setOpen}
          nameField={
            <TextField wide size="s" label="Name" value="Every third incident" onCommit={() => {}} />
          }
          onRemove={() => {}}
        >
          <RuleField label="When">
            <Select
              size="s"
              label="When"
              value="nth"
              options={[{ value: 'nth', label: 'Every so many incidents' }]}
              onChange={() => {}}
            />
          </RuleField>
        </RuleRow>
      </ul>
    </div>
  );
}
