// When the last ad break ran. The browser keeps it, so that all windows know it after a restart too.
import { useEffect, useState } from 'react';

const KEY = 'qor.adBreak.lastFiredMs';
const CHECK_MS = 20_000;

export function markAdBreakFired(): void {
  try {
    localStorage.setItem(KEY, String(Date.now()));
  } catch {
    // Then nobody tells how long ago it was.
  }
}

/** Whole minutes; null while no ad break is known. */
export function useMinutesSinceAdBreak(): number | null {
  const [minutes, setMinutes] = useState(minutesSince);
  useEffect(() => {
    const check = setInterval(() => setMinutes(minutesSince()), CHECK_MS);
    return () => clearInterval(check);
  }, []);
  return minutes;
}

function minutesSince(): number | null {
  let stored: string | null = null;
  try {
    stored = localStorage.getItem(KEY);
  } catch {
    // As without one.
  }
  const firedAt = stored ? Number(stored) : Number.NaN;
  return Number.isFinite(firedAt) ? Math.max(0, Math.floor((Date.now() - firedAt) / 60_000)) : null;
}
