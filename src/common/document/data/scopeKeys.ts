// Which row of a table belongs to what: rows are keyed by the driver, the team or the class that they describe.
import type { DataScope } from '../../domain/data/types.ts';
import { normaliseTeamName } from '../../domain/league/text.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import type { CustomDataScope } from './types.ts';

export interface RowSubject {
  readonly car?: Pick<StandingsCar, 'custId' | 'team' | 'classId'> | null;
  /** Of a driver who may not be in the session; else the car's. */
  readonly custId?: number | null;
  /** A row named directly. */
  readonly row?: { readonly scope: CustomDataScope; readonly key: string };
}

const MAX_CLASS_ID = 2_147_483_647;
const MAX_TEAM_KEY = 160;
/** As keys they would reach into the object itself. */
const objectWords = ['__proto__', 'constructor', 'prototype'];

const tests: Record<CustomDataScope, (key: string) => boolean> = {
  broadcast: (key) => key === 'broadcast',
  driver: (key) => /^[1-9]\d{0,7}$/.test(key),
  class: (key) => /^(?:0|[1-9]\d{0,9})$/.test(key) && Number(key) <= MAX_CLASS_ID,
  team: (key) =>
    key.length > 0 &&
    key.length <= MAX_TEAM_KEY &&
    key === normaliseTeamName(key) &&
    [...key].every((char) => char >= ' ') &&
    !objectWords.includes(key),
};

export function isScopeKey(scope: CustomDataScope, key: string): boolean {
  return tests[scope](key);
}

/** The key of the subject's row; null when it can't have one. */
export function scopeKeyFor(scope: CustomDataScope, { car, custId, row }: RowSubject): string | null {
  const key = row?.scope === scope ? row.key : ownKey(scope, car, custId);
  return isScopeKey(scope, key) ? key : null;
}

function ownKey(scope: CustomDataScope, car: RowSubject['car'], custId: RowSubject['custId']): string {
  if (scope === 'broadcast') return 'broadcast';
  if (scope === 'team') return normaliseTeamName(car?.team);
  return String((scope === 'class' ? car?.classId : (custId ?? car?.custId)) ?? '');
}

/** Bindings of the session read tables of the broadcast, bindings of cars all others. */
export function scopeFitsBinding(scope: CustomDataScope, bindingScope: DataScope): boolean {
  return bindingScope === (scope === 'broadcast' ? 'session' : 'car');
}
