import { reloadDesigns } from '../graphic/designs.ts';
import { openGraphic } from '../hub/openGraphic.ts';
import { openLook } from '../look/openLook.ts';
import { place } from '../state/intent.ts';
import { AssistantSheet } from '../tools/assistant/AssistantSheet.tsx';
import { createAssistant, type Focus } from '../tools/assistant/assistant.ts';

/** One for the page: it goes on while the operator is elsewhere. */
export const assistant = createAssistant({
  focus: openDesign,
  // What is typed at the same time stays: it is stored beside the assistant's version.
  onEdits(edits) {
    if (edits.some(({ kind }) => kind === 'overlay')) void reloadDesigns();
    if (edits.some(({ kind }) => kind === 'theme')) void openLook().reloadLists();
  },
});

function openDesign(): Focus | null {
  const now = place.get();
  if (!('editor' in now)) return null;
  if (now.editor.kind === 'broadcast') return { mode: 'theme', themeDraftId: openLook().draft.id };
  const graphic = openGraphic.get();
  return typeof graphic === 'string' ? null : { mode: 'overlay', overlayId: graphic.draft.id };
}

export const Assistant = ({ onClose }: { onClose: () => void }) => (
  <AssistantSheet assistant={assistant} onClose={onClose} />
);
