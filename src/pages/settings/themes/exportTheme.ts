import { isRecord } from '#common/lib/isRecord.ts';
import { fetchAnswer } from '../../core/server/fetchAnswer.ts';
import { saveJson } from '../../core/storage/saveFile.ts';
import { postToStore, type StoredTheme } from './storedThemes.ts';

/** Saves the look with its own graphics as a bundle for another installation. False when there is none to save. */
export async function exportTheme(
  theme: StoredTheme,
  send = postToStore,
  ask = fetchAnswer,
): Promise<boolean> {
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
  if (!answer?.ok) return false;
  const fileName = `${name.replace(/[^\p{L}\p{N}]+/gu, '-').replace(/^-|-$/g, '') || 'theme'}.qorbundle`;
  saveJson(fileName, answer.bundle);
  return true;
}
