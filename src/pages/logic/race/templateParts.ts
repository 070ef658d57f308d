/** "go" counts down, "sep" and "brk" part two statements, "cut" stands between a number and its total. */
export interface TextPart {
  kind: 'text' | 'num' | 'go' | 'sep' | 'brk' | 'cut';
  text: string;
}

type Values = Readonly<Record<string, string | number | null | undefined>>;

/** Numbers and the totals they are counted against. */
const cutPairs = new Set(['lap/total', 'lapInStage/stageLen']);

/** The template cut up for styling: "LAP {lap}/{total}". A placeholder without a value stays as it is. */
export function templateParts(template: string, values: Values, countdownKey = ''): TextPart[] {
  // Literals at even places, the names of placeholders between them.
  const pieces = template.split(/\{(\w+)\}/);
  const parts = pieces.flatMap((piece, index): TextPart[] => {
    if (index % 2 === 0) {
      const pair = [pieces[index - 1], pieces[index + 1]];
      const isCut = cutPairs.has(pair.join('/')) && pair.every((key) => key && values[key] != null);
      return isCut ? [{ kind: 'cut', text: piece }] : literalParts(piece);
    }
    const value = values[piece];
    if (value == null) return [{ kind: 'text', text: `{${piece}}` }];
    return [{ kind: piece === countdownKey ? 'go' : 'num', text: String(value) }];
  });
  return merged(parts);
}

export function partsText(parts: readonly TextPart[]): string {
  return parts.map(({ text }) => text).join('');
}

function literalParts(literal: string): TextPart[] {
  return literal.split(/(\s*\|\s*| - )/).map((text, index) => {
    if (index % 2 === 0) return { kind: 'text', text };
    return text === ' - ' ? { kind: 'sep', text } : { kind: 'brk', text: ' | ' };
  });
}

function merged(parts: readonly TextPart[]): TextPart[] {
  const result: TextPart[] = [];
  for (const part of parts) {
    const last = result.at(-1);
    if (part.text === '') continue;
    if (last?.kind === 'text' && part.kind === 'text') last.text += part.text;
    else result.push({ ...part });
  }
  return result;
}
