/*
 * Turns the list of groups into sections by category, narrowed by the search words. The list is
 * filtered first and then split up, so a category without a match loses its heading too. While a
 * search runs, the groups it leaves are forced open. The content of a group is its overlay's quick
 * settings, a component loaded on demand or a dock panel, in that order of preference.
 */
import { useMemo } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { getDockPanel } from '../../control/registry.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { languageOptions, translateIn } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { rankSearchResults } from '../../core/ui/fuzzySearch.ts';
import { type FormLabels, useFormLabels } from '../../forms/formLabels.ts';
import { OverlayQuickSettings } from '../../forms/quick/OverlayQuickSettings.tsx';
import { SceneGroup } from './SceneGroup.tsx';
import { type SceneGroupEntry, sceneCategories, shownSceneGroups } from './sceneGroups.ts';
import './sceneTexts.ts';
import './scenes.css';

/** All groups, by category; a search leaves those that it finds and opens them. */
export function SceneGroupsView({ query }: { query: string }) {
  const t = useTranslate();
  // Blanks alone are no search, the same test that findSceneGroups makes, so groups are not forced
  // open while the full list shows.
  const isSearching = query.trim() !== '';
  const formLabels = useFormLabels(isSearching);
  // The form labels are among the dependencies because they are search terms: when they change,
  // the search has to run again.
  const groups = useMemo(
    () => findSceneGroups(shownSceneGroups(), query, t, formLabels),
    [query, t, formLabels],
  );
  if (groups.length === 0) {
    return (
      <p className="scfg-empty" role="status">
        {t('control.scfg.search.none')}
      </p>
    );
  }
  // The order of the categories comes from their own list, and the order within one from the list
  // of groups.
  return sceneCategories.map((category) => {
    const members = groups.filter((group) => group.category === category);
    if (members.length === 0) return null;
    return (
      <section key={category} className="scfg-cat" aria-label={t(`control.scfg.cat.${category}`)}>
        <h2>{t(`control.scfg.cat.${category}`)}</h2>
        {members.map((group) => (
          <SceneGroup
            key={group.titleKey}
            overlayKey={group.overlayKey}
            title={t(group.titleKey)}
            icon={group.icon}
            forceOpen={isSearching}
          >
            <GroupContent {...group} />
          </SceneGroup>
        ))}
      </section>
    );
  });
}

/** In their own order: a search only decides which ones are there. */
export function findSceneGroups(
  groups: readonly SceneGroupEntry[],
  query: string,
  t: Translate,
  formLabels: FormLabels,
): readonly SceneGroupEntry[] {
  if (query.trim() === '') return groups;
  // The translated title and the overlay's name carry no weight of their own. Other words are
  // marked down: titles by language 0.85, extra terms 0.7, the category and the labels in the
  // overlay's form 0.5. A group without an overlay adds no form labels.
  const found = rankSearchResults(groups, query, ({ titleKey, termsKey, overlayKey, category }) => [
    t(titleKey),
    overlayKey && overlayDisplayName(overlayKey, undefined, t),
    // In each language that was on: who has just changed it still has the words that led here in the search.
    ...languageOptions.map(({ value }) => ({ text: translateIn(value, titleKey), weight: 0.85 })),
    { text: termsKey && t(termsKey), weight: 0.7 },
    { text: t(`control.scfg.cat.${category}`), weight: 0.5 },
    ...((overlayKey && formLabels.get(overlayKey)) ?? []).map((key) => ({ text: t(key), weight: 0.5 })),
  ]);
  // The search returns its hits by rank. Filtering the original list by membership drops that
  // rank: hits C, A out of A, B, C come out as A, C. It relies on the hits being the same objects
  // as those passed in.
  const members = new Set(found.map(({ item }) => item));
  return groups.filter((group) => members.has(group));
}

/**
 * Runs only once its group is open, since SceneGroup leaves its children out until then; a closed
 * group therefore does not start loading its component here.
 */
function GroupContent({ overlayKey, panel, load }: SceneGroupEntry) {
  if (overlayKey) return <OverlayQuickSettings overlayKey={overlayKey} openAll />;
  const loadPanel = panel && getDockPanel(panel)?.load;
  // A loader of the entry's own goes before that of its panel. With neither there is nothing to
  // draw.
  const loadContent = load ?? loadPanel;
  if (!loadContent) return null;
  const Content = lazyPage(loadContent);
  // A panel from the dock gets a wrapper with a class of its own; other content stands bare.
  return loadPanel ? (
    <div className="scfg-embed">
      <Content />
    </div>
  ) : (
    <Content />
  );
}
