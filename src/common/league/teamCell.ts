/** What a table says of a team: "–" and "n/a" stand for none. */
export function teamCell(text: string): string {
  return /^\s*([-–—]+|n\/a)\s*$/i.test(text) ? '' : text;
}
