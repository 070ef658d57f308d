import { profileLimits } from '#common/domain/league/profileLimits.ts';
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

/** What the league's commentators have noted about the driver. */
export function NotesCard({ notes, custId }: { notes: LeagueNotes; custId: number }) {
  const t = useTranslate();
  const { leagueId, canEdit, keeper } = notes;
  const { text, state } = useNote(notes, custId);
  const title = t('control.commentator.card.notes');
  if (!leagueId) {
    return (
      <Card title={title}>
        <p className="ui-soft">
          {t(hasBridge() ? 'control.commentator.notes.noLeague' : 'control.commentator.notes.noBridge')}
        </p>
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
      />
      <p className={state === 'failed' ? 'cm-unsaved' : 'ui-soft'} role="status">
        {t(canEdit ? hints[state] : 'control.commentator.notes.readOnly')}
      </p>
    </Card>
  );
}
