/** "59s", "59m 59s", "1h 0m"; "—" for a time that is over. */
export function formatDuration(sec: number): string {
  if (sec < 0) return '—';
  if (sec < 60) return `${sec}s`;
  const minutes = Math.floor(sec / 60);
  return minutes < 60 ? `${minutes}m ${sec % 60}s` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}
