import { hasBlockedMarkup, isBundleDataUrl } from '#common/domain/community.ts';
import { exclusiveThemeIds, exclusiveThemeKeys } from '#common/domain/themes/lookup.ts';

const MAX_VALUES = 400_000;
const MAX_DEPTH = 64;

/** Members that name a theme. */
const themeNames = ['base', 'themeId', 'theme', 'sourceId', 'baseTheme', 'look', 'lookId'];
const blockedKeys = ['__proto__', 'prototype', 'constructor'];

export type ScanFault = 'BUNDLE_SHAPE' | 'EXCLUSIVE_THEME' | 'CODE_NOT_ALLOWED';

/** The first thing in a shared design that nobody may pass on: code, or a theme made for one league. Null: none. */
export function scanBundleContent(content: unknown): ScanFault | null {
  let values = 0;

  function scan(value: unknown, name: string, depth: number): ScanFault | null {
    values += 1;
    if (values > MAX_VALUES || depth > MAX_DEPTH) return 'BUNDLE_SHAPE';
    if (typeof value === 'string') return textFault(value, name);
    if (typeof value === 'function') return 'CODE_NOT_ALLOWED';
    if (typeof value !== 'object' || value === null) return null;
    for (const [key, member] of Object.entries(value)) {
      if (blockedKeys.includes(key)) return 'CODE_NOT_ALLOWED';
      if (exclusiveThemeKeys.includes(key)) return 'EXCLUSIVE_THEME';
      const fault = scan(member, Array.isArray(value) ? '' : key, depth + 1);
      if (fault) return fault;
    }
    return null;
  }
  return scan(content, '', 0);
}

function textFault(text: string, name: string): ScanFault | null {
  const isExclusive =
    exclusiveThemeKeys.includes(text) ||
    (themeNames.includes(name) &&
      (exclusiveThemeIds as readonly string[]).includes(text.trim().toLowerCase()));
  if (isExclusive) return 'EXCLUSIVE_THEME';
  // Browsers read the scheme in any case, and with blanks before it.
  const isAllowed = /^\s*data:/i.test(text) ? isBundleDataUrl(text) : !hasBlockedMarkup(text);
  return isAllowed ? null : 'CODE_NOT_ALLOWED';
}
