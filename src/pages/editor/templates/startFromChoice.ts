import type { GraphicDoc } from '#common/document/format/document.ts';
import { patched } from '#common/lib/patched.ts';
import { reachMilestone } from '../../core/windows/trackUsage.ts';
import { isUntitled } from '../doc/designNames.ts';
import type { Edit } from '../doc/edit.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { designs } from '../graphic/designs.ts';
import { designTypeOfOverlay } from '../state/designTypes.ts';
import { type EditorIntent, goTo, place, type TemplateStart } from '../state/intent.ts';
import { notify } from '../state/notice.ts';
import { openPanel, openStudioPanel, type PanelId } from '../state/panels.ts';
import { showGallery } from './galleryPlace.ts';
import { startGraphic } from './startGraphic.ts';

/** What was chosen; `design`: the kind that it makes. */
export type StartChoice = TemplateStart & { readonly design?: string };

export function graphicIntentFor({ design, ...start }: StartChoice): EditorIntent & { kind: 'graphic' } {
  const ofScene = start.kind === 'shipped' ? designTypeOfOverlay(start.overlayKey) : null;
  return { kind: 'graphic', design: design ?? ofScene, start };
}

/**
 * Begins a graphic from what was chosen in the gallery. One that is stored already and still empty is filled, in one
 * step; else a new one opens, of which nothing is stored before it is changed.
 */
export async function startFromChoice(builder: BuilderController, choice: StartChoice): Promise<void> {
  if (choice.kind !== 'blank') reachMilestone('template_chosen');
  const { draft } = builder;
  const isEmpty = draft.elements.length === 0;
  const isStored =
    builder.get().history.past.length > 0 || designs.get().drafts.some(({ id }) => id === draft.id);
  if (isEmpty && choice.kind === 'blank') return goOnWith('elements');
  if (!isEmpty || !isStored) {
    const now = place.get();
    const back = 'editor' in now && now.editor.kind === 'graphic' ? now.editor.back : undefined;
    await goTo({ editor: { ...graphicIntentFor(choice), ...(back && { back }) } });
    return;
  }
  const made = await startGraphic(choice, graphicIntentFor(choice).design).catch(() => null);
  if (!made) return notify('control.studio.open.gone');
  if (builder.change(filledWith(made))) goOnWith('allSettings');
}

/** The list of designs has done its part. */
function goOnWith(panel: PanelId): void {
  showGallery(false);
  if (openPanel.get() === 'design') openStudioPanel(panel);
}

/** It keeps the name that somebody has given it, and what is set about it in the show. */
export const filledWith =
  (made: GraphicDoc): Edit =>
  (doc) => {
    const { name, slug } = isUntitled(doc) ? made : doc;
    const { id, variantOf, region, raceDay, begunAs } = doc;
    return { ...patched({ id }, { variantOf, region, raceDay, begunAs }), ...made, id, name, slug };
  };
