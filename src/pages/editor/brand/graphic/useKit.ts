import { useSyncExternalStore } from 'react';
import { currentThemeState, followTheme } from '../../../core/theme/pageTheme.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import type { ThemeEditorController } from '../../look/lookEditor.ts';
import { openLook } from '../../look/openLook.ts';
import { useStore } from '../../state/store.ts';

/** The look on air as it is being changed, when it is one of the operator's own. */
export function useEditedBrand(): ThemeEditorController | null {
  const editor = openLook();
  const onAir = useSyncExternalStore(followTheme, currentThemeState).customThemeId;
  const isOnAir = useStore(editor, ({ history }) => history.now.look.id === onAir);
  return isOnAir ? editor : null;
}

/** The fonts that can be shown by their names. */
export function useBrandFont(fonts: readonly { readonly id: string; readonly label: string }[]) {
  const { fontId } = useBrandKit();
  return { fontId, name: fonts.find(({ id }) => id === fontId)?.label ?? fontId };
}
