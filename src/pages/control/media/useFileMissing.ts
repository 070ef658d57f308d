import { useEffect, useState } from 'react';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';

/** Whether an uploaded file isn't there any more, or never was on this machine. */
export function useFileMissing(address: string | undefined): boolean {
  const [missing, setMissing] = useState<string | null>(null);
  const stored = address?.startsWith('/assets/bumper/') ? address : null;
  useEffect(() => {
    if (stored === null) return;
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
  }, [stored]);
  return stored !== null && missing === stored;
}
