import './patience.ts';
import { afterEach, vi } from 'vitest';

// Test files share one process: fake timers left on would stop the next file.
afterEach(() => {
  vi.useRealTimers();
});
