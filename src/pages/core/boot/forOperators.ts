import type { ComponentType } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { accessKeyHeader } from '../server/accessKey.ts';

type Load = () => Promise<ComponentType>;

/** Another machine without the key may only watch: it gets a page that says so, not one full of keys that do nothing. */
export function forOperators(load: Load): Load {
  return async () => {
    if (await mayChange()) return load();
    return (await import('../../control/visits/GuestPage.tsx')).GuestPage;
  };
}

/** Without an answer the page itself tells what is wrong. */
async function mayChange(): Promise<boolean> {
  if (['127.0.0.1', 'localhost', '[::1]'].includes(location.hostname)) return true;
  try {
    const health: unknown = await (await fetch('/api/health', { headers: accessKeyHeader() })).json();
    return !isRecord(health) || health.mayChange !== false;
  } catch {
    return true;
  }
}
