/** The label of the highest step that the text is longer than, so that styles can make long texts smaller. */
export function lenBucket<L extends string>(
  text: string,
  steps: readonly number[],
  labels: readonly L[],
): L | undefined {
  const length = [...text.trim().replace(/\s+/g, ' ').normalize('NFC')].length;
  return labels[steps.findLastIndex((step) => length > step)];
}
