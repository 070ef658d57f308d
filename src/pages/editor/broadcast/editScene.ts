import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { setDesign } from '../look/edits.ts';
import type { LookEditor } from '../look/lookEditor.ts';
import { areCopies } from '../look/record.ts';
import { graphicForScene } from '../preview/sheet/sceneGraphics.ts';
import { goTo } from '../state/intent.ts';
import type { CustomTheme } from '../state/look.ts';
import './broadcastTexts.ts';

let opening: Promise<string | null> | null = null;

/**
 * Opens the operator's own graphic for the overlay, and makes one where there is none. Answers the key of a text that
 * says why it can't. Whoever presses twice gets one graphic.
 */
export function editScene(...which: Parameters<typeof open>): Promise<string | null> {
  opening ??= open(...which).finally(() => {
    opening = null;
  });
  return opening;
}

async function open(editor: LookEditor, overlayKey: OverlayKey, t: Translate): Promise<string | null> {
  const { id, base, name } = editor.draft;
  const linkedId = sceneAndPageOverrides(namedIn(editor.draft))[overlayKey] || null;
  const { drafts, saved } = editor.get().lists;
  const isShared = [...drafts, ...saved].some(
    (other) =>
      areCopies(other, editor.draft) && sceneAndPageOverrides(namedIn(other))[overlayKey] === linkedId,
  );
  const graphic = await graphicForScene({ overlayKey, linkedId, isShared, base, lookName: name, t });
  if (!graphic.ok) return `control.te.scenes.refused.${graphic.reason}`;
  // Another look may have been opened in the meantime.
  if (editor.draft.id !== id) return null;
  if (graphic.relink !== null) editor.edit(setDesign(overlayKey, graphic.relink));
  const back = { kind: 'broadcast', overlayKey } as const;
  const isOpen = await goTo({
    editor: { kind: 'graphic', design: null, docId: graphic.docId, back },
  });
  return isOpen ? null : 'control.te.scenes.refused.unsaved';
}

const namedIn = ({ sceneOverrides = {}, pageOverrides }: CustomTheme) => ({ sceneOverrides, pageOverrides });
