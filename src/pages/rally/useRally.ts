import { useEffect, useState } from 'react';
import type { QorRally, RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { bridgeNamed } from '../core/bridge/getBridge.ts';

type RallyOperation = Exclude<keyof QorRally, 'get' | 'onChanged'>;

export interface Rally {
  /** Null until the service has answered. */
  state: RallyWorkspaceState | null;
  /** This window may not use it, or the service is away. */
  hasFailed: boolean;
  run(operation: RallyOperation): void;
}

export function useRally(): Rally {
  const [state, setState] = useState<RallyWorkspaceState | null>(null);
  const [hasFailed, setFailed] = useState(false);

  /** An answer may arrive after a newer state. */
  function take(next: RallyWorkspaceState) {
    setFailed(false);
    setState((last) => (last && last.revision > next.revision ? last : keepSame(last, next)));
  }
  function follow(answer: Promise<RallyWorkspaceState> | undefined) {
    if (answer) answer.then(take, () => setFailed(true));
    else setFailed(true);
  }

  useEffect(() => {
    const rally = bridgeNamed('qorRally');
    const stop = rally.onChanged?.(take);
    follow(rally.get?.());
    return stop;
  }, []);

  return { state, hasFailed, run: (operation) => follow(bridgeNamed('qorRally')[operation]?.()) };
}
