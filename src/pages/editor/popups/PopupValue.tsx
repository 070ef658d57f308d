import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { triggerName } from '../doc/triggerProblems.ts';
import { notify } from '../state/notice.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import { bindingFor } from './popupEdits.ts';

interface Props {
  label: string;
  popup: GraphicTrigger;
  binding: DataBinding;
  /** It fires the popup. Where each car has its own, it has to be a value of cars. */
  isSource?: boolean;
  onPick: (binding: DataBinding) => void;
}

/** A value that a popup reads. Popups for each car read it of the car that it is about, which nobody has to choose. */
export function PopupValue({ label, popup: { id, scope }, binding, isSource = false, onPick }: Props) {
  const isOfCar = scope === 'car';
  return (
    <BindingPicker
      label={label}
      binding={bindingFor('session', binding)}
      onPick={(picked) => {
        if (isOfCar && isSource && picked.binding.scope !== 'car')
          notify('control.builder.validate.triggerSourceCar', { id: triggerName(id) });
        else onPick(isOfCar ? bindingFor('car', picked.binding) : picked.binding);
      }}
    />
  );
}
