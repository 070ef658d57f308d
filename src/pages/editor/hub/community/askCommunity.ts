// The library of looks that operators share.
import type { CommunityBridge } from '#common/domain/bridge/community.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import './communityTexts.ts';

/**
 * `communityRecordUse` can't be asked through here: its name is refused when types are checked.
 */
type Asked = Exclude<keyof CommunityBridge, 'communityRecordUse'>;

/** Never rejects. */
export async function askCommunity<Q extends Asked>(
  question: Q,
  ...args: Parameters<CommunityBridge[Q]>
): Promise<Awaited<ReturnType<CommunityBridge[Q]>> | { ok: false; code: string }> {
  // The cast adds `undefined`, since a bridge may lack the method. The optional call then gives
  // `undefined`, which becomes OFFLINE below.
  const ask = getBridge()[question] as ((...args: unknown[]) => ReturnType<CommunityBridge[Q]>) | undefined;
  try {
    // The `await` has to stay within the `try`: a promise returned as it is would reject past the
    // `catch`.
    return (await ask?.(...args)) ?? { ok: false, code: 'OFFLINE' };
  } catch {
    return { ok: false, code: 'OFFLINE' };
  }
}

/** `detail`: the code of whoever has refused it behind the library. */
export function communityFault(t: Translate, code: string, detail = code): string {
  // The first pattern that fits wins. A code that none fits gets the text `other`.
  const known = faults.find(([codes]) => codes.test(code))?.[1];
  return t(`control.studio.community.err.${known ?? 'other'}`, { code: detail });
}

/**
 * Order matters: BUNDLE_TOO_LARGE has to stand before the pattern for BUNDLE_, or it would be told
 * as `damaged`.
 */
const faults: readonly (readonly [codes: RegExp, text: string])[] = [
  [/^NOT_SIGNED_IN$/, 'NOT_SIGNED_IN'],
  [/^OFFLINE$/, 'OFFLINE'],
  [/^NO_PROFILE$/, 'NO_PROFILE'],
  [/^TERMS_/, 'terms'],
  [/^VERSION_PENDING$/, 'VERSION_PENDING'],
  [/^NOT_FOUND$/, 'NOT_FOUND'],
  [/^SUPPORT_URL$/, 'supportUrl'],
  [/^(DISPLAY_)?NAME$/, 'name'],
  [/^DETAILS$/, 'DETAILS'],
  [/^BUNDLE_TOO_LARGE$/, 'BUNDLE_TOO_LARGE'],
  [/^EXCLUSIVE_THEME$/, 'EXCLUSIVE_THEME'],
  [/^CODE_NOT_ALLOWED$/, 'CODE_NOT_ALLOWED'],
  [/^(HASH_MISMATCH$|BUNDLE_)/, 'damaged'],
  [/^(DOWNLOAD|UPLOAD)_FAILED$/, 'transfer'],
  [/^EXPORT_FAILED$/, 'EXPORT_FAILED'],
  [/^IMPORT_REFUSED$/, 'IMPORT_REFUSED'],
];
