import svgPath from 'svgpath';

/** Whether a vector can draw the text. Browsers draw broken paths up to the fault, and tell nobody. */
export function isPathData(data: unknown): data is string {
  if (typeof data !== 'string') return false;
  const { segments, err } = svgPath(data) as unknown as { segments: readonly unknown[]; err: string };
  return !err && segments.length > 0;
}
