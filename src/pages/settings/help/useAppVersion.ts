/*
 * Returns the built-in version on the first render and swaps it for the bridge's answer once that
 * arrives; a missing method, a rejection or an empty answer leaves the built-in one.
 */
import { useEffect, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';

/** Until the service has said its own. */
const BUILT_IN = '0.0.560';

export function useAppVersion(): string {
  const [version, setVersion] = useState(BUILT_IN);
  useEffect(() => {
    let isMounted = true;
    getBridge()
      .getAppVersion?.()
      .then(
        (answer) => {
          if (isMounted && answer) setVersion(answer);
        },
        () => {},
      );
    return () => {
      isMounted = false;
    };
  }, []);
  return version;
}
