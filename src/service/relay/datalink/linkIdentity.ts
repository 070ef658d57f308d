// What tells one sending machine from another.
import { hash } from 'node:crypto';
import type { LinkRole } from '#common/domain/bridge/dataLink.ts';

export const DEFAULT_ROLE: LinkRole = 'live';
const roles: readonly unknown[] = ['live', 'replay', 'spare'] satisfies LinkRole[];

export function isLinkRole(value: unknown): value is LinkRole {
  return roles.includes(value);
}

/** Machines are named by random UUIDs. */
export function isSenderId(value: unknown): value is string {
  return typeof value === 'string' && /^[\w-]{8,64}$/.test(value);
}

/** For a sender that doesn't name itself. */
export function senderIdOf(host: string, port: number): string {
  return `at-${hash('sha1', `${host}:${port}`).slice(0, 32)}`;
}
