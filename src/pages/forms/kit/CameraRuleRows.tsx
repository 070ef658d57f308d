/*
 * Lets the user tie an overlay to certain cameras: a select for the mode and, unless the mode is
 * empty, a field for the text to match. `cameraRuleView` turns the config into these two values,
 * and `cameraRuleFromForm` turns them back into a rule to be stored. The component keeps no state
 * of its own.
 */
import equal from 'fast-deep-equal';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { type CameraRuleView, cameraRuleFromForm, cameraRuleView } from './cameraRuleForm.ts';
import './kitTexts.ts';
import './form.css';

/** Which cameras the overlay goes with. */
export function CameraRuleRows({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  // Views are compared by content, not by identity.
  const { mode, matchText } = useSceneValue((config) => cameraRuleView(config, overlayKey), equal);
  const { setters } = useSceneControls();
  // The rule is written as a whole, so each control passes on the current value of the other.
  // Committing ' , ' sets the mode to '', which hides the text field too.
  const set = (nextMode: CameraRuleView['mode'], text: string) =>
    setters.setCameraRule(overlayKey, cameraRuleFromForm(overlayKey, nextMode, text));
  return (
    <div className="form-group">
      <div className="ui-line">
        <span>{t('control.cameraRule.label')}</span>
        <Select
          label={t('control.cameraRule.label')}
          value={mode}
          options={(['', 'only', 'hide'] as const).map((value) => ({
            value,
            label: t(`control.cameraRule.mode.${value || 'any'}`),
          }))}
          onChange={(next) => set(next, matchText)}
        />
      </div>
      {mode !== '' && (
        <div className="ui-line">
          <span title={t('control.cameraRule.matchTip')}>{t('control.cameraRule.match')}</span>
          <TextField
            label={t('control.cameraRule.match')}
            value={matchText}
            // No camera at all would mean that it never shows.
            onCommit={(text) => set(/[^\s,]/.test(text) ? mode : '', text)}
          />
        </div>
      )}
    </div>
  );
}
