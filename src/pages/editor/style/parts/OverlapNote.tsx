/*
 * Lists the other parts found at the pressed place as buttons, and hands the chosen one to onJump.
 * It keeps no state: the caller supplies the stack and decides what a jump does.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import './partTexts.ts';
import './parts.css';

interface Props {
  slot: SurfaceSlot;
  /** All parts at the place that was pressed. */
  stack: readonly SurfaceSlot[] | undefined;
  onJump: (slot: SurfaceSlot) => void;
}

/** Leads to what lies behind the part, or on it. */
export function OverlapNote({ slot, stack = [], onJump }: Props) {
  const t = useTranslate();
  // The stack may hold the current part too, so it is dropped by id. A stack of just that part, or
  // none, renders nothing.
  const others = stack.filter(({ id }) => id !== slot.id);
  if (others.length === 0) return null;
  return (
    <p className="ui-section-hint">
      {t('control.te.slot.overlapNote')}{' '}
      {others.map((other, index) => {
        const part = t(other.labelKey);
        return (
          <span key={other.id}>
            {index > 0 && ' · '}
            <button
              type="button"
              className="pt-jump"
              title={t('control.te.slot.jumpTo', { part })}
              onClick={() => onJump(other)}
            >
              {part}
            </button>
          </span>
        );
      })}
    </p>
  );
}
