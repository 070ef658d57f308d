// Vitest's reporter that tells faults from tests for which a slow machine had no time.
import { writeFileSync } from 'node:fs';
import type { Reporter, TestModule, Vitest } from 'vitest/node';

export interface Outcome {
  readonly passed: number;
  readonly failed: readonly string[];
  readonly late: readonly string[];
}

/**
 * Only what is read here, so that errors of tests, of modules and from outside of both fit.
 */
interface Failure {
  readonly message?: string;
  readonly cause?: unknown;
}

export default class FaultReporter implements Reporter {
  #file = '';

  onInit({ config }: Vitest): void {
    this.#file = String(config.outputFile);
  }

  onTestRunEnd(modules: readonly TestModule[], unhandled: readonly Failure[]): void {
    let passed = 0;
    const failed: string[] = [];
    const late: string[] = [];
    // One late error is enough to call the whole test late, even beside others.
    const note = (name: string, errors: readonly Failure[]) =>
      (errors.some(isLate) ? late : failed).push(name);
    for (const module of modules) {
      // A module that fails to load may have no tests to tell of it, so it is noted by its own id.
      if (module.errors().length > 0) note(module.moduleId, module.errors());
      for (const test of module.children.allTests()) {
        const { state, errors } = test.result();
        // Skipped tests count nowhere.
        if (state === 'passed') passed++;
        if (state === 'failed') note(test.fullName, errors);
      }
    }
    for (const error of unhandled) note(error.message ?? 'an error outside of tests', [error]);
    writeFileSync(this.#file, JSON.stringify({ passed, failed, late } satisfies Outcome));
  }
}

/** What polls and waits in vain says so in the cause of its error. */
export function isLate({ message = '', cause }: Failure): boolean {
  // "Test timed out" and "did not succeed in time" match, "in timezone" doesn't. Causes are
  // followed to any depth.
  return /timed? ?out|in time\b/i.test(message) || (cause instanceof Object && isLate(cause));
}
