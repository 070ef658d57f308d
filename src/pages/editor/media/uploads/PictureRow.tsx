/*
 * Draws one picture of the graphic with its size, its uses and the tools to share, add, replace or
 * delete it. Replacing and deleting go through the builder as edits addressed by the picture's id,
 * while sharing is handed up to the parent. Deleting a picture in use first opens a dialog that
 * lists where it is shown; an unused one goes at once. The open state of the list and of the
 * dialog belongs to the row alone.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { formatByteSize } from '../../../core/texts/units.ts';
import { useDecimalComma, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useFileReading } from '../../../core/ui/useFileReading.ts';
import { bytesOf } from '../../doc/capacity.ts';
import { removePicture, replacePicture } from '../../doc/pictureEdits.ts';
import type { PictureUse } from '../../doc/pictures.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useElementName } from '../../values/useElementName.ts';
import { pictureTypes } from '../checkImageFile.ts';
import { readPicture } from '../readPicture.ts';
import { useAddKnownPicture } from '../useAddKnownPicture.ts';
import { labelOfUse, pictureName } from './pictureNames.ts';

interface Props {
  asset: NonNullable<GraphicDoc['assets']>[number];
  /**
   * Position in the graphic's list; pictureName gets it together with the uses to make up a name.
   */
  index: number;
  /**
   * Only the uses of this picture: the row takes their number as the truth about whether it is in
   * use, and so whether deleting must ask first.
   */
  uses: readonly PictureUse[];
  /** Keeps it for other graphics, too. */
  onShare: (name: string) => void;
}

/** A picture that the graphic carries: where it is shown, and what can be done with it. */
export function PictureRow({ asset: { id, dataUrl }, index, uses, onShare }: Props) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  const builder = useBuilder();
  const add = useAddKnownPicture();
  // The fold of the list of uses. It is separate from the question below, so closing the dialog
  // leaves the list as it was.
  const [isOpen, setOpen] = useState(false);
  const [isAsked, ask] = useState(false);
  const { isReading, read } = useFileReading();
  // Derived on each render, not stored. The same name is shown in the row and passed on when the
  // picture is shared.
  const name = pictureName(uses, index, t);
  const state = t(uses.length > 0 ? 'control.builder.assets.inUse' : 'control.builder.assets.orphan');
  // Called from the dialog as well as directly from the bin button, so it closes the question in
  // either case; without an open dialog that changes nothing.
  const remove = () => {
    ask(false);
    builder.change(removePicture(id));
  };
  // The picture keeps its id and only its data changes, so whatever refers to it by that id shows
  // the new file.
  const replace = async (file: File) => {
    // The id goes along with the draft because this picture is the one to be replaced. `read`
    // wraps the promise, and its isReading marks the button as busy meanwhile.
    const image = await read(readPicture(file, builder.draft, id));
    // Without an image the graphic stays untouched and the old picture remains.
    if (image) builder.change(replacePicture(id, image.dataUrl));
  };
  // Shared by the four tools of the row. `as const` keeps the literal types, which plain strings
  // would lose.
  const tool = { kind: 'quiet', size: 's' } as const;
  return (
    <li className="md-row">
      <img src={dataUrl} alt="" decoding="async" />
      <span className="md-words">
        <b title={name}>{name}</b>
        <small>{`${formatByteSize(bytesOf(dataUrl), decimalComma)} · ${state}`}</small>
      </span>
      <span className="md-tools">
        {uses.length > 0 ? (
          <button type="button" className="md-fold" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
            <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} />
            {t('control.builder.assets.usedBy', { count: uses.length })}
          </button>
        ) : (
          <small>{t('control.builder.assets.usedByNone')}</small>
        )}
        <Button
          {...tool}
          icon="library"
          label={t('control.builder.assets.saveShared')}
          onClick={() => onShare(name)}
        />
        <Button
          {...tool}
          icon="plus"
          label={t('control.builder.media.addToCanvas')}
          onClick={() => void add({ dataUrl })}
        />
        <FileButton
          {...tool}
          icon="refresh"
          aria-label={t('control.builder.assets.replace')}
          title={t('control.builder.assets.replaceHint')}
          accept={pictureTypes}
          busy={isReading}
          onPick={([file]) => void replace(file)}
        />
        <Button
          {...tool}
          icon="trash"
          label={t('control.builder.assets.delete')}
          onClick={() => (uses.length > 0 ? ask(true) : remove())}
        />
      </span>
      {isOpen && <Uses uses={uses} />}
      {isAsked && (
        <Dialog
          title={t('control.builder.assets.deleteConfirmTitle')}
          onClose={() => ask(false)}
          actions={
            <>
              <Button kind="quiet" onClick={() => ask(false)}>
                {t('control.builder.assets.deleteCancel')}
              </Button>
              <Button kind="warn" onClick={remove}>
                {t('control.builder.assets.deleteConfirmOk')}
              </Button>
            </>
          }
        >
          {t('control.builder.assets.deleteConfirmBody', { count: uses.length })}
          <Uses uses={uses} />
        </Dialog>
      )}
    </li>
  );
}

/**
 * Serves both the unfolded row and the delete dialog, so the two name the places alike.
 */
function Uses({ uses }: { uses: readonly PictureUse[] }) {
  const t = useTranslate();
  // Takes the whole draft because labelOfUse needs the document to describe a use; the labels
  // therefore follow edits made while the list is open.
  const doc = useGraphic((draft) => draft);
  const nameOf = useElementName();
  return (
    <ul className="md-uses">
      {uses.map((use, index) => (
        <li key={index}>{labelOfUse(doc, use, nameOf, t)}</li>
      ))}
    </ul>
  );
}
