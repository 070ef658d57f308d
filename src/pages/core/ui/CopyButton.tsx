/*
 * Puts a text on the clipboard at a press and shows the outcome on the button itself. `result`
 * drives both the icon and the word, and null stands for the resting state.
 */
import './uiTexts.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button, type ButtonProps } from './Button.tsx';
import { copyText } from './copyText.ts';
import { Turns } from './Turns.tsx';
import { useBriefState } from './useBriefState.ts';

const saidMs = 1500;

interface Props extends Omit<ButtonProps, 'onClick' | 'children'> {
  text: string;
  /** In place of "Copy" and "Copied". */
  words?: readonly [copy: string, copied: string];
}

/** Copies a text, and says whether it did. */
export function CopyButton({ text, words, ...rest }: Props) {
  const t = useTranslate();
  const [result, setResult] = useBriefState<'copied' | 'failed' | null>(null, saidMs);
  // `words` replaces only these two; the failure text stays the common one.
  const [copy, copied] = words ?? [t('ui.copy'), t('ui.copied')];
  const icons = { copied: 'check', failed: 'alert-triangle' } as const;
  // `Turns` gets all three words and an index: null gives 0, copied 1, failed 2.
  return (
    <Button
      icon={result ? icons[result] : 'copy'}
      onClick={async () => setResult((await copyText(text)) ? 'copied' : 'failed')}
      {...rest}
    >
      <Turns words={[copy, copied, t('ui.copyFailed')]} now={result ? { copied: 1, failed: 2 }[result] : 0} />
    </Button>
  );
}
