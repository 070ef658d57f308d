import { isRecord } from '#common/lib/isRecord.ts';
import { fetchAnswer } from '../../core/server/fetchAnswer.ts';
import { saveBundle } from '../../core/storage/saveBundle.ts';
import { postToStore, type StoredTheme } from './storedThemes.ts';

/** `lacksFont`: one of its own was deleted. `error`: the service's code, "network" without an answer. */
export type PackedTheme =
  | { readonly ok: true; readonly bundle: object; readonly lacksFont: boolean }
  | { readonly ok: false; readonly error: string };

/** Saves the look with its own graphics as a bundle for another installation. False when there is none to save. */
export async function exportTheme(theme: StoredTheme): Promise<boolean> {
  const packed = await packTheme(theme);
  if (packed.ok) saveBundle(packed.bundle, theme.name);
  return packed.ok;
}

/** The look with its own graphics, and all that these need. */
export async function packTheme(
  theme: StoredTheme,
  send = postToStore,
  ask = fetchAnswer,
): Promise<PackedTheme> {
  const { id, name } = theme;
  // A bundle takes what the operator changed last, published or not.
  const { draft } = (await ask(`/api/editor/draft?id=${encodeURIComponent(id)}`)) ?? {};
  const { sceneOverrides, pageOverrides } = isRecord(draft) ? draft : theme;
  const graphics = [sceneOverrides, pageOverrides].flatMap((overrides) => Object.values(overrides ?? {}));
  const answer = await send('/api/editor/bundle/export', {
    bundleName: name,
    themeIds: [id],
    overlayIds: [...new Set(graphics)].filter(Boolean),
  }).catch(() => null);
  if (answer?.ok && isRecord(answer.bundle)) {
    return { ok: true, bundle: answer.bundle, lacksFont: answer.lacksFont === true };
  }
  return { ok: false, error: typeof answer?.error === 'string' ? answer.error : 'network' };
}
