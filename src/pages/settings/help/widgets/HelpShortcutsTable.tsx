/*
 * Shows two sets of shortcuts in one table: commands whose keys come from the scene config, and
 * keys that are fixed in the code. Labels of the first set are worked out at render through
 * bindingLabelFor, so a changed binding shows up here without further work. The row of camera
 * positions is shortened to a range while its keys are the plain number pad ones.
 */
import { Fragment } from 'react';
import { bindingLabelFor } from '../../../control/director/hotkeys/bindings.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../helpTexts.ts';
import { HelpKey, HelpTable } from './HelpTable.tsx';

/**
 * Runs from director.camPosition.1 to director.camPosition.9. The first row holds this very array
 * and is recognised by identity, so a copy of it there would never get the short form.
 */
const positions = Array.from({ length: 9 }, (_, index) => `director.camPosition.${index + 1}`);

// biome-ignore format: one row a line
const rows: readonly { readonly action: string; readonly commands: readonly string[] }[] = [
  { action: 'camPosition', commands: positions },
  { action: 'camLeader', commands: ['director.camLeader'] },
  { action: 'camFastestLap', commands: ['director.camFastestLap'] },
  { action: 'camOnTrack', commands: ['director.camNextOnTrack', 'director.camPrevOnTrack'] },
  { action: 'speed', commands: ['director.speedUp', 'director.speedDown'] },
  { action: 'playPause', commands: ['director.playPause'] },
  { action: 'seek5', commands: ['director.seekBack5', 'director.seekFwd5'] },
  { action: 'seek30', commands: ['director.seekBack30', 'director.seekFwd30'] },
  { action: 'autoDirectorBack', commands: ['autoDirector.back'] },
  { action: 'reopenPanel', commands: ['app.reopenLastPanel'] },
  { action: 'commentatorView', commands: ['app.commentatorView'] },
];

/** The same in every installation. */
const fixed: readonly (readonly [keys: readonly string[], action: string])[] = [
  [['F6'], 'nextArea'],
  [['control.help.shortcuts.ctrl', 'K'], 'findAnything'],
  [['?'], 'editors'],
  [['/'], 'searchGuide'],
];

/** The director's keys as they are set now, and those that lead about. */
export function HelpShortcutsTable() {
  const t = useTranslate();
  const hotkeyBindings = useSceneValue((config) => config.hotkeyBindings);
  // A command without a label drops out of its row through the flatMap below; if none is left,
  // Keys says that nothing is bound.
  const keyOf = (command: string) => bindingLabelFor({ hotkeyBindings }, command);
  // The range is true only if all nine commands are on their own number. As soon as one differs,
  // say position 3 on F3, the row lists each key by itself.
  const isNumpad = positions.every((command, index) => keyOf(command) === `Numpad${index + 1}`);
  return (
    <HelpTable heads={['control.help.shortcuts.col.keys', 'control.help.shortcuts.col.action']}>
      {rows.map(({ action, commands }) => (
        <tr key={action}>
          <td>
            {commands === positions && isNumpad ? (
              <>
                <HelpKey>Numpad 1</HelpKey>-<HelpKey>9</HelpKey>
              </>
            ) : (
              <Keys keys={commands.flatMap((command) => keyOf(command) ?? [])} />
            )}
          </td>
          <td>{t(`control.help.shortcuts.${action}`)}</td>
        </tr>
      ))}
      {fixed.map(([keys, action]) => (
        <tr key={action}>
          <td>
            {keys.map((key) => (
              <HelpKey key={key}>{t(key)}</HelpKey>
            ))}
          </td>
          <td>{t(`control.help.shortcuts.${action}`)}</td>
        </tr>
      ))}
    </HelpTable>
  );
}

/**
 * Joins the labels with a slash before each one but the first, so two keys read 'A / B'. The label
 * is also the React key, so labels within a row should differ.
 */
function Keys({ keys }: { keys: readonly string[] }) {
  const t = useTranslate();
  if (keys.length === 0) return <i>{t('control.help.shortcuts.notBound')}</i>;
  return keys.map((key, index) => (
    <Fragment key={key}>
      {index > 0 && ' / '}
      <HelpKey>{key}</HelpKey>
    </Fragment>
  ));
}
