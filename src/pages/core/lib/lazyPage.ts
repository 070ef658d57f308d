import { type ComponentType, lazy } from 'react';

type Load<P> = () => Promise<ComponentType<P>>;

/** React draws a failed component again at once: it must meet the same failure, or it would fetch without end. */
const FORGET_MS = 500;

const pages = new WeakMap<object, ComponentType<never>>();

/** The component that the loader fetches when it is first drawn. A failed fetch is tried again the next time. */
export function lazyPage<P extends object>(load: Load<P>): ComponentType<P> {
  const known = pages.get(load);
  if (known) return known as ComponentType<P>;
  const page = lazy(() =>
    load().then(
      (loaded) => ({ default: loaded }),
      (error: unknown) => {
        setTimeout(() => pages.delete(load), FORGET_MS);
        throw error;
      },
    ),
  ) as unknown as ComponentType<P>;
  pages.set(load, page as ComponentType<never>);
  return page;
}

/** Fetches the code ahead. What has to be fetched at its first drawing shows up to 300 ms late, for React's sake. */
export async function preparePage<P extends object>(load: Load<P>): Promise<void> {
  if (pages.has(load)) return;
  const loaded = await load();
  if (!pages.has(load)) pages.set(load, loaded as ComponentType<never>);
}
