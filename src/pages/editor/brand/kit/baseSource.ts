/*
 * Finds the theme source that matches what is on air, trying the places in a fixed order: saved,
 * drafts, bundled, last sent, then the bare colours on air, and at last a built-in theme. The
 * first match wins, so a saved look hides a draft with the same id.
 */
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { LookState } from '../../look/lookEditor.ts';
import { lookOnAir } from '../../look/record.ts';
import type { CustomTheme, ThemeSource } from '../../state/look.ts';

/** What a new brand begins with: the look on air, wherever it is stored. `lastPublished`: the one that this window sent. */
export function baseSource(
  live: ThemeState,
  { saved, drafts, bundled }: Pick<LookState['lists'], 'saved' | 'drafts' | 'bundled'>,
  lastPublished?: CustomTheme,
): ThemeSource {
  const { customThemeId: id, themeId, colors } = live;
  // An unknown theme id falls back to the recommended theme.
  const builtIn = findTheme(themeId) ?? findTheme(recommendedTheme);
  const name = builtIn?.name ?? themeId;
  if (id) {
    const isIt = (theme: CustomTheme | undefined) => theme?.id === id;
    const own = saved.find(isIt) ?? drafts.find(isIt);
    const packed = bundled.find(({ theme }) => isIt(theme));
    if (own) return { kind: 'custom', theme: own };
    if (packed) return { kind: 'bundle', ...packed };
    if (lastPublished && isIt(lastPublished)) return { kind: 'custom', theme: lastPublished };
    // The look is stored nowhere within reach, so it is rebuilt from the live state. Its id is
    // kept, and its name is that of the built-in theme.
    if (Object.keys(colors).length > 0)
      return { kind: 'custom', theme: { ...lookOnAir(live, []), id, name } };
  }
  return { kind: 'builtin', id: builtIn?.id ?? recommendedTheme, name };
}
