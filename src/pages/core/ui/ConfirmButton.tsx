import './uiTexts.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button, type ButtonProps } from './Button.tsx';
import { Turns } from './Turns.tsx';
import { useBriefState } from './useBriefState.ts';

const holdMs = 3000;

interface Props extends Omit<ButtonProps, 'onClick' | 'children' | 'on'> {
  /** "Reset". */
  words: string;
  /** "Press again to reset", where "Press again" doesn't do. */
  sureWords?: string;
  onConfirm: () => void;
}

/** A grave step: only a second press within three seconds takes it. */
export function ConfirmButton({ words, sureWords, onConfirm, className = '', ...rest }: Props) {
  const t = useTranslate();
  const [sure, setSure] = useBriefState(false, holdMs);
  return (
    <Button
      kind="warn"
      className={`${className} ${sure ? 'sure' : ''}`}
      onClick={() => {
        setSure(!sure);
        if (sure) onConfirm();
      }}
      onBlur={() => setSure(false)}
      {...rest}
    >
      <Turns words={[words, sureWords ?? t('ui.sure')]} now={sure ? 1 : 0} />
    </Button>
  );
}
