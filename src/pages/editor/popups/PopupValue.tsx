import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import { bindingFor } from './popupEdits.ts';

interface Props {
  label: string;
  popup: GraphicTrigger;
  binding: DataBinding;
  onPick: (binding: DataBinding) => void;
}

/** A value that a popup reads. Popups for each car read it of the car that it is about, which nobody has to choose. */
export function PopupValue({ label, popup: { scope }, binding, onPick }: Props) {
  return (
    <BindingPicker
      label={label}
      binding={bindingFor('session', binding)}
      onPick={(picked) => onPick(bindingFor(scope, picked.binding))}
    />
  );
}
