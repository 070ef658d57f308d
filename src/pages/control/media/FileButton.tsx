/*
 * Puts a hidden file input behind a styled button and hands the one chosen file to the caller.
 */
import { type ReactNode, useRef } from 'react';
import { Button } from '../../core/ui/Button.tsx';

interface Props {
  accept: string;
  busy?: boolean;
  onFile: (file: File) => void;
  children: ReactNode;
}

export function FileButton({ accept, busy = false, onFile, children }: Props) {
  const input = useRef<HTMLInputElement>(null);
  return (
    <>
      <Button size="s" icon="upload" busy={busy} onClick={() => input.current?.click()}>
        {children}
      </Button>
      <input
        ref={input}
        hidden
        type="file"
        accept={accept}
        onChange={({ target }) => {
          // Must be read before the value is cleared, because clearing also empties the input's
          // file list; undefined when no file was chosen.
          const file = target.files?.[0];
          // The same file can be chosen again.
          target.value = '';
          if (file) onFile(file);
        }}
      />
    </>
  );
}
