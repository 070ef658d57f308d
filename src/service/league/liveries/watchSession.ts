// Tells when the paints of a session should be looked after: once it has loaded, and when somebody joins it.

export interface SessionTick {
  connected: boolean;
  sessionKey: string;
  cars: readonly SeenCar[];
}

export interface SeenCar {
  custId: number;
  carPath: string;
}

export interface SessionWatch {
  tick(tick: SessionTick): void;
  readonly isConnected: boolean;
  /** The simulator reads the paints just now. */
  isLoading(): boolean;
  stop(): void;
}

/** The simulator loads a full field's paints in that time. */
export const SETTLE_MS = 20_000;
/** Drivers join in groups. */
const JOIN_MS = 15_000;

export function watchSession({
  onSettled,
  onJoined,
}: {
  onSettled(): void;
  onJoined(drivers: readonly SeenCar[]): void;
}): SessionWatch {
  let sessionKey: string | null = null;
  let seen = new Set<number>();
  let joined: SeenCar[] = [];
  let settling: NodeJS.Timeout | null = null;
  let gathering: NodeJS.Timeout | null = null;

  function stopSettling() {
    if (settling) clearTimeout(settling);
    settling = null;
  }

  return {
    get isConnected() {
      return sessionKey !== null;
    },
    isLoading: () => settling !== null,
    tick({ connected, sessionKey: key, cars }) {
      if (!connected) {
        sessionKey = null;
        seen.clear();
        return;
      }
      const drivers = cars.filter(({ custId }) => custId > 0);
      if (key !== sessionKey) {
        sessionKey = key;
        seen = new Set(drivers.map(({ custId }) => custId));
        stopSettling();
        settling = setTimeout(() => {
          settling = null;
          onSettled();
        }, SETTLE_MS);
        return;
      }
      for (const driver of drivers.filter(({ custId }) => !seen.has(custId))) {
        seen.add(driver.custId);
        joined.push(driver);
      }
      if (joined.length === 0) return;
      gathering ??= setTimeout(() => {
        gathering = null;
        const all = joined;
        joined = [];
        onJoined(all);
      }, JOIN_MS);
    },
    stop() {
      stopSettling();
      if (gathering) clearTimeout(gathering);
      gathering = null;
    },
  };
}
