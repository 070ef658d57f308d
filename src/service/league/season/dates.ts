// Dates of events, as people of the league read them.

type Parts = Intl.DateTimeFormatOptions;

/** Making one takes longer than everything else here. There are as many as leagues shown in one run. */
const formats = new Map<string, Intl.DateTimeFormat>();

function formatIn(timeZone: string | undefined, name: string, parts: Parts): Intl.DateTimeFormat {
  const key = `${name} ${timeZone}`;
  const known = formats.get(key);
  if (known) return known;
  const made = newFormat(timeZone, parts);
  formats.set(key, made);
  return made;
}

function newFormat(timeZone: string | undefined, parts: Parts): Intl.DateTimeFormat {
  try {
    return new Intl.DateTimeFormat('en-AU', { ...parts, ...(timeZone && { timeZone }) });
  } catch {
    // No time zone of this name: the machine's.
    return new Intl.DateTimeFormat('en-AU', parts);
  }
}

/** Equal for two times of one calendar day. */
export function dayIn(timeZone: string | undefined, at: number): string {
  return formatIn(timeZone, 'day', { year: 'numeric', month: 'numeric', day: 'numeric' }).format(at);
}

/** "Sat 15 Nov, 7:45 pm". */
export function formatEventDate(startsAt: string | null, timeZone?: string): string {
  const start = Date.parse(startsAt ?? '');
  if (Number.isNaN(start)) return 'TBC';
  const format = formatIn(timeZone, 'date', {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    hour: 'numeric',
    minute: '2-digit',
    hour12: true,
  });
  const part = Object.fromEntries(format.formatToParts(start).map(({ type, value }) => [type, value]));
  const { weekday, day, month, hour, minute, dayPeriod = '' } = part;
  return `${weekday} ${day} ${month}, ${hour}:${minute} ${dayPeriod.toLowerCase()}`;
}
