/*
 * Lets the operator set the key of each command, sorted into groups. A row starts a recording,
 * useKeyRecorder hands over the key presses, recordKey judges them, and bind writes the outcome to
 * the scene config, from where it comes back as the bindings. Only one recording and one note
 * exist for the whole editor. A request from another page marks one command for a while and forces
 * its group open.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { COMMAND_GROUPS, type CommandDef, commandsFor } from '#common/domain/control/commands.ts';
import type { HotkeyBinding } from '#common/domain/scene/scalars.ts';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { commandLabel } from '../../core/texts/commandLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { trackSettings } from '../../core/windows/trackUsage.ts';
import { useGraphicEntries } from '../../overlays/useOverlayCatalogue.ts';
import { HotkeyRow } from './HotkeyRow.tsx';
import { onHotkeyFocus, takeHotkeyFocus } from './hotkeyFocus.ts';
import { firstKeyTakenBy, recordKey } from './recordKey.ts';
import { useFailedHotkeys } from './useFailedHotkeys.ts';
import { useKeyRecorder } from './useKeyRecorder.ts';
import './hotkeyTexts.ts';
import './hotkeys.css';

const FOCUS_MS = 4000;

/** The keys of all commands; with a filter, of those alone that match it. */
export function HotkeysEditor({ filter }: { filter?: (command: CommandDef) => boolean }) {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const bindings = useSceneValue((config) => config.hotkeyBindings);
  const commands = useCommands();
  const failed = useFailedHotkeys();
  const focused = useFocusedCommand();
  // Id of the command that waits for a key, or null. As it is a single value, starting on another
  // row ends the recording of the first.
  const [recording, setRecording] = useState<string | null>(null);
  const [note, setNote] = useState<{ commandId: string; text: string } | null>(null);

  const stop = useCallback(() => {
    setRecording(null);
    setNote(null);
  }, []);
  /** Null takes the key away; undefined gives the command the key that it had from the start. */
  const bind = useCallback(
    (commandId: string, binding: HotkeyBinding | null | undefined) => {
      // Has to come before the conflict check: stop clears the note, so called later it would wipe
      // the text that is set there.
      stop();
      // Read from the store, not from the last render, because the whole map is written back and a
      // newer change would be lost.
      const { [commandId]: _, ...others } = store.read().hotkeyBindings;
      // Only a reset is checked here: recordKey has already judged a recorded key, and null claims
      // none. If Numpad1 was taken from camera position 1 and given to another command, resetting
      // the position keeps its null and names that command.
      const by = binding === undefined ? firstKeyTakenBy(commandId, commands, others) : null;
      if (by) {
        const text = t('control.settings.hotkeys.conflict', { command: commandLabel(by, t) });
        return setNote({ commandId, text });
      }
      // A reset writes the map without the command, so a missing entry means its first key.
      setters.setHotkeyBindings(binding === undefined ? others : { ...others, [commandId]: binding });
      trackSettings('hotkeys');
    },
    [store, setters, stop, commands, t],
  );
  const record = useCallback((commandId: string) => {
    setNote(null);
    // A second click on the same row stops the recording, a click on another row moves it there.
    setRecording((current) => (current === commandId ? null : commandId));
  }, []);

  useKeyRecorder(recording !== null, (event) => {
    if (recording === null) return;
    // Judged against all commands, not just those the filter shows, so a conflict with a hidden
    // one is found too. Reserved and taken keys leave the recording on for another try; only a
    // cancelled or a bound one ends it, and waiting does nothing.
    const result = recordKey(event, recording, commands, bindings);
    const say = (text: string) => setNote({ commandId: recording, text });
    if (result.kind === 'reserved') say(t('control.settings.hotkeys.reserved'));
    if (result.kind === 'taken') {
      say(t('control.settings.hotkeys.conflict', { command: commandLabel(result.by, t) }));
    }
    if (result.kind === 'cancelled') stop();
    if (result.kind === 'bound') bind(recording, result.binding);
  });

  const shown = filter ? commands.filter(filter) : commands;
  return (
    <div className="hk">
      {COMMAND_GROUPS.map((group) => {
        // Groups follow the order of COMMAND_GROUPS, and one that the filter has emptied is left
        // out with its heading.
        const members = shown.filter((command) => command.group === group);
        if (members.length === 0) return null;
        return (
          <NestedSection
            key={group}
            title={t(`control.settings.hotkeys.group.${group}`)}
            defaultOpen
            forceOpen={members.some(({ id }) => id === focused)}
          >
            {members.map((command) => (
              <HotkeyRow
                key={command.id}
                command={command}
                stored={bindings[command.id]}
                isRecording={recording === command.id}
                isFocused={focused === command.id}
                hasFailed={failed.has(command.id)}
                note={note?.commandId === command.id ? note.text : null}
                onRecord={record}
                onBind={bind}
              />
            ))}
          </NestedSection>
        );
      })}
      {!filter && (
        <footer className="hk-footer">
          <ConfirmButton
            words={t('control.settings.hotkeys.resetAll')}
            sureWords={t('control.settings.hotkeys.resetAllConfirm')}
            disabled={Object.keys(bindings).length === 0}
            onConfirm={() => {
              // Ends a running recording first, so that the next key press isn't bound right after
              // the reset.
              stop();
              // With no entries left, each command falls back to its first key.
              setters.setHotkeyBindings({});
            }}
          />
          <span className="set-field-hint">{t('control.settings.hotkeys.focusHint')}</span>
        </footer>
      )}
    </div>
  );
}

/**
 * Collects what commandsFor needs from the config, the cameras and the operator's graphics. The
 * config fields are selected one by one, so a change elsewhere in it doesn't build the list anew.
 * Entries without custom are dropped by the flatMap.
 */
function useCommands(): readonly CommandDef[] {
  const cameras = useCameraGroups();
  const entries = useGraphicEntries();
  const hotkeyBindings = useSceneValue((config) => config.hotkeyBindings);
  const sequences = useSceneValue((config) => config.sequences);
  const media = useSceneValue((config) => config.media);
  return useMemo(
    () =>
      commandsFor(
        { hotkeyBindings, sequences, media },
        cameras,
        entries.flatMap(({ custom }) => custom ?? []),
      ),
    [hotkeyBindings, sequences, media, cameras, entries],
  );
}

/** The command that another page led to, for as long as it takes to see it. */
function useFocusedCommand(): string | null {
  const [focused, setFocused] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const take = () => {
      // Taking the id also clears it, so the same request isn't shown again when the editor is
      // next mounted.
      const commandId = takeHotkeyFocus();
      if (commandId === null) return;
      setFocused(commandId);
      // A later request gets its full time. With one at 0 ms and another at 3000 ms, the first
      // timer would remove the mark at 4000 ms; restarted, it stays until 7000 ms.
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setFocused(null), FOCUS_MS);
    };
    // The request may have been made before this editor was mounted, when nothing here heard the
    // event, so the stored id is looked up once at the start.
    take();
    const leave = onHotkeyFocus(take);
    return () => {
      leave();
      clearTimeout(timer.current);
    };
  }, []);
  return focused;
}
