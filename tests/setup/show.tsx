import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';

const roots: Root[] = [];

/** Renders into the test page; the set-up file unmounts it after the test. */
export function show(content: ReactNode): { host: HTMLElement; update: (content: ReactNode) => void } {
  const host = document.createElement('div');
  document.body.append(host);
  const root = createRoot(host);
  roots.push(root);
  const update = (next: ReactNode) => flushSync(() => root.render(next));
  update(content);
  return { host, update };
}

export function clearShown(): void {
  for (const root of roots.splice(0)) root.unmount();
}
