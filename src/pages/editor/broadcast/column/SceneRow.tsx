/*
 * Shows one overlay with the graphic that stands for it, and lets the operator replace, revert or
 * edit that graphic. The link is read from the look's `sceneOverrides`, so a revert through
 * `editor.edit` comes back as a changed `id` and redraws the row. Editing goes through
 * `editScene`, whose answer is null or the key of a text to show below the buttons.
 */
import { useState } from 'react';
import type { SceneKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { setDesign } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import { sceneEditOf, templateStatus } from '../../preview/sheet/sceneGraphics.ts';
import { editScene } from '../editScene.ts';
import { DesignPicker, useOwnGraphics } from '../scenes/DesignPicker.tsx';
import { sceneEditKeys } from '../scenes/EditDesignKey.tsx';

/**
 * There is no entry for 'missing', so that status has to be ruled out before the lookup.
 */
const statusKeys = {
  verified: 'control.te.scenes.verified',
  review: 'control.te.scenes.review',
} as const;

interface Props {
  overlayKey: SceneKey;
  label: string;
}

export function SceneRow({ overlayKey, label }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  // Without an override this is falsy, which is what the status text, the revert button and
  // `sceneEditOf` go by.
  const id = useLook((look) => look.sceneOverrides?.[overlayKey]) ?? '';
  const base = useLook((look) => look.base);
  // Holds a text key, not the text. `editScene` resolves to null when it went well, which also
  // clears the message of an earlier refusal.
  const [refused, setRefused] = useState<string | null>(null);
  // Undefined when nothing is linked, and also when the linked graphic is not in the list. In the
  // second case the thumbnail is absent but the revert button stays, since it depends on `id`
  // alone.
  const own = useOwnGraphics().find((graphic) => graphic.id === id);
  const status = templateStatus(base ?? '', overlayKey);
  // Null means that there is nothing to edit: the button is disabled and takes its words from the
  // 'none' entry.
  const edit = sceneEditOf(base, overlayKey, id !== '');
  const editWords = t(sceneEditKeys[edit ?? 'none']);
  return (
    <div className="lk-scene">
      <div className="bd-row">
        <b className="ui-cut">{label}</b>
        {own && (
          <span className="lk-thumb">
            <GraphicThumbnail graphic={own} label={own.name} />
          </span>
        )}
        {!id && status !== 'missing' && (
          <small title={status === 'review' ? t('control.te.scenes.reviewHint') : undefined}>
            {t(statusKeys[status])}
          </small>
        )}
      </div>
      <div className="bd-row">
        <DesignPicker overlayKey={overlayKey} label={`${t('control.te.scenes.replaceWith')} — ${label}`} />
        {id && (
          <Button
            kind="quiet"
            size="s"
            icon="arrow-back-up"
            aria-label={`${t('control.te.scenes.revert')}: ${label}`}
            onClick={() => editor.edit(setDesign(overlayKey, null))}
          >
            {t('control.te.scenes.revert')}
          </Button>
        )}
        <Button
          kind="quiet"
          size="s"
          icon="pencil"
          disabled={edit === null}
          title={edit === null ? t('control.te.scenes.refused.no-template') : undefined}
          aria-label={`${editWords}: ${label}`}
          onClick={() => void editScene(editor, overlayKey, t).then(setRefused)}
        >
          {editWords}
        </Button>
      </div>
      {refused && <Message>{t(refused)}</Message>}
    </div>
  );
}
