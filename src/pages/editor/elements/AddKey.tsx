import type { Point } from '#common/document/format/style.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { carries } from '../graphic/carried.ts';
import { IconDrawing } from '../media/IconDrawing.tsx';

interface Props {
  id: string;
  icon: IconName;
  /** In place of the icon: what it adds, by the name of the drawing. */
  drawing?: string | undefined;
  label: string;
  /** Why it can't be added, or what it is. */
  hint?: string | undefined;
  disabled?: boolean;
  /** `at`: where it was let go on the canvas; none for a press. */
  onAdd: (at?: Point) => void;
}

/** Adds something to the graphic: by a press, or where it is dragged to. Under the pointer, the canvas shows it. */
export function AddKey({ id, icon, drawing, label, hint = label, disabled = false, onAdd }: Props) {
  const { bind } = useTriedChoices<true>(() => onAdd(), true);
  return (
    <Button
      className="el-key"
      data-add={id}
      {...(!drawing && { icon })}
      title={hint}
      disabled={disabled}
      {...bind(true, label, id)}
      {...(!disabled && carries(id, onAdd, { isTried: true }))}
    >
      {drawing && <IconDrawing name={drawing} />}
      <span>{label}</span>
    </Button>
  );
}
