import { useMemo } from 'react';
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { hasControlPage } from '../core/windows/controlNavigation.ts';
import { settingsPlace } from '../settings/sections.ts';
import { useStoredThemes } from '../settings/themes/storedThemes.ts';
import type { SearchEntry } from './globalSearchIndex.ts';
import '../settings/settingsTexts.ts';

/** The themes that a broadcast can have, those of the operator's own too. */
export function useThemeEntries(): readonly SearchEntry[] {
  const t = useTranslate();
  const { themes } = useStoredThemes();
  return useMemo(() => {
    const place = hasControlPage('settings', 'themes') && settingsPlace('themes');
    if (!place) return [];
    const where = ['control.settings.nav.title', place.section.labelKey].map((key) => t(key)).join(' › ');
    const names = new Set([...themes.map(({ theme }) => theme.name), ...themeList.map(({ name }) => name)]);
    return [...names].map((name) => ({
      hit: { kind: 'setting', id: 'themes', label: name, where, focusLabel: name },
      own: [name],
      context: [where],
      boost: 1,
    }));
  }, [t, themes]);
}
