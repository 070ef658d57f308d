import { fieldFacts } from '../../core/frame/fieldFacts.ts';
import { useHideClass } from '../../core/frame/useHideClass.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { classLabel } from '../../logic/tower/classLabel.ts';

/** Letters of "Porsche 911 GT3 Cup (992)", and a few more. */
const MOST_LETTERS = 28;
/** Beside a driver's name, which comes first: "Hypercar" whole. */
export const LETTERS_BY_NAME = 8;

export type ClassWord = (className: string | null | undefined) => string;

/**
 * The class as viewers read it: cars of no class beside others that have one are "Others". Empty where classes aren't
 * shown, or the field has only one without a name.
 */
export function useClassWord(letters = MOST_LETTERS): ClassWord {
  const t = useTranslate();
  const isHidden = useHideClass();
  const hasSeveral = useTopic('standings', isMixed, Object.is, !isHidden) ?? false;
  return (className) => {
    const name = className?.trim() ?? '';
    if (isHidden || !(name || hasSeveral)) return '';
    return shortened(classLabel(name, t), letters);
  };
}

const isMixed = (field: Parameters<typeof fieldFacts>[0]) =>
  field.cars.length > 0 && !fieldFacts(field).isSingleClass;

/** Cut where a word ends: "GT4 Silver Pro-Am" is "GT4…". */
function shortened(text: string, letters: number): string {
  if (text.length <= letters) return text;
  const end = text.lastIndexOf(' ', letters - 1);
  return `${text.slice(0, end > 0 ? end : letters - 1).trimEnd()}…`;
}
