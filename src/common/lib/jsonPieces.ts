/** Characters. */
const PIECE = 64 * 1024;
/** Deep enough to reach the pictures in a list of graphics; what lies below is written in one go. */
const LEVELS = 6;
/** Pictures as text, which are most of what is large: they are the same in JSON. */
const PLAIN = /^[\w+/=:;,.-]*$/;

/** The JSON of a value, piece by piece: made in one go, a large one would hold up the running show. */
export function* jsonPieces(value: unknown): Generator<string> {
  let piece = '';
  for (const part of jsonParts(value, LEVELS)) {
    piece += part;
    if (piece.length < PIECE) continue;
    yield piece;
    piece = '';
  }
  if (piece) yield piece;
}

/** How many characters the JSON has. */
export function jsonLength(value: unknown): number {
  let length = 0;
  for (const part of jsonParts(value, LEVELS)) length += part.length;
  return length;
}

function* jsonParts(value: unknown, levels: number): Generator<string> {
  if (typeof value === 'string' && value.length > PIECE) {
    yield '"';
    for (let at = 0; at < value.length; at += PIECE) {
      const text = value.slice(at, at + PIECE);
      yield PLAIN.test(text) ? text : JSON.stringify(text).slice(1, -1);
    }
    yield '"';
    // Dates and the like have a form of their own.
  } else if (levels === 0 || typeof value !== 'object' || value === null || 'toJSON' in value) {
    yield JSON.stringify(value) ?? 'null';
  } else if (Array.isArray(value)) {
    yield '[';
    for (const [index, item] of value.entries()) {
      if (index > 0) yield ',';
      yield* jsonParts(item, levels - 1);
    }
    yield ']';
  } else {
    let before = '{';
    for (const [key, item] of Object.entries(value)) {
      if (item === undefined) continue;
      yield `${before}${JSON.stringify(key)}:`;
      yield* jsonParts(item, levels - 1);
      before = ',';
    }
    yield before === '{' ? '{}' : '}';
  }
}
