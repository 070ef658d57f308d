import './uiTexts.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button, type ButtonProps } from './Button.tsx';
import { Turns } from './Turns.tsx';
import { useBriefState } from './useBriefState.ts';

const holdMs = 3000;

interface Props extends Omit<ButtonProps, 'onClick' | 'children' | 'on'> {
  /** "Reset". Without it, a button with an icon says something only once it is pressed. */
  words?: string;
  /** "Press again to reset", where "Press again" doesn't do. */
  sureWords?: string;
  onConfirm: () => void;
}

/** A grave step: only a second press within three seconds takes it. */
export function ConfirmButton({ words, sureWords, onConfirm, label, className = '', ...rest }: Props) {
  const t = useTranslate();
  const [sure, setSure] = useBriefState(false, holdMs);
  const again = sureWords ?? t('ui.sure');
  return (
    <Button
      kind="warn"
      label={sure ? undefined : label}
      className={`${className} ${sure ? 'sure' : ''}`}
      onClick={() => {
        setSure(!sure);
        if (sure) onConfirm();
      }}
      onBlur={() => setSure(false)}
      {...rest}
    >
      {words !== undefined ? <Turns words={[words, again]} now={sure ? 1 : 0} /> : sure && again}
    </Button>
  );
}
