// Has the pictures of the field's cars ready before a graphic asks for them.
import type { SimState } from '#common/domain/live/simState.ts';
import type { Log } from '../lib/log.ts';
import type { CarImages } from './contracts.ts';
import type { EntryList } from './entryList.ts';

export interface Liveries {
  /** For every state. */
  follow(state: SimState, entries: EntryList): void;
  warm(state: SimState): void;
  forget(): void;
}

export function createLiveries(
  images: CarImages | undefined,
  setWarm: (isWarm: boolean) => void,
  log: Pick<Log, 'info'>,
): Liveries {
  let seenEntries: EntryList | null = null;
  let seenSession = -1;
  let seenKey = '';
  let fieldKey = '';
  /** Of this session. An endurance race has a new field with each driver change: the same again is no news. */
  let told = '';

  function warm({ cars, sessionNum }: SimState) {
    if (!images || cars.length === 0) return;
    if (sessionNum !== seenSession) told = '';
    seenSession = sessionNum;
    const key = cars.map((car) => [car.carIdx, car.custId, car.carPath, car.paintUrl].join(':')).join();
    if (key !== seenKey) {
      seenKey = key;
      images.observe(cars);
    }
    const field = cars.map((car) => [car.carIdx, car.carId, car.custId].join(':'));
    const nextKey = `${sessionNum}|${field.sort().join()}`;
    if (nextKey === fieldKey) return;
    fieldKey = nextKey;
    const wanted = cars.filter((car) => car.carPath);
    const asked = wanted.map(({ paintUrl, carPath, carId }) => ({ paintUrl, carPath, carId }));
    void images.prewarm(asked).then((resident) => {
      const report = `[runtime] livery pre-warm: ${resident}/${asked.length} images resident`;
      if (report !== told) log.info(report);
      told = report;
      // Meanwhile another field may have come.
      if (fieldKey === nextKey) setWarm(resident > 0);
    });
  }

  return {
    follow(state, entries) {
      if (entries === seenEntries && state.sessionNum === seenSession && fieldKey) return;
      seenEntries = entries;
      warm(state);
    },
    warm,
    forget() {
      fieldKey = '';
      told = '';
      setWarm(false);
    },
  };
}
