/** Ends a check from anywhere within it; caught where the check began. `found`: what was seen, for the operator. */
export class Refusal extends Error {
  readonly found: object | undefined;

  constructor(code: string, found?: object) {
    super(code);
    this.found = found;
  }
}

/** What the check answers, or the first thing that was wrong. Other errors go on. */
export async function refusalOf<T extends object>(
  check: () => T | Promise<T>,
): Promise<({ ok: true } & T) | { ok: false; error: string; found?: object }> {
  try {
    return { ok: true, ...(await check()) };
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return { ok: false, error: error.message, ...(error.found && { found: error.found }) };
  }
}
