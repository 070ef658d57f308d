import { useEffect, useState } from 'react';
import { fetchLogoUrl } from '../server/fetchAnswer.ts';

/** By car, for as long as the page lives. */
const logos = new Map<number, string | null>();
const loading = new Map<number, Promise<string | null>>();

/** The logo of the car's maker; null while it isn't known and when there is none. */
export function useCarLogoUrl(carId: number | null | undefined): string | null {
  const [, setLoaded] = useState<number>();
  const id = Number.isInteger(carId) && Number(carId) > 0 ? Number(carId) : null;
  useEffect(() => {
    if (id === null || logos.has(id)) return;
    let gone = false;
    void loadCarLogo(id).then(() => {
      if (!gone) setLoaded(id);
    });
    return () => {
      gone = true;
    };
  }, [id]);
  return id === null ? null : (logos.get(id) ?? null);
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
