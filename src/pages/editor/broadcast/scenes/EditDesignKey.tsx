/*
 * Draws the button that leads from a built-in overlay into a graphic that can be edited, worded by
 * the kind of edit that is possible. The look's base and the linked id are turned into a SceneEdit
 * or null, which picks the words and, together with the check for a deleted graphic, decides
 * whether the button can be pressed. A press runs editScene, and the text key it resolves to is
 * shown as a notice from the toolbar or as a message under the button elsewhere.
 */
import { useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { type SceneEdit, sceneEditOf } from '../../preview/sheet/sceneGraphics.ts';
import { notify } from '../../state/notice.ts';
import { editScene } from '../editScene.ts';
import { useIsGone, useLinkedId } from './DesignPicker.tsx';
import './sceneTexts.ts';

/** What the key that leads into a graphic says. */
export const sceneEditKeys: Readonly<Record<SceneEdit | 'none', string>> = {
  own: 'control.te.scenes.editOwn',
  layers: 'control.te.scenes.makeEditable',
  whole: 'control.te.scenes.positionAndRestyle',
  none: 'control.te.scenes.makeEditable',
};

/**
 * Null where sceneEditOf finds no way in. The last argument is true as soon as the look names a
 * graphic, even a deleted one, so callers have to ask useIsGone as well.
 */
export function useSceneEdit(overlayKey: string): SceneEdit | null {
  const linked = useLinkedId(overlayKey);
  return sceneEditOf(
    useLook((look) => look.base),
    overlayKey,
    linked !== '',
  );
}

/** Leads into the operator's own graphic of the overlay, and makes it where there is none. */
export function EditDesignKey({ overlayKey, isTool = false }: { overlayKey: string; isTool?: boolean }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const edit = useSceneEdit(overlayKey);
  const isGone = useIsGone(useLinkedId(overlayKey));
  // A deleted graphic is tested first, so it gives "unavailable" even when edit is null too. The
  // value also ends the text key of the tooltip.
  const reason = isGone ? 'unavailable' : edit === null ? 'no-template' : null;
  // Stays until the next press resolves: a null from editScene clears it.
  const [refused, setRefused] = useState<string | null>(null);
  // A null edit falls back to "none", so the disabled button still has words.
  const words = t(sceneEditKeys[edit ?? 'none']);
  // The toolbar has no room for a sentence.
  const refuse = (reason: string | null) => (isTool ? notify(reason) : setRefused(reason));
  return (
    <>
      <Button
        kind={isTool ? 'quiet' : 'key'}
        size={isTool ? 'm' : 's'}
        icon="pencil"
        disabled={reason !== null}
        title={reason ? t(`control.te.scenes.refused.${reason}`) : isTool ? words : undefined}
        onClick={() => void editScene(editor, overlayKey as OverlayKey, t).then(refuse)}
      >
        <span className="sc-word">{words}</span>
      </Button>
      {refused && <Message>{t(refused)}</Message>}
    </>
  );
}
