import { useEffect, useState } from 'react';
import { isImageUrl } from '#common/domain/scene/media/item.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { probeVideo } from './probeVideoDuration.ts';

/** It isn't there any more, or never was on this machine; or it is a video that no browser shows. */
export type FileFault = 'missing' | 'unplayable';

/** Why viewers would see nothing of an uploaded file. Looks again after each showing: one that has gone since ended at once. */
export function useFileFault(address: string | undefined, isOnAir: boolean): FileFault | null {
  const [found, setFound] = useState<{ stored: string; fault: FileFault | null } | null>(null);
  const stored = address?.startsWith('/assets/bumper/') ? address : null;
  useEffect(() => {
    if (stored === null || isOnAir) return;
    let isOld = false;
    void faultOf(stored).then(
      (fault) => !isOld && setFound({ stored, fault }),
      () => {},
    );
    return () => {
      isOld = true;
    };
  }, [stored, isOnAir]);
  return found?.stored === stored ? found.fault : null;
}

async function faultOf(stored: string): Promise<FileFault | null> {
  const address = resolveMediaPath(stored);
  const { status } = await fetch(address, { headers: { Range: 'bytes=0-0' }, cache: 'no-store' });
  if (status === 404) return 'missing';
  return !isImageUrl(stored) && (await probeVideo(address)) === 'unplayable' ? 'unplayable' : null;
}
