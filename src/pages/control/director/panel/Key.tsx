import { sendDirectorCommand } from '../../../core/lib/sendDirectorCommand.ts';
import { Button, type ButtonProps } from '../../../core/ui/Button.tsx';

interface Props extends ButtonProps {
  /** What it asks of the simulator; absent for a key that does more. */
  command?: string;
  params?: Parameters<typeof sendDirectorCommand>[1];
}

/** One key of the director's panel. */
export function Key({ command, params, onClick, className = '', ...rest }: Props) {
  return (
    <Button
      className={`dir-key ${className}`}
      onClick={(event) => {
        if (command) sendDirectorCommand(command, params);
        onClick?.(event);
      }}
      {...rest}
    />
  );
}
