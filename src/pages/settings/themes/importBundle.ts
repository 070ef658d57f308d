import { bundleLimits } from '#common/domain/bundles.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { postToStore } from './storedThemes.ts';
import './themeTexts.ts';

export interface ImportOutcome {
  readonly ok: boolean;
  readonly text: string;
}

/** Names designs that the operator had already: those of the file stand beside them. */
export const besideKey = 'control.themes.importedBeside';

/** Installs the looks and graphics of a file. Never rejects. */
export async function importBundle(file: Blob, t: Translate, send = postToStore): Promise<ImportOutcome> {
  const tooLarge = refusedUnread(file, t);
  if (tooLarge) return { ok: false, text: tooLarge };
  let bundle: unknown;
  try {
    bundle = JSON.parse(await file.text());
  } catch {
    bundle = null;
  }
  if (!isRecord(bundle)) return { ok: false, text: t('control.themes.importBadFile') };
  const answer = await send('/api/bundles/import', bundle).catch(() => null);
  if (!answer) return { ok: false, text: t('control.themes.importFailed') };
  if (answer.ok) {
    const { beside } = answer;
    const names = Array.isArray(beside) && t(besideKey, { names: beside.join(', ') });
    return { ok: true, text: [t('control.themes.imported'), names].filter(Boolean).join(' ') };
  }
  const error = typeof answer.error === 'string' && answer.error ? answer.error : 'error';
  return {
    ok: false,
    text: importRefusal(error, answer.limit, t) ?? `${t('control.themes.importFailed')}: ${error}`,
  };
}

/** Reading a huge file would stop the window for a minute, in the middle of a show. Indented files are larger than what is sent. */
export function refusedUnread(file: Blob, t: Translate): string | undefined {
  return file.size > 4 * bundleLimits.bytes ? importRefusal('too_large', null, t) : undefined;
}

/** Undefined for a reason that only the service can name. */
export function importRefusal(error: string, limit: unknown, t: Translate): string | undefined {
  const max = typeof limit === 'number' ? limit : 0;
  if (error === 'bundle_limit_count') return t('control.themes.importErr.limitCount', { max });
  if (error === 'bundle_limit_bytes') {
    return t('control.themes.importErr.limitBytes', { max: { bytes: max } });
  }
  // What was sent is JSON: the service has stopped reading it.
  if (error === 'too_large' || error === 'invalid_json') {
    return t('control.themes.importErr.limitBytes', { max: { bytes: bundleLimits.bytes } });
  }
  // A copy of the settings, say: nothing is wrong with it.
  if (error === 'manifest_invalid:manifest') return t('control.themes.importBadFile');
  const reason = reasons.find(([codes]) => codes.test(error))?.[1];
  return reason && t(`control.themes.importErr.${reason}`);
}

const reasons: readonly (readonly [codes: RegExp, text: string])[] = [
  [/^manifest_invalid/, 'manifest'],
  [/^(malformed|hash_mismatch)$/, 'changed'],
  [/^(code_not_allowed|image_invalid)$/, 'unsafe'],
  [/^(bad_publisher|bad_signature|unsigned_lock|bundle_id_conflict)$/, 'origin'],
  [/^too_many_/, 'tooMany'],
  [/^studio_read_only$/, 'readOnly'],
  [/^network$/, 'network'],
];
