/*
 * Holds the search text and passes it to the groups, with the presets between them. The text comes
 * from the field or from another part of the settings that asks for a group.
 */
import { useEffect, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { PresetsField } from './PresetsField.tsx';
import { SceneGroupsView } from './SceneGroupsView.tsx';
import { onSceneQuery, takeSceneQuery } from './sceneQuery.ts';
import './sceneTexts.ts';
import './scenes.css';

/** What all graphics do, each in its group, and whole looks to come back to. */
export function ScenesSection() {
  const t = useTranslate();
  const [query, setQuery] = useState('');
  useEffect(() => {
    // Taking a request also clears it. An empty answer must not wipe what the operator has typed.
    const take = () => {
      const asked = takeSceneQuery();
      if (asked !== '') setQuery(asked);
    };
    // Picks up a request made before this was mounted; the subscription then catches those made
    // while it stands.
    take();
    return onSceneQuery(take);
  }, []);
  return (
    <div className="set-section">
      <SearchField label={t('control.scfg.search.ph')} value={query} onChange={setQuery} wide />
      <PresetsField />
      <SceneGroupsView query={query} />
    </div>
  );
}
