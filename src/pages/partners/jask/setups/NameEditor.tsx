/*
 * Edits one name in a small form, with Enter to take it and Escape to close. The text goes to
 * onTake exactly as typed: trimming and the check for empty or existing names are left to the
 * caller.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  label: string;
  atFirst: string;
  isBusy: boolean;
  onTake: (typed: string) => void;
  onClose: () => void;
}

export function NameEditor({ label, atFirst, isBusy, onTake, onClose }: Props) {
  const t = useTranslate();
  const [typed, setTyped] = useState(atFirst);
  return (
    <form
      className="jask-keys"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        // Enter can submit the form without a click on the button, so the busy state is checked
        // here as well.
        if (!isBusy) onTake(typed);
      }}
      onKeyDown={(event) => event.key === 'Escape' && onClose()}
    >
      <TextField
        autoFocus
        label={label}
        placeholder={label}
        value={typed}
        maxLength={80}
        onChange={setTyped}
        onFocus={(event) => event.target.select()}
      />
      <Button type="submit" kind="primary" busy={isBusy}>
        {t('control.jask.ok')}
      </Button>
      <Button kind="quiet" onClick={onClose}>
        {t('control.jask.cancel')}
      </Button>
    </form>
  );
}
