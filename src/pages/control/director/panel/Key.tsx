import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { Button, type ButtonProps } from '../../../core/ui/Button.tsx';
import { tipWithKey } from '../hotkeys/bindings.ts';

interface Props extends ButtonProps {
  /** What it asks of the simulator; absent for a key that does more. */
  command?: string;
  params?: Parameters<typeof sendDirectorCommand>[1];
  /** Id of the command that does the same; the tip names its key. */
  hotkey?: string;
}

/** One key of the director's panel. */
export function Key({ command, params, hotkey, title, onClick, className = '', ...rest }: Props) {
  const tip = useSceneValue((config) => (title && hotkey ? tipWithKey(title, config, hotkey) : title));
  return (
    <Button
      className={`dir-key ${className}`}
      title={tip}
      onClick={(event) => {
        if (command) sendDirectorCommand(command, params);
        onClick?.(event);
      }}
      {...rest}
    />
  );
}
