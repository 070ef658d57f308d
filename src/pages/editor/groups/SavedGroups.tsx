/*
 * Offers the user's saved group templates for insertion into the current graphic, with a search by
 * name. The list comes from the shared template store, which is loaded on mount if it isn't ready.
 * Each button is bound to a preview: trying a group rehearses the paste on the builder, while
 * choosing it goes through the caller's `apply` and then reveals what came in. Both build their
 * edit with the same `paste`, so what is tried and what is inserted follow the same rules.
 */
import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Fold } from '../../core/ui/Fold.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { pasteGroup } from '../doc/groups.ts';
import { useBuilder } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { returnToCanvas } from '../graphic/canvasRegion.ts';
import { myTemplates, reloadTemplates, templateKind } from '../graphic/myTemplates.ts';
import { revealSelected } from '../graphic/useAddElements.ts';
import { useStore } from '../state/store.ts';
import type { Apply } from './GroupCard.tsx';

/** Groups that were kept for other graphics. */
export function SavedGroups({ apply, opens = false }: { apply: Apply; opens?: boolean }) {
  const t = useTranslate();
  const builder = useBuilder();
  // Only templates with exactly one group count: a template of the right kind with none or with
  // two is left out. The number in the title is taken from this list, before the search narrows
  // it.
  const saved = useStore(myTemplates, ({ own }) =>
    own.filter((template) => templateKind(template) === 'group' && template.def.groups?.length === 1),
  );
  const [search, setSearch] = useState('');
  // Runs once on mount. Nothing waits for the answer here: the list above follows the store and
  // fills when the templates arrive.
  useEffect(() => {
    if (myTemplates.get().state !== 'ready') void reloadTemplates();
  }, []);
  // Selection and canvas place are read at each call, not while rendering, so a group goes to the
  // list and the spot that are current when it is tried or chosen.
  const paste = (def: GraphicDoc) => pasteGroup(def, builder.get().selection.listId, canvasPlace.get());
  const { bind } = useChoicePreview<GraphicDoc>({
    onApply: (def) => {
      // Revealing makes sense only when something was pasted; after a refused edit the selection
      // is still the old one.
      if (apply(paste(def))) revealSelected(builder);
    },
    // A missing `def` is handed on as it is, in place of a function. The rehearsal changes the
    // builder directly instead of calling `apply`, so merely trying a group sets no message in the
    // section around.
    onTry: (def) => builder.rehearse(def && (() => builder.change(paste(def)))),
  });
  const found = saved.filter(({ name }) => matchesSearch(search, name));
  // With nothing saved there is no search field, only a hint. A search without a match keeps the
  // field, so the words can be changed, but `picks` turns false as there is nothing to pick.
  return (
    <Fold title={t('control.builder.groups.savedGroupsSummary')} note={String(saved.length)} opens={opens}>
      {saved.length === 0 ? (
        <p className="ui-section-hint">{t('control.builder.groups.noneSaved')}</p>
      ) : (
        <>
          <p className="ui-section-hint">{t('control.builder.groups.savedGroupsHelp')}</p>
          <SearchField
            label={t('control.builder.groups.searchPlaceholder')}
            value={search}
            onChange={setSearch}
            wide
            picks={found.length > 0}
            onPicked={returnToCanvas}
          />
          <div className="gr-saved">
            {found.map(({ id, name, def }) => (
              <Button
                key={id}
                size="s"
                icon="plus"
                aria-label={t('control.builder.groups.insert', { name })}
                {...bind(def, name, id)}
              >
                {name}
              </Button>
            ))}
          </div>
        </>
      )}
    </Fold>
  );
}
