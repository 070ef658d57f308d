import svgPath from 'svgpath';

/** Whether a vector can draw the text. Browsers draw broken paths up to the fault, and tell nobody. */
export function isPathData(data: unknown): data is string {
  // The library knows a curve that no browser draws.
  if (typeof data !== 'string' || /r/i.test(data)) return false;
  const { segments, err } = svgPath(data) as unknown as { segments: readonly unknown[]; err: string };
  return !err && segments.length > 0;
}
