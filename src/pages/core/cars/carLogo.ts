import { useEffect, useState } from 'react';
import { fetchLogoUrl } from '../server/fetchAnswer.ts';

/** By car, for as long as the page lives. */
const logos = new Map<number, string | null>();
const loading = new Map<number, Promise<string | null>>();

/** The logo of the car's maker; null while it isn't known and when there is none. */
export function useCarLogoUrl(carId: number | null | undefined): string | null {
  return useFirstCarLogo([carId]);
}

/** That of the first car whose maker has one. */
export function useFirstCarLogo(carIds: readonly (number | null | undefined)[]): string | null {
  const [, setLoaded] = useState<number>();
  const ids = [...new Set(carIds)].filter((id) => Number.isInteger(id) && Number(id) > 0) as number[];
  const wanted = ids.join();
  useEffect(() => {
    let gone = false;
    for (const id of wanted.split(',').map(Number)) {
      if (id === 0 || logos.has(id)) continue;
      void loadCarLogo(id).then(() => {
        if (!gone) setLoaded(id);
      });
    }
    return () => {
      gone = true;
    };
  }, [wanted]);
  return ids.map((id) => logos.get(id)).find(Boolean) ?? null;
}

function loadCarLogo(carId: number): Promise<string | null> {
  const running = loading.get(carId) ?? fetchCarLogo(carId);
  loading.set(carId, running);
  return running;
}

async function fetchCarLogo(carId: number): Promise<string | null> {
  const logo = await fetchLogoUrl(`/api/iracing/car-logo?car_id=${carId}`);
  logos.set(carId, logo);
  return logo;
}
