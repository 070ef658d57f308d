import { useRef } from 'react';
import { Button, type ButtonProps } from './Button.tsx';

interface Props extends Omit<ButtonProps, 'onClick'> {
  /** Which files are offered: "image/*", ".csv". */
  accept: string;
  /** Several at once. */
  multiple?: boolean;
  onPick: (files: readonly [File, ...File[]]) => void;
}

/** A key that asks for files. */
export function FileButton({ accept, multiple, onPick, ...button }: Props) {
  const input = useRef<HTMLInputElement>(null);
  return (
    <>
      <Button {...button} onClick={() => input.current?.click()} />
      <input
        ref={input}
        hidden
        type="file"
        accept={accept}
        multiple={multiple}
        onChange={({ target }) => {
          const [first, ...rest] = target.files ?? [];
          if (first) onPick([first, ...rest]);
          // The same file can be chosen again.
          target.value = '';
        }}
      />
    </>
  );
}
