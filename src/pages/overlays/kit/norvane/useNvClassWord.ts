import { type ClassWord, LETTERS_BY_NAME, useClassWord } from '../useClassWord.ts';

/** The words of this league are fixed, also that for cars of no class. */
export function useNvClassWord(): ClassWord {
  const classWord = useClassWord(LETTERS_BY_NAME);
  return (className) => {
    const word = classWord(className);
    return word && (className?.trim() ? word : 'Others');
  };
}
