/*
 * Puts the editor between an introduction and the clip hotkey settings; it gets no filter, so it
 * lists all commands and offers to reset them together.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ClipHotkeySettings } from '../outputs/ClipHotkeySettings.tsx';
import { HotkeysEditor } from './HotkeysEditor.tsx';
import './hotkeyTexts.ts';
import './hotkeys.css';

export function HotkeysSection() {
  const t = useTranslate();
  return (
    <div className="set-section">
      <p className="set-field-hint hk-intro">{t('control.settings.hotkeys.intro')}</p>
      <HotkeysEditor />
      <ClipHotkeySettings />
    </div>
  );
}
