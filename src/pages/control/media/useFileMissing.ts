import { useEffect, useState } from 'react';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';

/**
 * Whether an uploaded file isn't there any more, or never was on this machine. Looks again after each showing: one that
 * has gone since ended at once.
 */
export function useFileMissing(address: string | undefined, isOnAir: boolean): boolean {
  const [missing, setMissing] = useState<string | null>(null);
  const stored = address?.startsWith('/assets/bumper/') ? address : null;
  useEffect(() => {
    if (stored === null || isOnAir) return;
    let isOld = false;
    void fetch(resolveMediaPath(stored), { headers: { Range: 'bytes=0-0' }, cache: 'no-store' }).then(
      ({ status }) => {
        if (!isOld) setMissing(status === 404 ? stored : null);
      },
      () => {},
    );
    return () => {
      isOld = true;
    };
  }, [stored, isOnAir]);
  return stored !== null && missing === stored;
}
