/*
 * Edits the on-air values of one driver by laying typed text over his stored override. Each change
 * passes through typedValue into a draft kept per league and driver. On saving, overrideOf trims
 * the combined values and leaves out blank ones, and the draft is emptied once the setter has
 * accepted them.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { changedFields } from '../../core/storage/changedFields.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useLeagueDraft } from '../../core/windows/useLeagueDraft.ts';
import './onAir.css';
import { type OnAirDraft, onAirFields, overrideOf, typedLabel, typedValue } from './onAirFields.ts';

const nothing: OnAirDraft = {};

/** What viewers read of one driver, whatever the rosters say. What is typed for him in a league waits until it is saved. */
export function OnAirOverrideCard({ custId }: { custId: number }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const stored = useSceneValue((config) => config.onAirOverrides[custId]);
  // The driver's id is part of the key, so text typed for one driver does not turn up at another.
  const [typed, setTyped] = useLeagueDraft(`onAir.${custId}`, nothing);
  // Another window may have stored other fields meanwhile.
  const draft: OnAirDraft = { ...stored, ...typed };
  // Saving and clearing share this path; null stands for no override at all.
  const store = (next: typeof stored | null) => {
    // The draft goes only when the setter reports success, so a refused write leaves the typed
    // text in the fields.
    if (setters.setOnAirOverride(custId, next ?? null)) setTyped(nothing);
  };
  // Also decides whether saving is possible: null, when all fields are blank, disables the button.
  // A stored team 'Red' with ' Ann ' typed as the name gives team 'Red' and name 'Ann' with a new
  // setAt.
  const override = overrideOf(draft, new Date());
  return (
    <section className="onair-card" aria-label={t('control.onAir.title')}>
      <b>{t('control.onAir.title')}</b>
      <p className="ui-soft">{t('control.onAir.hint')}</p>
      <div className="onair-fields">
        {onAirFields.map(({ field, maxLength }) => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the text field inside is one.
          <label key={field}>
            <span>{typedLabel(t, field)}</span>
            <TextField
              wide
              label={typedLabel(t, field)}
              maxLength={maxLength}
              value={draft[field] ?? ''}
              onChange={(text) =>
                setTyped(changedFields<OnAirDraft>(stored, { ...typed, [field]: typedValue(field, text) }))
              }
            />
          </label>
        ))}
      </div>
      <div className="onair-keys">
        {stored && (
          <Button kind="quiet" onClick={() => store(null)}>
            {t('control.onAir.clear')}
          </Button>
        )}
        <Button kind="primary" disabled={override === null} onClick={() => override && store(override)}>
          {t('control.onAir.save')}
        </Button>
      </div>
    </section>
  );
}
