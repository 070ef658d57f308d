/*
 * Lists the operator's own sting videos and lets them be added, edited, fired and deleted. The
 * stings are the entries with the role `sting` in the scene's media list, which is written back as
 * a whole. An edited entry is a draft apart from that list until `save` puts it in; a deletion
 * waits in `doomed` until it is confirmed.
 */
import { useState } from 'react';
import { type MediaItem, mediaItem } from '#common/domain/scene/media/item.ts';
import { read } from '#common/domain/scene/section.ts';
import { isStingArmed } from '#common/domain/stingChoice.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { useEditedEntry } from '../../core/windows/useEditedEntry.ts';
import { CustomStingEditor } from './CustomStingEditor.tsx';
import { newStingId } from './newStingId.ts';
import { useFireSting } from './useFireSting.ts';

/** The operator's own videos. */
export function CustomStings() {
  const t = useTranslate();
  const { setMedia } = useSceneControls().setters;
  const media = useSceneValue((config) => config.media);
  // For display only: `save` and `remove` must work on `media.items`, or entries of other roles
  // would be lost.
  const stings = media.items.filter(({ role }) => role === 'sting');
  const [edited, edit, change] = useEditedEntry('stings.custom', media.items);
  // The sting whose deletion is being asked about; null while no dialog is open.
  const [doomed, doom] = useState<MediaItem | null>(null);

  const save = (sting: MediaItem) => {
    // A new sting is not in the list yet and goes to its end; a known one is replaced where it
    // stands, so the order stays.
    const isKnown = media.items.some(({ id }) => id === sting.id);
    const saved = media.items.map((item) => (item.id === sting.id ? sting : item));
    // The editor closes only if the scene took the change; otherwise the draft stays open.
    if (setMedia({ items: isKnown ? saved : [...media.items, sting] })) edit(null);
  };
  // Takes the sting out and, in the same patch, resets the replay and live choices that point to
  // it, so that no choice is left with an id that is gone. Choices of other stings are not
  // touched.
  const remove = ({ id }: MediaItem) => {
    const { replaySting, liveSting, items } = media;
    setMedia({
      items: items.filter((item) => item.id !== id),
      ...(replaySting.stingId === id && { replaySting: { stingId: null } }),
      ...(liveSting.stingId === id && { liveSting: { stingId: null } }),
    });
    // An editor left open on the deleted sting could bring it back: `save` would no longer find
    // its id and would append it as new.
    if (edited?.id === id) edit(null);
    doom(null);
  };
  // A new sting gets its id before it is edited but joins the list only when saved, so cancelling
  // leaves nothing behind. The editor is keyed by that id: switching to another sting mounts a
  // fresh one, with no state carried over.
  return (
    <PanelBlock
      id="stings.custom"
      title={t('control.stings.customSection')}
      summary={stings.length}
      defaultOpen
    >
      {stings.length === 0 && <p className="stg-note">{t('control.stings.empty')}</p>}
      {stings.map((sting) => (
        <CustomSting key={sting.id} sting={sting} onEdit={() => edit(sting)} onRemove={() => doom(sting)} />
      ))}
      <div>
        <Button
          size="s"
          icon="plus"
          onClick={() => edit(read(mediaItem, { id: newStingId(), role: 'sting', kind: 'media' }))}
        >
          {t('control.stings.addCustom')}
        </Button>
      </div>
      {edited && (
        <CustomStingEditor
          key={edited.id}
          draft={edited}
          change={change}
          onSave={save}
          onCancel={() => edit(null)}
        />
      )}
      {doomed && (
        <ConfirmDialog
          title={t('control.stings.deleteConfirm', { name: doomed.name || t('control.stings.unnamed') })}
          confirmWords={t('control.stings.delete')}
          onConfirm={() => remove(doomed)}
          onCancel={() => doom(null)}
        />
      )}
    </PanelBlock>
  );
}

interface RowProps {
  sting: MediaItem;
  onEdit: () => void;
  onRemove: () => void;
}

/**
 * One row of the list. It fires the sting itself, but leaves editing and deleting to the parent,
 * which holds the draft and the dialog.
 */
function CustomSting({ sting, onEdit, onRemove }: RowProps) {
  const t = useTranslate();
  const fire = useFireSting();
  // Until the sting is armed the fire key is disabled, and its title says to arm it first.
  const isArmed = useSceneValue((config) => isStingArmed(config, sting.id));
  return (
    <div className="ui-line">
      <span className="stg-name">
        <span className="ui-cut">{sting.name || t('control.stings.unnamed')}</span>
        {sting.replayIn && (
          <span title={t('control.stings.tagReplayTitle')}>
            <Badge>{t('control.stings.tagReplay')}</Badge>
          </span>
        )}
        {sting.replayOut && (
          <span title={t('control.stings.tagLiveTitle')}>
            <Badge>{t('control.stings.tagLive')}</Badge>
          </span>
        )}
      </span>
      <span className="stg-set">
        <Button
          size="s"
          disabled={!isArmed}
          title={t(isArmed ? 'control.stings.fireTitle' : 'control.stings.armFirst')}
          onClick={() => fire(sting.id)}
        >
          {t('control.stings.fire')}
        </Button>
        <Button size="s" kind="quiet" icon="pencil" label={t('control.stings.edit')} onClick={onEdit} />
        <Button size="s" kind="quiet" icon="x" label={t('control.stings.delete')} onClick={onRemove} />
      </span>
    </div>
  );
}
