import { useEffect, useState } from 'react';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { hasControlPage } from '../core/windows/controlNavigation.ts';
import type { SearchEntry } from './globalSearchIndex.ts';

/** What is called so stands before what is explained so. */
const HELP_BOOST = 0.75;
const noEntries: readonly SearchEntry[] = [];

/** The pages of the help; their texts are fetched once the search opens. */
export function useHelpEntries(): readonly SearchEntry[] {
  const t = useTranslate();
  const [entries, setEntries] = useState(noEntries);
  const isWanted = hasControlPage('help');
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    void Promise.all([
      import('../settings/help/sections/helpSections.tsx'),
      import('../settings/help/searchText.ts'),
    ]).then(
      ([{ helpSections }, { helpSearchTexts }]) => {
        if (!isCurrent) return;
        setEntries(
          helpSections(t).map((section) => ({
            hit: { kind: 'help', id: section.id, label: section.title, where: t('control.section.help') },
            own: helpSearchTexts(section),
            context: [],
            boost: HELP_BOOST,
          })),
        );
      },
      // Without them the search finds the rest.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [isWanted, t]);
  return entries;
}
