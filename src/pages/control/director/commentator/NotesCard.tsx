import { useEffect } from 'react';
import { profileLimits } from '#common/domain/league/profileLimits.ts';
import { useAccountSession } from '../../../core/account/useAccountSession.ts';
import { hasBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { TextArea } from '../../../core/ui/TextArea.tsx';
import { Card } from './Card.tsx';
import { type LeagueNotes, useNote } from './useLeagueNotes.ts';

const hints = {
  stored: 'control.commentator.notes.autosave',
  typed: 'control.commentator.notes.autosave',
  saved: 'control.commentator.notes.saved',
  failed: 'control.commentator.notes.unsaved',
} as const;

interface Props {
  notes: LeagueNotes;
  custId: number;
  /** Whose note it is, where the page names somebody else. */
  name?: string | undefined;
  /** Hears when somebody begins to write, and when he leaves the field. */
  onWriting: (isWriting: boolean) => void;
}

/** What the league's commentators have noted about the driver. */
export function NotesCard({ notes, custId, name, onWriting }: Props) {
  const t = useTranslate();
  // A field that goes while somebody writes is left without a word.
  useEffect(() => () => onWriting(false), [onWriting]);
  const { leagueId, canEdit, keeper } = notes;
  const { text, state } = useNote(notes, custId);
  const isServed = useAccountSession()?.unavailable !== true;
  const title = [t('control.commentator.card.notes'), name].filter(Boolean).join(' · ');
  if (!leagueId) {
    const missing = isServed ? 'noLeague' : 'noService';
    return (
      <Card title={title}>
        <p className="ui-soft">{t(`control.commentator.notes.${hasBridge() ? missing : 'noBridge'}`)}</p>
      </Card>
    );
  }
  const isOpen = canEdit && custId > 0;
  return (
    <Card title={title}>
      <TextArea
        label={title}
        rows={7}
        maxLength={profileLimits.notes}
        readOnly={!isOpen}
        placeholder={t('control.commentator.notes.placeholder')}
        value={text}
        onChange={(typed) => keeper.type(custId, typed)}
        onFocus={() => onWriting(isOpen)}
        // Who turns to another window still writes here when he is back.
        onBlur={({ target }) => onWriting(document.activeElement === target)}
      />
      <p className={state === 'failed' ? 'cm-unsaved' : 'ui-soft'} role="status">
        {t(canEdit ? hints[state] : 'control.commentator.notes.readOnly')}
      </p>
    </Card>
  );
}
