import { useId, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

/** The work for the last file that was chosen for each place. */
const readings = new Map<string, Promise<unknown>>();
const { subscribe, emit } = listeners<void>();

function setReading(place: string, work: Promise<unknown> | null): void {
  if (work) readings.set(place, work);
  else readings.delete(place);
  emit();
}

/**
 * A large picture takes seconds to read, and another may be chosen meanwhile: this one then never settles, so that the
 * last choice stays.
 */
export function lastFile<T>(place: string, work: Promise<T>): Promise<T> {
  setReading(place, work);
  return new Promise((resolve, reject) => {
    const ifLast =
      <V>(settle: (value: V) => void) =>
      (value: V) => {
        if (readings.get(place) !== work) return;
        setReading(place, null);
        settle(value);
      };
    work.then(ifLast(resolve), ifLast(reject));
  });
}

/** `lastFile` for a component. A place that several pages show has a name; the others are the component's own. */
export function useFileReading(name?: string) {
  const own = useId();
  const place = name ?? own;
  return {
    isReading: useSyncExternalStore(subscribe, () => readings.has(place)),
    read: <T>(work: Promise<T>) => lastFile(place, work),
    stop: () => setReading(place, null),
  };
}
