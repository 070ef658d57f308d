// The theme editor begins a new look from one that was chosen elsewhere.
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import type { StoredTheme } from './storedThemes.ts';

const KEY = 'qor.te.pendingDerive';

export type ThemeDeriveRequest =
  | { readonly kind: 'builtin'; readonly id: string; readonly name: string }
  | { readonly kind: 'custom'; readonly theme: StoredTheme };

/** False when the editor could not be asked. */
export function customiseTheme(request: ThemeDeriveRequest): boolean {
  try {
    localStorage.setItem(KEY, JSON.stringify(request));
  } catch {
    return false;
  }
  return openControlPage('theme-editor');
}
