import './patience.ts';
import { afterEach, vi } from 'vitest';
import { clearShown } from './show.tsx';

afterEach(() => {
  clearShown();
  vi.useRealTimers();
  document.body.replaceChildren();
});
