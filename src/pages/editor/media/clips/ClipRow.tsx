/*
 * Shows one stored clip with its name, length and size, and offers to use or remove it. Using is
 * left to the owner through onUse. Removing is done here after a question, and onRemoved is called
 * only when the service has agreed; a refusal is shown in the row.
 */
import { useState } from 'react';
import type { ClipRecord } from '#common/domain/clips.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../../core/ui/Dialog.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { editorApi } from '../../api/editorApi.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { clipErrorText } from './clipErrors.ts';

interface Props {
  record: ClipRecord;
  /** By the open graphic. */
  isUsed: boolean;
  /** No clip can be taken now. */
  isOff: boolean;
  /**
   * Blocks removing, while isOff blocks using. ClipsPanel also sets isOff when the graphic has a
   * clip already, and the other clips can still be removed then.
   */
  busy: boolean;
  onUse: () => void;
  onRemoved: () => void;
}

/** A clip that has been used before. */
export function ClipRow({ record, isUsed, isOff, busy, onUse, onRemoved }: Props) {
  const t = useTranslate();
  const [isAsked, ask] = useState(false);
  const [isGoing, setGoing] = useState(false);
  // The code of the error, not its words: clipErrorText makes those while rendering.
  const [error, setError] = useState<string | null>(null);
  const { id, name, durationMs, width, height } = record;
  const seconds = useSeconds(1)(durationMs);
  const remove = async () => {
    setGoing(true);
    const answer = await editorApi.deleteClip(id);
    setGoing(false);
    // The question closes on a refusal too, and the message then stands in the row. The next
    // attempt that succeeds clears it.
    ask(false);
    setError(answer.ok ? null : answer.error);
    if (answer.ok) onRemoved();
  };
  return (
    <li className="md-clip">
      <span className="md-words">
        <b title={name}>{name}</b>
        <small>{t('control.builder.animGraphics.durationSummary', { seconds, width, height })}</small>
      </span>
      <Button size="s" disabled={isOff} onClick={onUse}>
        {t('control.builder.animGraphics.useClip')}
      </Button>
      <Button
        kind="quiet"
        size="s"
        icon="trash"
        label={isUsed ? clipErrorText('clip_in_use', t) : t('control.builder.animGraphics.removeClip')}
        disabled={busy || isUsed}
        onClick={() => ask(true)}
      />
      {error && <Message>{clipErrorText(error, t)}</Message>}
      {isAsked && (
        <ConfirmDialog
          title={t('control.builder.animGraphics.removeConfirm', { name })}
          confirmWords={t('control.builder.animGraphics.removeButton')}
          cancelWords={t('control.builder.animGraphics.keepClip')}
          busy={isGoing}
          onConfirm={() => void remove()}
          onCancel={() => ask(false)}
        />
      )}
    </li>
  );
}
