// Which round of an event with heats a session is, from its name.

const plainNames = new Set([
  'RACE',
  'QUALIFY',
  'QUALIFYING',
  'OPEN QUALIFY',
  'OPEN QUALIFYING',
  'LONE QUALIFY',
  'LONE QUALIFYING',
  'PRACTICE',
  'WARMUP',
  'TESTING',
]);

/** "HEAT 2", "A-MAIN" and the like; null for a plain race, qualifying or practice. */
export function parseSessionName(name: string, subType: string, enabled: boolean): string | null {
  // Nearly always so, and asked at each tick.
  if (!enabled || plainNames.has(name)) return null;
  const text = normalise(name, subType);
  if (!text || plainNames.has(text)) return null;
  return roundLabelOf(text) ?? text;
}

export function isHeatEventName(name: string, subType: string): boolean {
  const text = normalise(name, subType);
  if (!text || plainNames.has(text)) return false;
  return roundLabelOf(text) !== null || /^FEATURE\b/.test(text);
}

const heatPattern = /^HEAT(?: RACE)? ?(\d+[A-Z]?)?$/;

function roundLabelOf(text: string): string | null {
  const heat = heatPattern.exec(text);
  if (heat) return numbered('HEAT', heat[1]);
  const main = /^([A-F]) ?-? ?MAIN(?: (\d+))?$/.exec(text);
  if (main) return numbered(`${main[1]}-MAIN`, main[2]);
  if (text.includes('LAST CHANCE') || /^LCQ\b/.test(text)) return 'LAST CHANCE';
  const consolation = /^(?:CONSOLATION|CONSI)(?: (\d+))?$/.exec(text);
  if (consolation) return numbered('CONSOLATION', consolation[1]);
  return null;
}

function numbered(word: string, number: string | undefined): string {
  return number ? `${word} ${number}` : word;
}

function normalise(name: string, subType: string): string {
  return (name.trim() || subType.trim()).toUpperCase().replace(/\s+/g, ' ');
}
