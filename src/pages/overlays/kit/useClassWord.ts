import equal from 'fast-deep-equal';
import { fieldFacts } from '../../core/frame/fieldFacts.ts';
import { useHideClass } from '../../core/frame/useHideClass.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { classLabel } from '../../logic/tower/classLabel.ts';
import { withDots } from './lettersWide.ts';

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
  const classes = useTopic('standings', severalClasses, equal, !isHidden) ?? none;
  return (className) => {
    const name = className?.trim() ?? '';
    if (isHidden || !(name || classes.length > 0)) return '';
    const others = classes.filter((other) => other !== name);
    return shortened(classLabel(name, t), letters, others);
  };
}

const none: readonly string[] = [];

/** None where all cars are of one. */
const severalClasses = (field: Parameters<typeof fieldFacts>[0]) => {
  const { isSingleClass, classNames } = fieldFacts(field);
  return isSingleClass ? none : classNames;
};

/** What people call a class: "GT3", "LMP2". */
const CODE = /\p{L}\d/u;

/**
 * Cut where a word ends: "GT4 Silver Pro-Am" is "GT4…", but "Porsche 911 GT3 Cup" is "911 GT3" rather than "Porsche…".
 * Beside another class that begins alike it goes by the words that only it has: here "GT3 Cup", if there is a "GT3 R", too.
 */
function shortened(text: string, letters: number, others: readonly string[]): string {
  if (text.length <= letters) return text;
  const words = text.slice(0, Math.max(0, text.lastIndexOf(' ', letters - 1))).trimEnd();
  const called = CODE.test(words) ? undefined : ownWords(text, letters, others, CODE);
  if (called) return called;
  const cut = withDots(text.slice(0, letters - 1).trimEnd());
  if (words && !others.some((other) => other.startsWith(words))) {
    // "Große…" would leave most of the room for "Große Touren…" empty.
    return CODE.test(words) || 2 * words.length >= letters ? withDots(words) : cut;
  }
  return ownWords(text, letters, others) ?? cut;
}

/** The first words in a row that have room and tell the class from all others, as many as have room. */
function ownWords(
  text: string,
  letters: number,
  others: readonly string[],
  needed = /./,
): string | undefined {
  const words = text.split(/\s+/);
  const padded = others.map((other) => ` ${other} `);
  return words
    .flatMap((_, from) =>
      words
        .slice(from)
        .map((_, more) => words.slice(from, from + more + 1).join(' '))
        .reverse(),
    )
    .find(
      (some) =>
        some.length <= letters && needed.test(some) && !padded.some((other) => other.includes(` ${some} `)),
    );
}
