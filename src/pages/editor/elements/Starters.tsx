/*
 * Lists the starters of a group as keys and adds what a starter makes to the graphic.
 * `foundStarters` does the searching apart from the component, so it can also be used without
 * drawing anything. What is added lands where the caller points, at the starter's own place, or
 * where `useAddElements` puts it.
 */
import { matchesSearch } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { boundsOf } from '../doc/place/keptIn.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { AddKey } from './AddKey.tsx';
import type { Starter, StarterGroup } from './starters.ts';
import './elementTexts.ts';

/** What of the group is searched for. */
export function foundStarters(
  { titleKey, keywordsKey, starters }: StarterGroup,
  query: string,
  t: Translate,
): readonly Starter[] {
  // A match in the title or keywords of the group brings all its starters. A group without a title
  // is searched by the labels and hints of its starters alone.
  const isMeant = titleKey && matchesSearch(query, `${t(titleKey)} ${keywordsKey ? t(keywordsKey) : ''}`);
  return isMeant
    ? starters
    : starters.filter(({ labelKey, hintKey }) => matchesSearch(query, `${t(labelKey)} ${t(hintKey)}`));
}

/** Nothing without a match. */
export function Starters({ group, query }: { group: StarterGroup; query: string }) {
  const t = useTranslate();
  const builder = useBuilder();
  const add = useAddElements();
  const title = group.titleKey && t(group.titleKey);
  const found = foundStarters(group, query, t);
  if (found.length === 0) return null;

  const addStarter = ({ make, hasPlace }: Starter, at?: { x: number; y: number }) => {
    const made = make(t);
    // Falsy if the starter has no place of its own or there are no bounds; it is then added like
    // any other.
    const own = hasPlace && boundsOf(made);
    // Whole pieces of a picture never go into the row of a list.
    const besideLists = hasPlace === true;
    // A given point wins over the starter's own place.
    if (at || !own) return add(made, { followsRow: true, besideLists, ...(at && { at }) });
    // The middle of the made elements, counted from the anchor of the graphic instead of the
    // corner of the screen: x 100 and width 200 with the anchor at 50 give 100 + 100 - 50 = 150. A
    // missing anchor counts as 0, 0.
    const { x = 0, y = 0 } = builder.draft.anchor ?? {};
    add(made, { at: { x: own.x + own.w / 2 - x, y: own.y + own.h / 2 - y }, besideLists });
  };
  return (
    <PanelSection title={title}>
      <div className={`el-keys ${title ? '' : 'wide'}`}>
        {found.map((starter) => (
          <AddKey
            key={starter.id}
            id={starter.id}
            icon={starter.icon}
            label={t(starter.labelKey)}
            hint={t(starter.hintKey)}
            onAdd={(at) => void addStarter(starter, at)}
          />
        ))}
      </div>
    </PanelSection>
  );
}
