import { type CSSProperties, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { keepsArrows } from '../../core/ui/workPlace.ts';

interface Props {
  name: string;
  /** Without it the name can only be read. */
  onRename?: (name: string) => void;
}

/** The name of what is edited, changed in place. Escape drops what was typed; a name is never empty. */
export function GraphicNameField({ name, onRename }: Props) {
  const t = useTranslate();
  const [typed, setTyped] = useState<string | null>(null);
  const shown = typed ?? name;
  const leave = () => {
    const next = typed?.trim();
    setTyped(null);
    if (next && next !== name) onRename?.(next);
  };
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
      onChange={(event) => setTyped(event.target.value)}
      onBlur={leave}
      onKeyDown={(event) => {
        if (event.key === 'Enter') {
          if (keepsArrows()) event.currentTarget.blur();
          else {
            // Whoever came by Tab goes on to the keys beside it.
            event.preventDefault();
            leave();
          }
        }
        if (event.key !== 'Escape') return;
        event.preventDefault();
        event.stopPropagation();
        const field = event.currentTarget;
        setTyped(null);
        // Only then: leaving the field stores what is typed.
        requestAnimationFrame(() => field.blur());
      }}
    />
  );
}
