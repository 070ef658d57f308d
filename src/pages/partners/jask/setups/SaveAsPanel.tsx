/*
 * Asks for the name under which the current state is to be saved. Whether that name is already
 * taken is not checked here; the parent asks about it in onSave.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { SharedChampionship } from '../../../settings/setups/SharedChampionship.tsx';
import { Tip } from '../shell/Tip.tsx';

interface Props {
  isBusy: boolean;
  onSave: (name: string) => void;
  onClose: () => void;
}

export function SaveAsPanel({ isBusy, onSave, onClose }: Props) {
  const t = useTranslate();
  const [typed, setTyped] = useState('');
  // Trimmed once for all uses: the button, the saving and SharedChampionship see the same name,
  // and one made of spaces counts as empty.
  const name = typed.trim();
  return (
    <form
      className="jask-panel"
      aria-label={t('control.jask.league.saveAs')}
      onSubmit={(event) => {
        event.preventDefault();
        // Repeats the button's conditions, so that submitting by Enter can neither save an empty
        // name nor start a second save while one is running.
        if (name !== '' && !isBusy) onSave(name);
      }}
    >
      <TextField
        autoFocus
        label={t('control.jask.league.namePh')}
        placeholder={t('control.jask.league.namePh')}
        value={typed}
        maxLength={80}
        onChange={setTyped}
      />
      <span className="jask-keys">
        <Button type="submit" kind="primary" disabled={name === ''} busy={isBusy}>
          {t('control.jask.league.saveAs')}
        </Button>
        <Button kind="quiet" onClick={onClose}>
          {t('control.jask.cancel')}
        </Button>
        <Tip text={t('control.jask.league.saveAs.tip')} />
      </span>
      <SharedChampionship name={name} />
    </form>
  );
}
