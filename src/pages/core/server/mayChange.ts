import { useEffect, useState } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { accessKeyHeader } from './accessKey.ts';

/** The page comes from the service on this very machine. */
export const isSameMachine = () => ['127.0.0.1', 'localhost', '[::1]'].includes(location.hostname);

/** Another machine without the key may only watch. Without an answer the page itself tells what is wrong. */
export async function mayChange(): Promise<boolean> {
  if (isSameMachine()) return true;
  try {
    const health: unknown = await (await fetch('/api/health', { headers: accessKeyHeader() })).json();
    return !isRecord(health) || health.mayChange !== false;
  } catch {
    return true;
  }
}

/** On other machines false until it is known. */
export function useMayChange(): boolean {
  const [may, setMay] = useState(isSameMachine);
  useEffect(() => void mayChange().then(setMay), []);
  return may;
}
