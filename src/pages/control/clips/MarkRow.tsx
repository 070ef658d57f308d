/*
 * Draws one moment that the operator has marked, with its time, an editable note and keys to show,
 * clip or remove it. Whether the mark belongs to the replay at hand decides which of these keys
 * get a callback.
 */
import type { ClipMark } from '#common/domain/live/showNotes.ts';
import { putNote, removeNote } from '../../core/live/showNotes.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { sendInTurn, takeReplayTurn } from '../replay/replayTurn.ts';
import { isInThisReplay, useEventReplayJump, useSessionKey } from '../replay/useEventReplayJump.ts';
import { ClipKeys } from './ClipKeys.tsx';
import type { ClipRequest } from './captureClip.ts';
import { momentOfMark, timecode } from './clipMarks.ts';
import { clipRolls } from './clipRolls.ts';

interface Props {
  mark: ClipMark;
  /** Null while no clip can be saved. */
  onClip: ((request: ClipRequest) => void) | null;
}

export function MarkRow({ mark, onClip }: Props) {
  const t = useTranslate();
  const jump = useEventReplayJump();
  const session = useSessionKey();
  const { frame, note, sessionUid } = mark;
  // Merely warns, with an icon and a title. Which keys work hangs on isInReplay instead.
  const isStale = sessionUid !== session;
  // In the replay of another event its frame is any moment.
  const isInReplay = isInThisReplay(sessionUid, session);
  // Also null for a mark without a session time. Such a mark can't be clipped, but can still be
  // shown by its frame.
  const target = isInReplay ? momentOfMark(mark) : null;
  // With a known moment it jumps to 8 s before it, as clipRolls.mark says. Without one it seeks to
  // the bare frame, and takes the turn first so that the command goes out under the new turn.
  const show = () => {
    if (target) return jump({ ev: target, rewindSec: clipRolls.mark.pre, source: 'clips' });
    takeReplayTurn();
    sendInTurn('seek', { frame });
  };
  return (
    <div className="clp-mark">
      <span title={isStale ? t('control.clips.staleTitle') : undefined}>
        {isStale && <Icon name="alert-triangle" size={12} />} {timecode(mark)}
      </span>
      <TextField
        wide
        size="s"
        label={t('control.clips.notePlaceholder')}
        placeholder={t('control.clips.notePlaceholder')}
        value={note}
        onCommit={(next) => putNote('clipMarks', { ...mark, note: next })}
      />
      <ClipKeys
        onShow={isInReplay ? show : null}
        onClip={
          onClip && target && (() => onClip({ target, roll: clipRolls.mark, label: note || timecode(mark) }))
        }
      />
      <Button
        kind="quiet"
        size="s"
        icon="x"
        label={t('control.clips.remove')}
        onClick={() => removeNote('clipMarks', mark.id)}
      />
    </div>
  );
}
