/** How people call a trigger: "fastest-lap" and "fastestLap" are "Fastest lap", "schnellste-Runde" "Schnellste Runde". */
export function triggerName(id: string): string {
  const words = id
    .replace(/([a-z\d])([A-Z]+)/g, (_, end: string, start: string) => `${end} ${start.toLowerCase()}`)
    .replace(/[-_]+/g, ' ')
    .trim();
  return words.charAt(0).toUpperCase() + words.slice(1);
}
