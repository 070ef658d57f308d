import { answerCustomise } from '../../settings/themes/themeEditorHandOver.ts';
import { goTo } from '../state/intent.ts';

/** Opens the look that was chosen in the gallery of themes, or begins one from the theme. Answers the end of it. */
export function followCustomise(): () => void {
  return answerCustomise(async (request) => {
    const { openLook } = await import('../look/openLook.ts');
    if (!(await goTo({ editor: { kind: 'broadcast' } }))) return;
    const editor = openLook();
    await editor.reloadLists();
    const { drafts, saved } = editor.get().lists;
    const isOwn =
      request.kind === 'custom' && [...drafts, ...saved].some(({ id }) => id === request.theme.id);
    if (isOwn) editor.load(request.theme.id);
    else editor.deriveFrom(request);
  });
}
