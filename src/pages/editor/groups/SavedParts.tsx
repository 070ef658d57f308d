import { useBuilder } from '../graphic/builder.ts';
import { SavedGroups } from './SavedGroups.tsx';
import './groupTexts.ts';

/** What was kept from other graphics, to be used in this one. */
export function SavedParts() {
  const builder = useBuilder();
  return <SavedGroups opens apply={(edit, mark) => builder.change(edit, mark)} />;
}
