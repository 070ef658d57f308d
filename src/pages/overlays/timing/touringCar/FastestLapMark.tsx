import { useTranslate } from '../../../core/texts/useTranslate.ts';

/** A stopwatch beside the car that holds the fastest lap. */
export function FastestLapMark() {
  const label = useTranslate()('overlay.fastestLap.title');
  return (
    <svg className="sct-flap" viewBox="0 0 18 20" role="img" aria-label={label}>
      <title>{label}</title>
      <path d="M6.5 1h5M9 1v3M14.5 5.5l1.5-1.5" />
      <circle cx="9" cy="12" r="7" />
      <path d="M9 12V8" />
    </svg>
  );
}
