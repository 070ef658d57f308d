/*
 * Draws one key for each stored sequence, with a summary of its counts, a pin star and buttons for
 * editing and deleting. The sequences and their on state are read through the scene hooks, and
 * presses go back through `actions`; editing is handed to the caller by `onEdit`. Deleting takes
 * two steps: the x puts the sequence into `leaving`, which brings up the dialog, and confirming
 * there deletes it by id.
 */
import { useState } from 'react';
import type { Sequence } from '#common/domain/scene/sequences.ts';
import { useSceneControls, useSequenceIsOn } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { EffectKey } from '../../core/ui/EffectKey.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { PinStar } from './PinStar.tsx';

/** Each with the key that fires and ends it. */
export function SequenceList({ onEdit }: { onEdit: (sequence: Sequence) => void }) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const sequences = useSceneValue((config) => config.sequences);
  const isOn = useSequenceIsOn();
  // The sequence whose deletion awaits an answer; null means no dialog. It keeps the object as it
  // was at the press, so the name in the question doesn't follow a later change.
  const [leaving, setLeaving] = useState<Sequence | null>(null);
  // Stands below the hooks, because React needs them called in the same order on each render.
  if (sequences.length === 0) {
    return <Empty fact={t('control.seq.emptyTitle')}>{t('control.seq.emptySub')}</Empty>;
  }
  return (
    <>
      {sequences.map((sequence) => {
        const { id, name, shows, hides, moves, hideOthers } = sequence;
        // One flag sets both the icon and the look of the key. The press calls the same toggle
        // either way, so starting and stopping need no separate handlers.
        const on = isOn(id);
        return (
          <EffectKey
            key={id}
            icon={on ? 'player-stop' : 'player-play'}
            words={name || t('control.stings.unnamed')}
            effect={t(hideOthers ? 'control.seq.summaryAlone' : 'control.seq.summary', {
              shows: shows.length,
              hides: hides.length,
              moves: moves.length,
            })}
            on={on}
            onPress={() => actions.toggleSequence(id)}
          >
            <PinStar id={id} />
            <Button
              kind="quiet"
              size="s"
              icon="pencil"
              label={t('control.seq.edit')}
              onClick={() => onEdit(sequence)}
            />
            <Button
              kind="quiet"
              size="s"
              icon="x"
              aria-label={t('control.seq.delete.aria', { name })}
              title={t('control.seq.delete')}
              onClick={() => setLeaving(sequence)}
            />
          </EffectKey>
        );
      })}
      {leaving && (
        <ConfirmDialog
          title={t('control.seq.deleteConfirm', { name: leaving.name || t('control.stings.unnamed') })}
          confirmWords={t('control.seq.delete')}
          onConfirm={() => {
            // The dialog is drawn as long as `leaving` is set, so confirming has to clear it as
            // well as delete.
            actions.deleteSequence(leaving.id);
            setLeaving(null);
          }}
          onCancel={() => setLeaving(null)}
        />
      )}
    </>
  );
}
