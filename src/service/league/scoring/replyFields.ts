// Reads single values of the scoring service's replies. What is missing or of another kind is absent.
import type { Fields } from '#common/lib/isRecord.ts';
import { recordOf } from '../hosted/fields.ts';

/**
 * With noId there was no text to read; with badId the rawId shows what stood there.
 */
export interface SkippedRow {
  reason: 'noId' | 'badId' | 'duplicate';
  carNumber?: string;
  name?: string;
  rawId?: string;
}

/**
 * Blank text counts as absent, so a ?? after it moves on to the next choice.
 */
export function filled(value: unknown): string | undefined {
  return typeof value === 'string' ? value.trim() || undefined : undefined;
}

/**
 * Numbers written as text aren't converted: '5' is absent.
 */
export function finite(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** Only what is there. */
export function present<T extends object>(fields: T): { [K in keyof T]?: Exclude<T[K], undefined> } {
  // Drops undefined only; null, false, 0 and empty text stay. Spreading the result therefore can't
  // overwrite a value with undefined.
  const given = Object.entries(fields).filter(([, value]) => value !== undefined);
  return Object.fromEntries(given) as { [K in keyof T]?: Exclude<T[K], undefined> };
}

/**
 * One of the two names is enough. With neither, the joined text is empty and the result undefined.
 */
export function driverName(driver: Fields): string | undefined {
  return (
    filled(driver.displayName) ??
    filled([driver.firstName, driver.lastName].flatMap((part) => filled(part) ?? []).join(' '))
  );
}

/** Takes each driver once, and notes whom it can't take. */
export function createDriverIds() {
  // Lives as long as one register, so callers need a new one for each reply.
  const taken = new Set<number>();
  const skipped: SkippedRow[] = [];
  return {
    skipped,
    /** Null for a driver to leave out. */
    take(driver: unknown, carNumber?: string): number | null {
      const fields = recordOf(driver);
      const rawId = typeof fields.iRacingId === 'string' ? fields.iRacingId.trim() : '';
      // Digits only: '007' becomes 7, while '-3' and '1.5' become 0 and fail the next test.
      const custId = /^\d+$/.test(rawId) ? Number(rawId) : 0;
      // Beyond the safe integers two different ids could round to the same number and pass for one
      // driver.
      const isUsable = Number.isSafeInteger(custId) && custId > 0;
      if (isUsable && !taken.has(custId)) {
        taken.add(custId);
        return custId;
      }
      // An id of '0' is badId, because there was text but no usable number.
      const reason = isUsable ? 'duplicate' : rawId ? 'badId' : 'noId';
      skipped.push({
        reason,
        ...present({ carNumber, name: driverName(fields), rawId: rawId || undefined }),
      });
      return null;
    },
  };
}

/** "2 noId, 1 duplicate". */
export function skippedSummary(skipped: readonly SkippedRow[]): string {
  // Reasons appear in the order in which they first occur; an empty list gives an empty text.
  const byReason = Map.groupBy(skipped, ({ reason }) => reason);
  return [...byReason].map(([reason, rows]) => `${rows.length} ${reason}`).join(', ');
}
