import type { Point } from '#common/document/format/style.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { carries } from '../graphic/carried.ts';

interface Props {
  id: string;
  icon: IconName;
  label: string;
  /** Why it can't be added, or what it is. */
  hint?: string | undefined;
  disabled?: boolean;
  /** `at`: where it was let go on the canvas; none for a press. */
  onAdd: (at?: Point) => void;
}

/** Adds something to the graphic: by a press, or where it is dragged to. */
export function AddKey({ id, icon, label, hint = label, disabled = false, onAdd }: Props) {
  return (
    <Button
      className="el-key"
      data-add={id}
      icon={icon}
      title={hint}
      disabled={disabled}
      onClick={() => onAdd()}
      {...(!disabled && carries(id, onAdd))}
    >
      <span>{label}</span>
    </Button>
  );
}
