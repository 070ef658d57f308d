// The theme editor begins a new look from one that was chosen elsewhere.
import { isRecord } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import type { StoredTheme } from './storedThemes.ts';

const KEY = 'qor.te.pendingDerive';

export type ThemeDeriveRequest =
  | { readonly kind: 'builtin'; readonly id: string; readonly name: string }
  | { readonly kind: 'custom'; readonly theme: StoredTheme };

const asked = listeners<void>();

/** False when the editor could not be asked. */
export function customiseTheme(request: ThemeDeriveRequest): boolean {
  try {
    localStorage.setItem(KEY, JSON.stringify(request));
  } catch {
    return false;
  }
  const isShown = openControlPage('theme-editor');
  asked.emit();
  return isShown;
}

/** For the editor: answers each request once, also the one that was made before it stood. Returns the end of it. */
export function answerCustomise(answer: (request: ThemeDeriveRequest) => void): () => void {
  const take = () => {
    const request = takeRequest();
    if (request) answer(request);
  };
  const onStorage = ({ key, newValue }: StorageEvent) => {
    if (key === KEY && newValue !== null) take();
  };
  addEventListener('storage', onStorage);
  const stop = asked.subscribe(take);
  take();
  return () => {
    removeEventListener('storage', onStorage);
    stop();
  };
}

function takeRequest(): ThemeDeriveRequest | null {
  try {
    const request: unknown = JSON.parse(localStorage.getItem(KEY) ?? 'null');
    localStorage.removeItem(KEY);
    return isRequest(request) ? request : null;
  } catch {
    return null;
  }
}

function isRequest(value: unknown): value is ThemeDeriveRequest {
  if (!isRecord(value)) return false;
  const named = value.kind === 'custom' ? value.theme : value.kind === 'builtin' ? value : null;
  return isRecord(named) && typeof named.id === 'string' && typeof named.name === 'string';
}
