/*
 * Offers undo and redo of the open look as two buttons and by keyboard. Both ways call the same
 * two functions of the look's editor, and a read-only look turns both off.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useHistoryKeys } from '../useHistoryKeys.ts';
import '../studioTexts.ts';
import './lookTexts.ts';

const nothing = () => {};

/** Undo and redo of the open look, for pages that show a part of it without the studio's bar. */
export function KitHistory() {
  const t = useTranslate();
  const { undo, redo } = useLookEditor();
  const isReadOnly = useReadOnly();
  // `past` holds the steps to undo and `future` those to redo; an empty list disables its button.
  const canUndo = useLook((_, { history }) => history.past.length > 0);
  const canRedo = useLook((_, { history }) => history.future.length > 0);
  // A hook has to run on every render, so a read-only look passes functions that do nothing
  // instead of skipping the call.
  useHistoryKeys(isReadOnly ? { undo: nothing, redo: nothing } : { undo, redo });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for fields.
    <div role="group" aria-label={t('control.studio.kit.history')}>
      <Button
        kind="quiet"
        icon="arrow-back-up"
        label={t('control.te.undo')}
        title={t('control.te.undoTitle')}
        disabled={isReadOnly || !canUndo}
        onClick={undo}
      />
      <Button
        kind="quiet"
        icon="arrow-forward-up"
        label={t('control.te.redo')}
        title={t('control.te.redoTitle')}
        disabled={isReadOnly || !canRedo}
        onClick={redo}
      />
    </div>
  );
}
