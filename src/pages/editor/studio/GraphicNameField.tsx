import type { CSSProperties } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useDraft } from '../../core/ui/useDraft.ts';
import { keepsArrows } from '../../core/ui/workPlace.ts';

interface Props {
  name: string;
  /** Without it the name can only be read. */
  onRename?: (name: string) => void;
}

/** The name of what is edited, changed in place. Escape drops what was typed; a name is never empty. */
export function GraphicNameField({ name, onRename }: Props) {
  const t = useTranslate();
  const store = (text: string) => {
    const next = text.trim();
    if (!next) return false;
    if (next !== name) onRename?.(next);
    return true;
  };
  const { typed, drop, settle, field } = useDraft(store, { storedAtPauses: name });
  const shown = typed ?? name;
  return (
    <input
      className="studio-name"
      style={{ '--len': shown.length } as CSSProperties}
      aria-label={t('control.studio.bar.nameAria')}
      title={shown}
      spellCheck={false}
      readOnly={!onRename}
      value={shown}
      onFocus={(event) => onRename && event.target.select()}
      onChange={field.onChange}
      onBlur={settle}
      onKeyDown={(event) => {
        if (event.key === 'Enter') {
          if (keepsArrows()) event.currentTarget.blur();
          else {
            // Whoever came by Tab goes on to the keys beside it.
            event.preventDefault();
            settle();
          }
        }
        if (event.key !== 'Escape') return;
        event.preventDefault();
        event.stopPropagation();
        const input = event.currentTarget;
        drop();
        // Only then: leaving the field stores what is typed.
        requestAnimationFrame(() => input.blur());
      }}
    />
  );
}
