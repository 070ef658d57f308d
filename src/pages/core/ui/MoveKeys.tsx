import { Button } from './Button.tsx';

interface Props {
  upLabel: string;
  downLabel: string;
  /** None for the first one. */
  onUp: (() => void) | undefined;
  /** None for the last one. */
  onDown: (() => void) | undefined;
}

/** Moves an entry of a list by one place. */
export function MoveKeys({ upLabel, downLabel, onUp, onDown }: Props) {
  return (
    <>
      <Button kind="quiet" size="s" icon="arrow-up" label={upLabel} disabled={!onUp} onClick={onUp} />
      <Button kind="quiet" size="s" icon="arrow-down" label={downLabel} disabled={!onDown} onClick={onDown} />
    </>
  );
}
