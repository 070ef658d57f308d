/**
 * Reads a list of transform functions from left to right and multiplies them into one matrix.
 * Names, the count of numbers and the text between the functions are all checked, so one bad part
 * makes the whole list null. Missing or blank text gives the identity matrix.
 */
const RADIANS = Math.PI / 180;

/** How many numbers each may have. */
const functions: Readonly<Record<string, readonly number[]>> = {
  matrix: [6],
  translate: [1, 2],
  scale: [1, 2],
  rotate: [1, 3],
  skewX: [1],
  skewY: [1],
};

/** What a `transform` does to each point; null when any part of it can't be read. */
export function parseTransformList(text: string | null): DOMMatrix | null {
  let matrix = new DOMMatrix();
  const whole = text ?? '';
  let end = 0;
  const isBlank = (from: number, to?: number) => /^[\s,]*$/.test(whole.slice(from, to));
  for (const match of whole.matchAll(/(\w+)\s*\(([^()]*)\)/g)) {
    const [step, name = '', list = ''] = match;
    if (!isBlank(end, match.index)) return null;
    end = match.index + step.length;
    const numbers = (list.match(/[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/gi) ?? []).map(Number);
    if (!functions[name]?.includes(numbers.length) || !numbers.every(Number.isFinite)) return null;
    // Multiplying on the right lets the last function act on a point first: "translate(10)
    // scale(2)" takes x = 1 to 12, not 22.
    matrix = matrix.multiply(matrixOf(name, numbers));
  }
  return isBlank(end) ? matrix : null;
}

function matrixOf(name: string, numbers: readonly number[]): DOMMatrix {
  const [first = 0, second, third = 0] = numbers;
  if (name === 'matrix') return new DOMMatrix([...numbers]);
  if (name === 'translate') return new DOMMatrix().translate(first, second ?? 0);
  if (name === 'scale') return new DOMMatrix().scale(first, second ?? first);
  if (name === 'skewX') return new DOMMatrix([1, 0, Math.tan(first * RADIANS), 1, 0, 0]);
  if (name === 'skewY') return new DOMMatrix([1, Math.tan(first * RADIANS), 0, 1, 0, 0]);
  // Only rotate is left here. Its optional centre is moved to the origin, turned and moved back;
  // without one the shifts are 0.
  const x = second ?? 0;
  return new DOMMatrix().translate(x, third).rotate(first).translate(-x, -third);
}
