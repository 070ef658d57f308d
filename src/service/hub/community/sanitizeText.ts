/** What somebody typed, without control characters and needless blanks. Anything but a text counts as an empty one. */
export function sanitizeText(value: unknown, multiline = false): string {
  if (typeof value !== 'string') return '';
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what goes.
  const text = value.replace(/\r\n?/g, '\n').replace(/[\u0000-\u0009\u000b-\u001f\u007f-\u009f]/g, ' ');
  if (!multiline) return text.replace(/\s+/g, ' ').trim();
  const lines = text.split('\n').map((line) => line.replace(/\s+/g, ' ').trim());
  return lines
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
