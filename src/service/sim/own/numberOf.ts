/** A number below 20,000, the same for the same name: for simulators that name their cars and tracks only. */
export function numberOf(name: string): number {
  let number = 0;
  for (const letter of name) number = (number * 31 + (letter.codePointAt(0) ?? 0)) % 19_997;
  return number;
}
