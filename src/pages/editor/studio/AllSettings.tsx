import { lazyPage } from '../../core/page/lazyPage.ts';
import { activeElement } from '../doc/elements.ts';
import { useGraphic } from '../graphic/builder.ts';
import { inspectorSections } from './sections.ts';

/** All settings of what is selected. */
export function AllSettings() {
  const selected = useGraphic((draft, { selection }) => ({
    elements: selection.ids.flatMap((id) => activeElement(draft, { ...selection, ids: [id] }) ?? []),
    inRow: selection.listId !== undefined,
  }));
  return inspectorSections
    .filter(({ shows }) => shows(selected))
    .map(({ id, load }) => {
      const Section = lazyPage(load);
      return <Section key={id} />;
    });
}
