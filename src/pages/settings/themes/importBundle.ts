import type { Translate } from '#common/lib/translateType.ts';
import { formatByteSize } from '../../core/texts/units.ts';
import { postToStore } from './storedThemes.ts';
import './themeTexts.ts';

export interface ImportOutcome {
  readonly ok: boolean;
  readonly text: string;
}

/** Installs the looks and graphics of a file. Never rejects. */
export async function importBundle(file: Blob, t: Translate, send = postToStore): Promise<ImportOutcome> {
  let bundle: unknown;
  try {
    bundle = JSON.parse(await file.text());
  } catch {
    return { ok: false, text: t('control.themes.importBadFile') };
  }
  const answer = await send('/api/bundles/import', bundle).catch(() => null);
  if (!answer) return { ok: false, text: t('control.themes.importFailed') };
  if (answer.ok) return { ok: true, text: t('control.themes.imported') };
  const error = typeof answer.error === 'string' && answer.error ? answer.error : 'error';
  return {
    ok: false,
    text: importRefusal(error, answer.limit, t) ?? `${t('control.themes.importFailed')}: ${error}`,
  };
}

/** Undefined for a reason that only the service can name. */
export function importRefusal(error: string, limit: unknown, t: Translate): string | undefined {
  const max = typeof limit === 'number' ? limit : 0;
  if (error === 'bundle_limit_count') return t('control.themes.importErr.limitCount', { max });
  if (error === 'bundle_limit_bytes') {
    return t('control.themes.importErr.limitBytes', { max: formatByteSize(max) });
  }
  if (error.startsWith('manifest_invalid')) return t('control.themes.importErr.manifest');
  return error === 'studio_read_only' ? t('control.themes.importErr.readOnly') : undefined;
}
