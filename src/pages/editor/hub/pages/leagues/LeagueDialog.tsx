import { type ReactNode, useId, useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Dialog } from '../../../../core/ui/Dialog.tsx';
import { Message } from '../../../../core/ui/Message.tsx';
import '../pagesTexts.ts';
import './leagues.css';

/** Letters of a league's name. */
export const leagueNameLength = 60;

interface Props {
  title: string;
  hint: string;
  /** Of the key that does it. */
  words: { readonly go: string; readonly working: string };
  isComplete: boolean;
  /** Answers the key of a text that says why it didn't work. */
  onSubmit: () => Promise<string | null>;
  onClose: () => void;
  /** Labels and fields in turn; the field marked `data-first` has the keyboard. */
  children: ReactNode;
}

/** Asks for what belongs to a league. While it works nobody can leave it, and what fails can be tried again. */
export function LeagueDialog({ title, hint, words, isComplete, onSubmit, onClose, children }: Props) {
  const t = useTranslate();
  const id = useId();
  const [isWorking, setWorking] = useState(false);
  const [refusal, setRefusal] = useState<string | null>(null);
  const submit = async () => {
    if (isWorking || !isComplete) return;
    setRefusal(null);
    setWorking(true);
    setRefusal(await onSubmit().catch(() => 'control.leagues.add.errFailed'));
    setWorking(false);
  };
  return (
    <Dialog
      title={title}
      onClose={() => {
        if (!isWorking) onClose();
      }}
      actions={
        <>
          <Button kind="quiet" disabled={isWorking} onClick={onClose}>
            {t('control.leagues.add.cancel')}
          </Button>
          <Button kind="primary" type="submit" form={id} busy={isWorking} disabled={!isComplete}>
            {isWorking ? words.working : words.go}
          </Button>
        </>
      }
    >
      <p>{hint}</p>
      <form
        id={id}
        className="lg-form"
        onSubmit={(event) => {
          event.preventDefault();
          void submit();
        }}
      >
        {children}
        {refusal && <Message>{t(refusal)}</Message>}
      </form>
    </Dialog>
  );
}
