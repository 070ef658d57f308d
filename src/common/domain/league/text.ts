// Cleans what leagues type, paste or import: names, points and member ids.
import { clamp } from '../../lib/clamp.ts';

/** How many rows a list, and how many characters a text may have. */
export const leagueTextLimits = {
  rows: 500,
  teams: 200,
  schedule: 100,
  title: 120,
  stageLabel: 80,
  name: 80,
  team: 80,
  carNumber: 8,
  carClass: 40,
  roundLabel: 80,
  roundDate: 40,
} as const;

/** The key under which a team's spellings meet. */
export function normaliseTeamName(name: string | null | undefined): string {
  return (name ?? '').trim().replace(/\s+/g, ' ').toLowerCase();
}

/** The team that a spelling stands for, as a key. */
export function teamAlias(
  name: string | null | undefined,
  aliases: Readonly<Record<string, string>>,
): string {
  const key = normaliseTeamName(name);
  return (key && Object.hasOwn(aliases, key) && aliases[key]) || key;
}

export function cleanLeagueText(value: unknown, maxLength: number): string {
  const text = String(value ?? '')
    // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it removes
    .replace(/[\0-\x1f\x7f]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
  return text.slice(0, maxLength).trim();
}

/** Two decimals within a million; 0 for what is no number. */
export function clampPoints(value: unknown): number {
  const points = Number.isFinite(value) ? clamp(value as number, -1_000_000, 1_000_000) : 0;
  return Math.round(points * 100) / 100;
}

export function clampCount(value: unknown): number {
  return Number.isFinite(value) ? clamp(Math.trunc(value as number), 0, 1000) : 0;
}

/** A member id as people paste it, with commas and blanks; null for anything else. */
export function parseCustId(value: unknown): number | null {
  const digits = String(value ?? '').replace(/[,\s]/g, '');
  return /^\d{1,8}$/.test(digits) ? Number(digits) || null : null;
}
