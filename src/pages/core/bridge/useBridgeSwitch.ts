import { useEffect, useState } from 'react';

export interface BridgeSwitch {
  readonly on: boolean;
  readonly set: (on: boolean) => void;
  /** The last press was not stored, and `on` is what it was before. */
  readonly hasFailed: boolean;
}

/**
 * A switch that the service keeps: off until it has answered. A press shows at once. Both functions stay the same; null
 * where the service offers neither.
 */
export function useBridgeSwitch(
  ask: (() => Promise<boolean | null>) | undefined,
  store: ((on: boolean) => Promise<unknown>) | undefined,
): BridgeSwitch | null {
  const [on, setOn] = useState<boolean | null>(null);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    ask?.().then(
      (stored) => setOn((pressed) => pressed ?? stored === true),
      () => {},
    );
  }, [ask]);
  if (!ask || !store) return null;
  return {
    on: on === true,
    hasFailed,
    set(next) {
      setFailed(false);
      setOn(next);
      store(next).catch(() => {
        setOn(on);
        setFailed(true);
      });
    },
  };
}
