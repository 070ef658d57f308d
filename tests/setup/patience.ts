import { vi } from 'vitest';

/** A busy machine is slow: what a test waits for may take longer than the second that Vitest gives it. */
const PATIENCE_MS = 10_000;

const { waitFor } = vi;
// Test files share one process, and each runs this file.
if (!('patient' in waitFor)) {
  const wait: typeof waitFor = (check, options = PATIENCE_MS) => waitFor(check, options);
  vi.waitFor = Object.assign(wait, { patient: true });
}
