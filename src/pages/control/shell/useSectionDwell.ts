import { useEffect, useRef } from 'react';
import { trackUsage } from '../../core/windows/trackUsage.ts';

/** Shorter visits are steps on the way to another section. */
const MIN_DWELL_MS = 3000;

/** Tells which sections of the control window are used, for how long, and from where they were reached. */
export function useSectionDwell(section: string, { area = 'control' }: { area?: string } = {}): void {
  const visit = useRef({ section, from: 'start', since: Date.now() });
  useEffect(() => {
    if (visit.current.section === section) return;
    report(area, visit.current);
    visit.current = { section, from: visit.current.section, since: Date.now() };
  }, [section, area]);
  useEffect(() => {
    const flush = () => {
      report(area, visit.current);
      visit.current = { ...visit.current, since: Date.now() };
    };
    addEventListener('beforeunload', flush);
    addEventListener('pagehide', flush);
    return () => {
      removeEventListener('beforeunload', flush);
      removeEventListener('pagehide', flush);
      flush();
    };
  }, [area]);
}

function report(area: string, visit: { section: string; from: string; since: number }): void {
  const ms = Date.now() - visit.since;
  if (ms < MIN_DWELL_MS) return;
  trackUsage('section_viewed', { area, section: visit.section, from: visit.from, time: dwellBucket(ms) });
}

function dwellBucket(ms: number): string {
  if (ms < 30_000) return 'under 30 s';
  if (ms < 300_000) return 'under 5 min';
  return ms < 1_800_000 ? 'under 30 min' : 'longer';
}
