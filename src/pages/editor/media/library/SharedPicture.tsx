/*
 * Shows one library picture as a row, in the version that is chosen, with tools to add, edit or
 * copy, and remove it. Usage, AddKey and Newer are components of their own, so their hooks for the
 * open graphic run only when isInGraphic is true. The usage count and the notice of a newer
 * version both come from comparing the draft with the item in copiesOf. Removing goes through
 * changeMediaLibrary, while editing is left to the owner.
 */
import { useState } from 'react';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../../core/ui/Dialog.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { notify } from '../../state/notice.ts';
import { useStore } from '../../state/store.ts';
import { useAddKnownPicture } from '../useAddKnownPicture.ts';
import { copiesOf, showLatest } from './graphicCopies.ts';
import { changeMediaLibrary, mediaLibrary } from './mediaLibrary.ts';

interface Props {
  item: LibraryItem;
  /** It came with a bundle, and can only be copied. */
  isImported: boolean;
  /** Whether a graphic is open that can show it. */
  isInGraphic: boolean;
  onEdit: () => void;
}

/** One picture of the library, in each of its versions. */
export function SharedPicture({ item, isImported, isInGraphic, onEdit }: Props) {
  const t = useTranslate();
  // Comes from the store of the whole library, so a change that was begun in one row also turns
  // off editing and removing in the others.
  const busy = useStore(mediaLibrary, (view) => view.busy);
  // The count serves as the number of the newest version. That holds as long as versions are
  // numbered from 1 without gaps and stand oldest first: with three of them, the last has revision
  // 3.
  const latest = item.revisions.length;
  // Null follows the newest version, so one that is added later shows at once. A number that was
  // picked stays, and falls back to the newest if that version is no longer there.
  const [chosen, choose] = useState<number | null>(null);
  const [isAsked, ask] = useState(false);
  const shown = item.revisions.find(({ revision }) => revision === chosen) ?? item.revisions.at(-1);
  // An item without versions has no picture, and its row is left out.
  if (!shown) return null;
  return (
    <li className="md-item">
      <img src={shown.dataUrl} alt="" decoding="async" />
      <span className="md-words">
        <b title={item.name}>{item.name}</b>
        <small>
          {[isImported && t('control.builder.media.importedBadge'), item.tags.join(', ')]
            .filter(Boolean)
            .join(' · ')}
        </small>
        {isInGraphic && <Usage item={item} />}
      </span>
      <span className="md-tools">
        <Select
          size="s"
          label={t('control.builder.media.version')}
          value={String(shown.revision)}
          options={item.revisions.toReversed().map(({ revision: n }) => ({
            value: String(n),
            label: t(
              n === latest
                ? 'control.builder.media.versionOptionLatest'
                : 'control.builder.media.versionOption',
              { n },
            ),
          }))}
          onChange={(next) => choose(Number(next))}
        />
        {isInGraphic && <AddKey name={item.name} dataUrl={shown.dataUrl} />}
        <Button
          kind="quiet"
          size="s"
          icon={isImported ? 'copy' : 'pencil'}
          label={t(
            isImported
              ? 'control.builder.media.savePersonalCopy'
              : 'control.builder.media.editLibraryGraphic',
          )}
          disabled={busy}
          onClick={onEdit}
        />
        {!isImported && (
          <Button
            kind="quiet"
            size="s"
            icon="trash"
            label={t('control.builder.media.removeFromLibrary')}
            disabled={busy}
            onClick={() => ask(true)}
          />
        )}
      </span>
      {isInGraphic && <Newer item={item} />}
      {isAsked && (
        <ConfirmDialog
          title={t('control.builder.media.removeConfirm', { name: item.name })}
          text={t('control.builder.media.removeEffect')}
          confirmWords={t('control.builder.media.removeGraphic')}
          cancelWords={t('control.builder.media.keepGraphic')}
          busy={busy}
          onConfirm={() => void changeMediaLibrary({ type: 'delete', id: item.id }).then(() => ask(false))}
          onCancel={() => ask(false)}
        />
      )}
    </li>
  );
}

function Usage({ item }: { item: LibraryItem }) {
  const t = useTranslate();
  // Counts in the draft of the open graphic, which is why SharedPicture can't do it itself: it
  // also stands where no graphic is open.
  const count = useGraphic((draft) => copiesOf(draft, item).uses);
  return <small>{t('control.builder.media.usageNote', { count })}</small>;
}

/**
 * Gets the picture of the version on show, not of the newest: with version 1 picked, version 1 is
 * added.
 */
function AddKey({ name, dataUrl }: { name: string; dataUrl: string }) {
  const t = useTranslate();
  const add = useAddKnownPicture();
  return (
    <Button
      kind="quiet"
      size="s"
      icon="plus"
      label={t('control.builder.media.addToCanvas')}
      data-choice=""
      onClick={() => void add({ dataUrl, name })}
    />
  );
}

/** The graphic still shows an older version. */
function Newer({ item }: { item: LibraryItem }) {
  const t = useTranslate();
  const builder = useBuilder();
  const name = useGraphic((draft) => draft.name);
  const { outdated, outdatedUses } = useGraphic((draft) => copiesOf(draft, item));
  // The update takes two presses. The first only tells how much would change in which graphic, and
  // the second does it.
  const [isReviewed, review] = useState(false);
  // Nothing is outdated, so there is no notice. The hooks stand above this line because React
  // needs the same ones in each render.
  if (outdated.length === 0) return null;
  const update = () => {
    // When the change isn't made, the text and its button stay and no success is announced.
    if (!builder.change(showLatest(item))) return;
    // The component stays in place after the update and merely draws nothing. Without this, the
    // next newer version would appear with its first step already skipped.
    review(false);
    notify('control.builder.media.updated');
  };
  return (
    <div className="md-newer">
      {isReviewed ? (
        <>
          <p>
            {t('control.builder.media.reviewText', {
              count: outdated.length,
              refs: outdatedUses,
              name,
              version: item.revisions.length,
            })}
          </p>
          <Button size="s" onClick={update}>
            {t('control.builder.media.updateDraft')}
          </Button>
        </>
      ) : (
        <Button size="s" icon="refresh-alert" onClick={() => review(true)}>
          {t('control.builder.media.reviewArtwork')}
        </Button>
      )}
    </div>
  );
}
