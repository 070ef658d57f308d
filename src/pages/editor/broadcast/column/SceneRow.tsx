import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { setDesign } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import { canEditScene, templateStatus } from '../../preview/sheet/sceneGraphics.ts';
import { editScene } from '../editScene.ts';

const statusKeys = {
  verified: 'control.te.scenes.verified',
  review: 'control.te.scenes.review',
} as const;

interface Props {
  scene: SceneKey;
  label: string;
  /** All that could stand there. */
  graphics: readonly GraphicDoc[];
}

export function SceneRow({ scene, label, graphics }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const id = useLook((look) => look.sceneOverrides?.[scene]) ?? '';
  const base = useLook((look) => look.base);
  const [refused, setRefused] = useState<string | null>(null);
  const own = graphics.find((graphic) => graphic.id === id);
  const status = templateStatus(base ?? '', scene);
  const canEdit = canEditScene(base, scene, id !== '');
  const options = graphics.map((graphic) => ({ value: graphic.id, label: graphic.name }));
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
        <Select
          size="s"
          label={`${t('control.te.scenes.replaceWith')} — ${label}`}
          value={id}
          options={[
            { value: '', label: t('control.te.scenes.builtin') },
            ...options,
            // One that is gone is still named.
            ...(id && !own ? [{ value: id, label: id }] : []),
          ]}
          onChange={(chosen) => editor.edit(setDesign(scene, chosen || null))}
        />
        {id && (
          <Button
            kind="quiet"
            size="s"
            icon="arrow-back-up"
            aria-label={`${t('control.te.scenes.revert')}: ${label}`}
            onClick={() => editor.edit(setDesign(scene, null))}
          >
            {t('control.te.scenes.revert')}
          </Button>
        )}
        <Button
          kind="quiet"
          size="s"
          icon="pencil"
          disabled={!canEdit}
          title={canEdit ? undefined : t('control.te.scenes.refused.no-template')}
          aria-label={`${t(editWords(id !== '', status !== 'missing'))}: ${label}`}
          onClick={() => void editScene(editor, scene, t).then(setRefused)}
        >
          {t(editWords(id !== '', status !== 'missing'))}
        </Button>
      </div>
      {refused && <Message>{t(refused)}</Message>}
    </div>
  );
}

function editWords(isOwn: boolean, hasTemplate: boolean): string {
  if (isOwn) return 'control.te.scenes.editOwn';
  return hasTemplate ? 'control.te.scenes.positionAndRestyle' : 'control.te.scenes.makeEditable';
}
