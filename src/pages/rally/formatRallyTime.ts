/** "2:34.567", also over an hour: "62:03.456". "—" without a time. */
export function formatRallyTime(ms: number | null): string {
  if (ms === null) return '—';
  // Cut, not rounded, before it is split, so 999.9 stays under a second; a negative time counts as
  // 0.
  const whole = Math.max(0, Math.trunc(ms));
  const seconds = Math.floor(whole / 1000);
  const padded = (value: number, digits: number) => String(value).padStart(digits, '0');
  return `${Math.floor(seconds / 60)}:${padded(seconds % 60, 2)}.${padded(whole % 1000, 3)}`;
}
