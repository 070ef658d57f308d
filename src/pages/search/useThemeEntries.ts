/*
 * Makes one search entry for each theme name, from the stored themes and the registry, all leading
 * to the themes page of the settings. The registry's names are there at once; the stored ones join
 * after an asynchronous read, which builds the list again.
 */
import { useEffect, useMemo, useState } from 'react';
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { hasControlPage } from '../core/windows/controlNavigation.ts';
import { settingsPlace } from '../settings/sections.ts';
import { readStoredThemes } from '../settings/themes/storedThemes.ts';
import type { SearchEntry } from './globalSearchIndex.ts';
import '../settings/settingsTexts.ts';

const none: readonly string[] = [];

/** The themes that a broadcast can have. The operator's own are read once the search opens. */
export function useThemeEntries(): readonly SearchEntry[] {
  const t = useTranslate();
  const [own, setOwn] = useState(none);
  const isWanted = hasControlPage('settings', 'themes');
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    void readStoredThemes().then((stored) => {
      // An answer without themes leaves the list as it is.
      if (stored && isCurrent) setOwn(stored.map(({ theme }) => theme.name));
    });
    return () => {
      isCurrent = false;
    };
  }, [isWanted]);
  return useMemo(() => {
    const place = hasControlPage('settings', 'themes') && settingsPlace('themes');
    if (!place) return [];
    const where = ['control.settings.nav.title', place.section.labelKey].map((key) => t(key)).join(' › ');
    // The set drops names that occur twice and keeps the first place: stored A, B and registry B,
    // C give A, B, C.
    const names = new Set([...own, ...themeList.map(({ name }) => name)]);
    return [...names].map((name) => ({
      hit: { kind: 'setting', id: 'themes', label: name, where, focusLabel: name },
      own: [name],
      context: [where],
      boost: 1,
    }));
  }, [t, own]);
}
