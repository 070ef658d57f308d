import { useEffect, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';

/**
 * False on a machine that shows another one's race, where whatever acts by itself would do everything a second time; and
 * until that is known. It changes only with a restart.
 */
export function useShowsOwnRace(): boolean {
  const { dataLinkReceiverStatus } = getBridge();
  const [isOwn, setOwn] = useState(!dataLinkReceiverStatus);
  useEffect(() => {
    dataLinkReceiverStatus?.().then(
      (link) => setOwn(link === null),
      () => setOwn(true),
    );
  }, [dataLinkReceiverStatus]);
  return isOwn;
}
