// Where a text breaks when it takes several lines.

interface Measured {
  readonly px: number;
  readonly letters: number;
}

/** What stays together in a line. */
export interface LinePart {
  readonly word: Measured;
  readonly withBlank: Measured;
  /** A line begins with it, whatever room there is. */
  readonly begins: boolean;
}

/** Where a browser breaks a line: after blanks, and after hyphens within a name. */
const breaks = /(?<=\s|-(?=\p{L}))/u;

export function linePartsOf(text: string, widthOf: (words: string) => number): readonly LinePart[] {
  const measure = (words: string) => ({ px: widthOf(words), letters: [...words].length });
  return text.split('\n').flatMap((line) =>
    line.split(breaks).map((part, index) => ({
      word: measure(part.trimEnd()),
      withBlank: measure(part),
      begins: index === 0,
    })),
  );
}

/** How wide the lines are in that room, px. A word that is longer than a line stands alone on it. */
export function breakLines(
  parts: readonly LinePart[],
  room: number,
  { scale = 1, spacing = 0 } = {},
): readonly number[] {
  const widthOf = ({ px, letters }: Measured) => px * scale + spacing * letters;
  const widths: number[] = [];
  let used = 0;
  for (const { word, withBlank, begins } of parts) {
    const end = used + widthOf(word);
    if (begins || (used > 0 && end > room)) {
      used = 0;
      widths.push(widthOf(word));
    } else widths[widths.length - 1] = end;
    used += widthOf(withBlank);
  }
  return widths;
}
