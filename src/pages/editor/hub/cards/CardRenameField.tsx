import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  name: string;
  /** Once: the typed name, or null when it was given up. */
  onDone: (name: string | null) => void;
}

/** In place of the name on a card. */
export function CardRenameField({ name, onDone }: Props) {
  const t = useTranslate();
  const [typed, type] = useState(name);
  const input = useRef<HTMLInputElement>(null);
  const isDone = useRef(false);
  useLayoutEffect(() => input.current?.select(), []);
  const finish = (next: string | null) => {
    if (isDone.current) return;
    isDone.current = true;
    onDone(next);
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
      onBlur={() => finish(typed)}
      onKeyDown={(event) => {
        // The arrows belong to the letters here, not to the cards around.
        event.stopPropagation();
        if (event.key === 'Enter') finish(typed);
        if (event.key === 'Escape') finish(null);
      }}
    />
  );
}
