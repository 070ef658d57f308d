import { useEffect } from 'react';
import { addTexts } from '../texts/translate.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { useTheme } from '../theme/useTheme.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** Marks the page as one of the operator's, dark or light as he has chosen. */
export function useControlPage(): void {
  const { controlMode } = useTheme().theme;
  useEffect(() => {
    document.body.classList.add('control');
    return () => document.body.classList.remove('control');
  }, []);
  useEffect(() => {
    document.body.classList.toggle('light', controlMode === 'light');
  }, [controlMode]);
  const t = useTranslate();
  useEffect(() => {
    // The service asks with these words before the last window closes in the middle of a show.
    const words = ['title', 'message', 'detail', 'stay', 'leave'].map((word) => [
      word,
      t(`control.endShow.${word}`),
    ]);
    Object.assign(window, { __qorEndShowPrompt: Object.fromEntries(words) });
  }, [t]);
}
