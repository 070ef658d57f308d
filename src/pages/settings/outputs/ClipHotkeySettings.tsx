/*
 * Records one key press as the clip hotkey and stores it in the scene config, from which the shown
 * label is read back. While recording, each press is either ignored, taken as a cancel, refused
 * with a message or stored. The exported clipHotkeyOf decides which presses can be stored.
 */
import { useState } from 'react';
import { bindingLabel, legacyKeyCode, modifierKeyCodes } from '#common/domain/control/chords.ts';
import type { ClipHotkey } from '#common/domain/scene/scalars.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { chordOf } from '../hotkeys/recordKey.ts';
import { useKeyRecorder } from '../hotkeys/useKeyRecorder.ts';
import './outputTexts.ts';
import './outputs.css';

/** The key by which a recorder on the simulator's machine saves a clip: QOR-TV presses it. */
export function ClipHotkeySettings() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const hotkey = useSceneValue((config) => config.clipHotkey);
  const [isRecording, setRecording] = useState(false);
  const [isUnsupported, setUnsupported] = useState(false);
  const stop = () => {
    setRecording(false);
    setUnsupported(false);
  };
  useKeyRecorder(isRecording, (event) => {
    // A held modifier sends its own key event first: for Ctrl+F9 the Ctrl press is passed over and
    // recording waits for F9.
    if (modifierKeyCodes.includes(event.code)) return;
    // As with the other hotkeys on this page.
    if (event.code === 'Escape') return stop();
    const pressed = clipHotkeyOf(event);
    // A refused key leaves recording on, so another can be tried at once; the next usable press
    // takes the message away.
    setUnsupported(pressed === null);
    if (!pressed) return;
    setters.setClipHotkey(pressed);
    setRecording(false);
  });
  return (
    <NestedSection title={t('control.settings.group.clipHotkey')} defaultOpen>
      <Line size="l" label={t('control.settings.clip.label')} hint={t('control.settings.clip.hint')}>
        <span className="out-clip-key" aria-live="polite">
          {hotkey?.label ?? t('control.settings.clip.unset')}
        </span>
        <Button
          on={isRecording}
          onClick={() => {
            // The same button starts and cancels, and neither should keep a message from an
            // earlier press.
            setUnsupported(false);
            setRecording(!isRecording);
          }}
        >
          {t(isRecording ? 'control.settings.clip.recording' : 'control.settings.clip.record')}
        </Button>
        {hotkey && (
          <Button
            kind="quiet"
            onClick={() => {
              // Ends a running recording first; otherwise the next key press would set a hotkey
              // again right after clearing.
              stop();
              setters.setClipHotkey(null);
            }}
          >
            {t('control.settings.clip.clear')}
          </Button>
        )}
        {isUnsupported && <Message>{t('control.settings.clip.unsupported')}</Message>}
      </Line>
    </NestedSection>
  );
}

/** Null for a key that the simulator's machine doesn't know by number, and for two modifiers: only one is pressed with it. */
export function clipHotkeyOf(
  event: Pick<KeyboardEvent, 'code' | 'ctrlKey' | 'altKey' | 'shiftKey'>,
): ClipHotkey | null {
  const vk = legacyKeyCode(event.code);
  // Takes the code out, so that only modifiers are left to be counted and spread into the result.
  const { code: _, ...modifiers } = chordOf(event);
  // One modifier or none passes. The number is compared with undefined, not tested for truth, so
  // only a missing one is refused here.
  if (vk === undefined || Object.keys(modifiers).length > 1) return null;
  // The label is built from the same code and modifiers that are stored, so what is shown matches
  // what was recorded.
  return { vk, ...modifiers, label: bindingLabel({ code: event.code, ...modifiers }) };
}
