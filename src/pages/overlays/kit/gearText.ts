/** As on the dash: "N", "R", "4". */
export function gearText(gear: number | null): string {
  if (gear === null) return '—';
  if (gear === 0) return 'N';
  return gear < 0 ? 'R' : String(gear);
}
