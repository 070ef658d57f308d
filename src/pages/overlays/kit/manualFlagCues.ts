// The safety car and the green flag that the operator calls by hand: what is out, and when graphics are to play a call.
import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { zebDeploymentFor } from '#common/domain/scene/zebSafetyCar.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** What the operator has called, for the running session. */
export interface ZebSafetyCarRead {
  /** Wall clock of the deployment; null while the safety car is in. */
  readonly since: number | null;
  /** Counts green flags. */
  readonly green: number;
  readonly mirror: boolean;
  readonly bannerSec: number;
  readonly greenHoldSec: number;
  readonly finished: boolean;
}

/** Each nonce that grows is one call to play; 0 is none. Their values mean nothing else. */
interface Nonces {
  readonly deployNonce: number;
  readonly greenNonce: number;
  readonly withdrawNonce: number;
}

export interface ManualFlagCues extends Nonces {
  readonly ready: boolean;
  readonly deployed: boolean;
  /** The other graphics follow these calls. */
  readonly mirror: boolean;
  readonly bannerSec: number;
  readonly greenHoldSec: number;
}

export interface ManualFlagState extends Nonces {
  /** What was out at the last step; null before the first one, which calls nothing. */
  readonly last: { readonly since: number | null; readonly green: number } | null;
  /** The deployment that the chequered flag has ended; it never comes back on this page. */
  readonly endedByFinish: number | null;
}

export const noManualFlags: ManualFlagState = {
  last: null,
  endedByFinish: null,
  deployNonce: 0,
  greenNonce: 0,
  withdrawNonce: 0,
};

export function useManualFlagCues(enabled = true): ManualFlagCues {
  const read = useTopic('session', readZebSafetyCar, equal, enabled) ?? null;
  const isChequered = useTopic('liveData', ({ flag }) => flag === 'checkered', Object.is, enabled) === true;
  const [state, setState] = useState(noManualFlags);
  const next = enabled
    ? stepManualFlags(state, read && { ...read, finished: read.finished || isChequered })
    : forgetLast(state);
  if (next !== state) setState(next);

  const { deployNonce, greenNonce, withdrawNonce } = next;
  const ready = enabled && read !== null;
  return {
    ready,
    deployed: ready && next.last?.since != null,
    mirror: ready && read.mirror,
    bannerSec: ready ? read.bannerSec : 0,
    greenHoldSec: ready ? read.greenHoldSec : 0,
    deployNonce,
    greenNonce,
    withdrawNonce,
  };
}

function readZebSafetyCar(session: SessionPayload): ZebSafetyCarRead | null {
  const section = session.sceneConfig?.zebSafetyCar;
  if (!section) return null;
  const { green, mirror, bannerSec, greenHoldSec } = section;
  return {
    since: zebDeploymentFor(section, sessionKey(session))?.since ?? null,
    green,
    mirror,
    bannerSec,
    greenHoldSec,
    finished: isFlagOut(session.racePhase),
  };
}

/** The same state when nothing has changed. A green flag that also ends a deployment is called as green alone. */
export function stepManualFlags(state: ManualFlagState, read: ZebSafetyCarRead | null): ManualFlagState {
  if (!read) return state;
  const endedByFinish = (read.finished && read.since) || state.endedByFinish;
  const since = read.finished || read.since === endedByFinish ? null : read.since;
  const { last } = state;
  if (last?.since === since && last.green === read.green && endedByFinish === state.endedByFinish) {
    return state;
  }
  const isGreen = last !== null && read.green > last.green;
  const isDeployed = last !== null && since !== null && since !== last.since;
  const isWithdrawn = last !== null && since === null && last.since !== null && !isGreen;
  return {
    last: { since, green: read.green },
    endedByFinish,
    deployNonce: state.deployNonce + Number(isDeployed),
    greenNonce: state.greenNonce + Number(isGreen),
    withdrawNonce: state.withdrawNonce + Number(isWithdrawn),
  };
}

function forgetLast(state: ManualFlagState): ManualFlagState {
  return state.last ? { ...state, last: null } : state;
}
