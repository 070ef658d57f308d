import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  name: string;
  /** Once: the typed name, or null when it was given up. `byKey`: the keyboard is still here. */
  onDone: (name: string | null, byKey: boolean) => void;
}

/** In place of the name on a card. */
export function CardRenameField({ name, onDone }: Props) {
  const t = useTranslate();
  const [typed, type] = useState(name);
  const input = useRef<HTMLInputElement>(null);
  const isDone = useRef(false);
  useLayoutEffect(() => input.current?.select(), []);
  const finish = (next: string | null, byKey: boolean) => {
    if (isDone.current) return;
    isDone.current = true;
    onDone(next, byKey);
  };
  return (
    <TextField
      ref={input}
      size="s"
      wide
      label={t('control.studio.card.renameAria', { name })}
      value={typed}
      onChange={type}
      spellCheck={false}
      onBlur={() => finish(typed, false)}
      onKeyDown={(event) => {
        // The arrows belong to the letters here, not to the cards around.
        event.stopPropagation();
        if (event.key === 'Enter') {
          // Else it would press whatever has the focus next.
          event.preventDefault();
          finish(typed, true);
        }
        if (event.key === 'Escape') finish(null, true);
      }}
    />
  );
}
