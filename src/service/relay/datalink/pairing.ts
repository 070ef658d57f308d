// The code that lets a receiver in, and what keeps others from guessing it.
import { randomInt, timingSafeEqual } from 'node:crypto';
import type { Log } from '../../lib/log.ts';

/**
 * A locked address gets 'locked' whatever it offers, so that answer says nothing about the code.
 */
export type PairingVerdict = 'ok' | 'bad' | 'locked';

export interface Pairing {
  check(address: string, code: string): PairingVerdict;
  prune(now: number): void;
  /** Forgets who tried what. */
  clear(): void;
}

/**
 * What one address got wrong in a window that starts with its first wrong code and isn't extended
 * by later ones. The codes are a set: repeating the same wrong one counts once.
 */
interface Failures {
  since: number;
  codes: Set<string>;
  /** 0: not locked. */
  lockedUntil: number;
}

/** Without letters and digits that are mistaken for each other. */
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const WINDOW_MS = 60_000;
const LOCK_MS = 60_000;
const MAX_WRONG_CODES = 5;
const MAX_ADDRESSES = 256;

/** "K7QM-2XPA": read out and typed on another machine. */
export function makePairingCode(): string {
  const letters = Array.from({ length: 8 }, () => LETTERS[randomInt(LETTERS.length)]).join('');
  return `${letters.slice(0, 4)}-${letters.slice(4)}`;
}

export function createPairing(
  code: () => string | null,
  log: Pick<Log, 'warn'>,
  now: () => number = Date.now,
): Pairing {
  const failures = new Map<string, Failures>();

  function prune(at: number) {
    for (const [address, { since, lockedUntil }] of failures)
      if (lockedUntil <= at && at - since >= WINDOW_MS) failures.delete(address);
    // A map keeps the order of insertion, so the oldest records go first, until 255 are left and a
    // new one fits.
    for (const address of failures.keys()) {
      if (failures.size < MAX_ADDRESSES) break;
      failures.delete(address);
    }
  }

  return {
    prune,
    clear: () => failures.clear(),
    check(address, offered) {
      const at = now();
      let record = failures.get(address);
      if (record && record.lockedUntil > at) return 'locked';
      const wanted = code();
      if (wanted !== null && isSameCode(wanted, offered)) return 'ok';
      // The count starts afresh after a lock has run out, or 60 s after the first wrong code.
      // Deleting first puts the address at the end of the map's order.
      if (!record || record.lockedUntil > 0 || at - record.since >= WINDOW_MS) {
        failures.delete(address);
        if (failures.size >= MAX_ADDRESSES) prune(at);
        record = { since: at, codes: new Set(), lockedUntil: 0 };
        failures.set(address, record);
      }
      record.codes.add(plainCode(offered));
      // The fifth different code still gets 'bad'; further tries within 60 s get 'locked' and
      // aren't logged again.
      if (record.codes.size >= MAX_WRONG_CODES) {
        record.lockedUntil = at + LOCK_MS;
        log.warn(
          `[datalink:server] ${record.codes.size} wrong pairing codes from ${address} within a minute; refusing it for ${LOCK_MS / 1000} s`,
        );
      }
      return 'bad';
    },
  };
}

/**
 * "k7qm 2xpa" and "K7QM-2XPA" both become "K7QM2XPA". Proof keys are derived from this form too,
 * so both machines must agree on it.
 */
export function plainCode(code: string): string {
  return code.toUpperCase().replace(/[\s-]/g, '').slice(0, 64);
}

/** Takes as long whatever is wrong with it. */
function isSameCode(wanted: string, offered: string): boolean {
  // timingSafeEqual throws on unequal lengths, hence 256 bytes for both: 64 characters take at
  // most 192 in UTF-8.
  const [a, b] = [wanted, offered].map((code) => Buffer.alloc(256, plainCode(code).padEnd(64))) as [
    Buffer,
    Buffer,
  ];
  return timingSafeEqual(a, b);
}
