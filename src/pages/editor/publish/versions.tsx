// Earlier versions of what is open, from the File menu.
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { useBuilder } from '../graphic/builder.ts';
import { restoreGraphic } from '../graphic/designs.ts';
import { useLookEditor } from '../look/lookEditor.ts';
import type { CustomTheme } from '../state/look.ts';
import { VersionsDialog } from './VersionsDialog.tsx';

/**
 * Restoring a graphic goes through restoreGraphic; no draft is set here, as LookVersions does for
 * a look.
 */
export function GraphicVersions({ onClose }: { onClose: () => void }) {
  const builder = useBuilder();
  return (
    <VersionsDialog
      kind="graphic"
      designId={builder.draft.id}
      onClose={onClose}
      onRestore={async ({ id }) => {
        // The open draft is saved first. If that fails, its answer goes back to the dialog and
        // nothing is restored.
        const saved = await builder.save();
        return saved.ok ? restoreGraphic(id) : saved;
      }}
    />
  );
}

export function LookVersions({ onClose }: { onClose: () => void }) {
  const editor = useLookEditor();
  return (
    <VersionsDialog
      kind="look"
      designId={editor.draft.id}
      onClose={onClose}
      onRestore={async ({ id }): Promise<Answer> => {
        // Saved before the restore, because the edit below replaces the whole draft.
        const saved = await editor.save();
        if (!saved.ok) return saved;
        // The answer carries the older draft, which still has to be put into the open editor.
        const answer = await editorApi.restoreVersion(id);
        // One undo leads back.
        if (answer.ok) editor.edit(() => answer.draft as CustomTheme);
        // Returned after a failed restore too, with the draft left as it was.
        return answer;
      }}
    />
  );
}
