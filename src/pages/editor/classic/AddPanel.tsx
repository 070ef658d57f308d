/*
 * Shows one search field above the groups of starters and the palette of blocks.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { BlocksPalette } from '../elements/BlocksPalette.tsx';
import { Starters } from '../elements/Starters.tsx';
import { starterGroups } from '../elements/starters.ts';
import './classicTexts.ts';

/** Everything that a press adds, texts too: here no panel of their own has them. */
export function AddPanel() {
  const t = useTranslate();
  // Held here and not taken from the rail, which passes an empty query to this tab. Every group
  // and the palette get the same one.
  const [query, setQuery] = useState('');
  return (
    <>
      <SearchField label={t('control.builder.tab.addSearch')} value={query} onChange={setQuery} wide picks />
      {starterGroups.map((group, index) => (
        <Starters key={index} group={group} query={query} />
      ))}
      <BlocksPalette query={query} />
    </>
  );
}
