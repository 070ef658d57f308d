import { pressedWith } from '../doc/groups.ts';
import type { BuilderController } from '../graphic/builder.ts';

interface Pressed {
  /** It was selected before; a drag takes the others along. */
  readonly wasSelected: boolean;
  /** If it was a mere press, these alone are meant. */
  readonly narrowsTo?: readonly string[];
}

/** A press on an element of the graphic, or of the row of a list. `adds`: to what is selected, or takes it out. */
export function selectPressed(
  builder: BuilderController,
  id: string,
  adds: boolean,
  listId?: string,
): Pressed {
  const { selection } = builder.get();
  const selected = selection.listId === listId ? selection.ids : [];
  const wasSelected = selected.includes(id);
  const meant = pressedWith(builder.draft, { ids: selected }, id);
  const others = selected.filter((one) => !meant.includes(one));
  if (adds) builder.select(wasSelected ? others : [...others, ...meant], listId);
  // The pressed one leads.
  else builder.select(wasSelected ? [...selected.filter((one) => one !== id), id] : meant, listId);
  return { wasSelected, ...(wasSelected && !adds && others.length > 0 && { narrowsTo: meant }) };
}
