/*
 * Edits the values that a popup keeps from the moment it fires, as rows of a key and a binding.
 * Adding, picking and removing build a whole new list and hand it to set, while a new key goes
 * through renameKeptValue, which works on the document. Keys have to differ within a popup, since
 * they tell the rows apart and rename and add both check them with isTaken.
 */
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { isStyleId } from '#common/document/format/ids.ts';
import { triggerLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { renameKeptValue } from '../doc/renamePopup.ts';
import { useBuilder } from '../graphic/builder.ts';
import { PopupValue } from './PopupValue.tsx';
import { changePopup } from './popupEdits.ts';
import './popupTexts.ts';

type Kept = NonNullable<GraphicTrigger['snapshot']>;

/** Values as they were when it happened: the time of the fastest lap, before somebody drives a faster one. */
export function KeptValues({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { id, snapshot = [] } = popup;
  // An emptied list is passed on as undefined, and the default in the destructuring above reads
  // that as an empty list again.
  const set = (next: Kept) =>
    builder.change(changePopup(id, { snapshot: next.length > 0 ? next : undefined }));
  const isTaken = (key: string) => snapshot.some((kept) => kept.key === key);
  // An invalid or used key leaves the document as it is. The row's own key counts as used too, so
  // committing an unchanged name does nothing.
  const rename = (from: string, to: string) =>
    isStyleId(to) && !isTaken(to) && builder.change((doc) => renameKeptValue(doc, id, from, to));
  const add = () => {
    // Counting starts after the length and skips used keys: with driver and field3 it tries
    // field3, finds it taken and settles on field4.
    let number = snapshot.length + 1;
    while (isTaken(`field${number}`)) number++;
    // A session binding suits popups of both scopes, as bindingFor passes it through unchanged.
    set([...snapshot, { key: `field${number}`, binding: { scope: 'session', field: 'trackName' } }]);
  };
  return (
    <div className="pop-kept">
      <h4>{t('control.builder.trigger.snapshot')}</h4>
      {snapshot.length === 0 && <p className="rul-note">{t('control.builder.trigger.snapshotNone')}</p>}
      {snapshot.map(({ key, binding }, index) => (
        <div key={key}>
          <TextField
            size="s"
            label={t('control.builder.trigger.snapKey')}
            value={key}
            onCommit={(next) => rename(key, next.trim())}
          />
          <PopupValue
            label={key}
            popup={popup}
            binding={binding}
            onPick={(next) => set(snapshot.with(index, { key, binding: next }))}
          />
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.builder.trigger.snapRemove')}
            onClick={() => set(snapshot.toSpliced(index, 1))}
          />
        </div>
      ))}
      {snapshot.length < triggerLimits.snapshots ? (
        <Button size="s" icon="plus" onClick={add}>
          {t('control.builder.trigger.snapshotAdd')}
        </Button>
      ) : (
        <p className="rul-note">
          {t('control.builder.trigger.snapshotCap', { max: triggerLimits.snapshots })}
        </p>
      )}
    </div>
  );
}
