import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { answerCustomise, type ThemeDeriveRequest } from '../../settings/themes/themeEditorHandOver.ts';
import type { Asked } from '../look/lookFor.ts';
import { themeArrived } from '../look/themeArrived.ts';
import { goTo } from '../state/intent.ts';

/** Opens the look that was chosen in the gallery of themes, or begins one from the theme. Answers the end of it. */
export function followCustomise(): () => void {
  return answerCustomise(async (request) => {
    const [{ openLook }] = await Promise.all([import('../look/openLook.ts'), themeArrived()]);
    const editor = openLook();
    const opened = await editor.open(askedFor(request));
    if (!opened && request.kind === 'custom') {
      // The gallery also has looks of packs.
      const pack = editor.get().lists.bundled.find(({ theme }) => theme.id === request.theme.id);
      await editor.open(pack ? { pack } : { copy: request.theme });
    }
    await goTo({ editor: { kind: 'broadcast' } });
  });
}

/** What is on air may be worked on already: that goes on, in place of another copy. */
function askedFor(request: ThemeDeriveRequest): Asked {
  const { themeId, customThemeId } = currentThemeState();
  if (request.kind === 'custom') {
    return request.theme.id === customThemeId ? { for: 'air' } : { look: request.theme.id };
  }
  return !customThemeId && request.id === themeId ? { for: 'air' } : { theme: request.id };
}
