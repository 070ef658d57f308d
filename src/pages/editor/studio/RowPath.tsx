/*
 * Names the one selected element behind a link to the list it belongs to; pressing the link
 * selects that list by its id.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useElementName } from '../values/useElementName.ts';

/** From an element of a list's row back to the list. */
export function RowPath() {
  const t = useTranslate();
  const nameOf = useElementName();
  const builder = useBuilder();
  const listId = useGraphic((_, { selection }) => selection.listId);
  const [element, ...others] = useSelected().elements;
  // The path needs exactly one element and a list in the selection. Once the link has selected the
  // list itself, the selection has no listId any more and the path goes.
  if (!element || others.length > 0 || listId === undefined) return null;
  return (
    <p className="studio-path">
      <button type="button" className="studio-link" onClick={() => builder.select([listId])}>
        {t('control.builder.rowEdit.repeater')}
      </button>
      <Icon name="chevron-right" size={12} />
      <span className="ui-cut">{nameOf(element)}</span>
    </p>
  );
}
