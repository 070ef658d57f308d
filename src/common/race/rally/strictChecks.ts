// Checks of a document from outside. They take nothing that they don't know, and say where it stands.
import { isWholeWithin } from '../../lib/isWholeWithin.ts';

/** Where in the document, "$.stages[2].name", and what is wrong there. */
export class DocumentError extends Error {
  /**
   * "$" alone stands for the whole document.
   */
  readonly path: string;

  constructor(path: string, message: string) {
    super(message);
    this.path = path;
  }
}

/**
 * The return type never lets callers use it after ?? and lets the compiler narrow a value after a
 * failed check.
 */
export function fail(path: string, message: string): never {
  throw new DocumentError(path, message);
}

/** A copy with these fields alone. */
export function expectPlainObject<F extends string>(
  value: unknown,
  path: string,
  fields: readonly F[],
): Partial<Record<F, unknown>> {
  // Instances of classes, dates and maps are refused by their prototype; an object without a
  // prototype is taken.
  if (typeof value !== 'object' || value === null || !isPlain(value, Object.prototype)) {
    fail(path, 'Expected a plain object.');
  }
  const copy: Partial<Record<F, unknown>> = {};
  // Symbols and keys that aren't enumerable are listed too, so they can't slip past the check of
  // names. A field that is missing is not refused here: it reads as undefined, and the caller's
  // own check decides.
  const keys = Reflect.ownKeys(value);
  const unknown = keys.some((key) => !fields.includes(key as F));
  if (unknown) fail(path, 'Unexpected field.');
  for (const key of keys) {
    // The value is taken from the descriptor, so a getter is refused without being run.
    const field = Object.getOwnPropertyDescriptor(value, key);
    if (!field || !('value' in field)) fail(path, 'Accessors are not accepted.');
    copy[key as F] = field.value;
  }
  return copy;
}

export function expectArray(value: unknown, path: string, min: number, max: number): unknown[] {
  if (!Array.isArray(value) || !isPlain(value, Array.prototype)) fail(path, 'Expected an array.');
  // Checked before the entries are walked, so an overlong array is refused without that work.
  if (value.length < min || value.length > max) fail(path, `Expected ${min} to ${max} entries.`);
  const fields = Object.getOwnPropertyDescriptors(value);
  // Array.from visits holes as well, and a hole has no descriptor of its own. Extra fields show in
  // the count below.
  const isWhole = Array.from(value, (_, index) => index).every((index) => Object.hasOwn(fields, index));
  // Its entries, and its length.
  if (!isWhole || Reflect.ownKeys(fields).length !== value.length + 1) {
    fail(path, 'Sparse arrays and extra fields are not accepted.');
  }
  // Entries come from the descriptors too, so no getter at an index runs.
  return Array.from({ length: value.length }, (_, index) => {
    const entry = fields[index];
    if (!entry || !('value' in entry)) fail(`${path}[${index}]`, 'Expected a data entry.');
    return entry.value;
  });
}

/** The same moment with three digits of a second. */
export function expectUtcTimestamp(value: unknown, path: string): string {
  // Only the form with a Z is taken, with up to three digits of a fraction; offsets such as +02:00
  // don't match.
  const parts =
    typeof value === 'string'
      ? /^(\d{4}-(\d\d)-(\d\d)T(\d\d):(\d\d):(\d\d))(?:\.(\d{1,3}))?Z$/.exec(value)
      : null;
  if (!parts) fail(path, 'Expected a UTC ISO timestamp.');
  const [, upToSecond, ...fields] = parts;
  const [month = 0, day = 0, hour = 0, minute = 0, second = 0, fraction = 0] = fields.map((field) =>
    Number(field ?? 0),
  );
  // Midnight written as 24:00:00 passes the ranges, but Date turns it into 00:00 of the next day,
  // so the comparison below refuses it.
  const isMidnight = hour === 24 && minute === 0 && second === 0 && fraction === 0;
  const isInRange =
    month >= 1 &&
    month <= 12 &&
    day >= 1 &&
    day <= 31 &&
    (hour <= 23 || isMidnight) &&
    minute <= 59 &&
    second <= 59;
  if (!isInRange) fail(path, 'Expected a valid UTC timestamp.');
  // Padded on the right, since the digits are a fraction: ".4" becomes ".400", not ".004".
  const canonical = `${upToSecond}.${(parts[7] ?? '').padEnd(3, '0')}Z`;
  const time = new Date(canonical);
  // A day that the month doesn't have becomes one of the next.
  if (Number.isNaN(time.getTime()) || time.toISOString() !== canonical) {
    fail(path, 'Expected a valid calendar date and time.');
  }
  return canonical;
}

/** Up to 80 letters, digits and ". _ : -". */
export function expectIdentifier(value: unknown, path: string): string {
  // The first character must be a letter or digit, and up to 79 more may follow.
  if (typeof value !== 'string' || !/^[A-Za-z0-9][A-Za-z0-9._:-]{0,79}$/.test(value)) {
    fail(path, 'Expected an identifier.');
  }
  return value;
}

export function expectText(value: unknown, path: string, most: number): string {
  // Empty text and control characters such as tabs and line breaks are refused. The length counts
  // UTF-16 units, so an emoji takes at least two.
  if (typeof value !== 'string' || value.length > most || !/^\P{Cc}+$/u.test(value)) {
    fail(path, `Expected 1 to ${most} characters of text.`);
  }
  return value;
}

export function expectWhole(value: unknown, path: string, max: number): number {
  if (!isWholeWithin(value, 0, max)) fail(path, `Expected a whole number from 0 to ${max}.`);
  return value;
}

/**
 * Only objects may lack a prototype. An array must have exactly Array.prototype, so one of a
 * subclass is refused.
 */
function isPlain(value: object, kind: object): boolean {
  const prototype = Object.getPrototypeOf(value);
  return prototype === kind || (prototype === null && kind === Object.prototype);
}
