import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { answerCustomise, type ThemeDeriveRequest } from '../../settings/themes/themeEditorHandOver.ts';
import { themeArrived } from '../look/themeArrived.ts';
import { goTo } from '../state/intent.ts';

/** Opens the look that was chosen in the gallery of themes, or begins one from the theme. Answers the end of it. */
export function followCustomise(): () => void {
  return answerCustomise(async (request) => {
    const [{ openLook }, { enterLook }] = await Promise.all([
      import('../look/openLook.ts'),
      import('./looks/enterLook.ts'),
      themeArrived(),
    ]);
    // Somebody may work on it already: that goes on, in place of another copy.
    if (isOnAir(request)) return void enterLook();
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

function isOnAir(request: ThemeDeriveRequest): boolean {
  const { themeId, customThemeId } = currentThemeState();
  return request.kind === 'builtin'
    ? !customThemeId && request.id === themeId
    : request.theme.id === customThemeId;
}
