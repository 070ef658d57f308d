/** Longer than any place in a race: "DNF". */
const WORD_LETTERS = 3;

/** The place of a car, or the word that stands for it, set so that it fits. */
export function PositionText({ text }: { text: string }) {
  return <b className={text.length >= WORD_LETTERS ? 'is-word' : undefined}>{text}</b>;
}
