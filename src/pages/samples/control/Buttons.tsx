/*
 * Shows the keys of the operator's windows side by side: one line for each kind with the same nine
 * variants, then keys with a special job, then two groups. Only the last group holds a choice; the
 * other keys get empty handlers or none, so the sample can be pressed without setting anything off
 * in the program.
 */
import { useState } from 'react';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Group } from '../../core/ui/Group.tsx';

/**
 * Pairs of kind and words, which the loop below takes apart. Without "as const" the kinds would
 * widen to string and a Button that accepts only certain kinds would refuse them. The kind is also
 * the React key of its line, so it may stand here only once.
 */
const kinds = [
  ['key', 'Save clip'],
  ['primary', 'Apply'],
  ['quiet', 'Cancel'],
  ['warn', 'Reset'],
] as const;

export function Buttons() {
  // Has to equal one of the style names in the last group, letter for letter, or no key starts as
  // chosen. Pressing a key stores its name, which turns the old one off; pressing the chosen key
  // again stores the same name, so the choice can't be emptied.
  const [chosen, setChosen] = useState('Battles');
  // The warn kind is never shown as on: its third key gets undefined and its Pin key false, while
  // the other three kinds get true in both places.
  return (
    <div className="kit-stack">
      {kinds.map(([kind, words]) => (
        <div key={kind} className="kit-line">
          <Button kind={kind}>{words}</Button>
          <Button kind={kind} icon="device-floppy">
            {words}
          </Button>
          <Button kind={kind} on={kind === 'warn' ? undefined : true}>
            {words}
          </Button>
          <Button kind={kind} busy>
            {words}
          </Button>
          <Button kind={kind} disabled>
            {words}
          </Button>
          <Button kind={kind} size="s">
            {words}
          </Button>
          <Button kind={kind} size="l">
            {words}
          </Button>
          <Button kind={kind} icon="settings" label="Settings" />
          <Button kind={kind} size="s" icon="pin" label="Pin" on={kind !== 'warn'} />
        </div>
      ))}
      <div className="kit-line">
        <ConfirmButton words="Reset" sureWords="Press again to reset" onConfirm={() => {}} />
        <ConfirmButton icon="trash" label="Empty the list" onConfirm={() => {}} />
        <CopyButton text="http://127.0.0.1:7900/#/overlay/leaderboard" />
        <FileButton icon="upload" accept="image/*" onPick={() => {}}>
          Upload
        </FileButton>
        <Group label="Speed" joined>
          {['×0.25', '×0.5', 'Live', '×2', '×4'].map((speed) => (
            <Button key={speed} on={speed === 'Live'}>
              {speed}
            </Button>
          ))}
        </Group>
      </div>
      <Group label="Style of show" className="kit-thirds">
        {[
          'Balanced',
          'Exciting',
          'Crashes',
          'My team',
          'Battles',
          'Leader',
          'Multi-class',
          'Calm',
          'Qualifying',
        ].map((style) => (
          <Button key={style} size="s" on={style === chosen} onClick={() => setChosen(style)}>
            <span className="ui-cut">{style}</span>
          </Button>
        ))}
      </Group>
    </div>
  );
}
