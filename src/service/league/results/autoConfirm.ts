// One machine of the league may confirm results by itself.
import type { AutoConfirmAnswer, AutoConfirmInfo } from '#common/domain/bridge/league.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedAccount } from '../../shell/account/contracts.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { recordOf, textOf } from '../hosted/fields.ts';

const TIMEOUT_MS = 15_000;
const states: readonly AutoConfirmInfo['status'][] = ['on', 'moved', 'held', 'off', 'none'];

/** `machine` names this one: the answer depends on it. */
export async function callLeagueResults(
  hosted: Pick<HostedBackend, 'call'>,
  body: Fields,
  machine: ReturnType<HostedAccount['machineIdentity']>,
  mode: 'read' | 'write',
): Promise<AutoConfirmAnswer> {
  const reply = await hosted.call(
    'league-results',
    { ...body, ...machine },
    { bearer: true, timeoutMs: TIMEOUT_MS },
  );
  if (reply.ok)
    return reply.body.ok === true ? { ok: true, info: readInfo(reply.body) } : { ok: false, reason: 'error' };
  const { error, message, status } = reply;
  const told = message ? { message } : {};
  if (error === 'NOT_SIGNED_IN' || error === 'UNAUTHENTICATED' || status === 401)
    return { ok: false, reason: 'signedOut' };
  if (error === 'PROFILES_DISABLED' || (mode === 'read' && error === 'INVALID'))
    return { ok: false, reason: 'unsupported' };
  if (status === 403) return { ok: false, reason: 'forbidden', ...told };
  return { ok: false, reason: 'error', ...(status !== null && status < 500 && told) };
}

function readInfo(body: Fields): AutoConfirmInfo {
  const holder = recordOf(body.holder);
  const moved = recordOf(body.movedAway);
  return {
    status: states.find((state) => state === body.status) ?? 'none',
    holder: textOf(holder.machineLabel)
      ? {
          machineLabel: textOf(holder.machineLabel),
          enabledBy: textOf(holder.enabledBy),
          enabledAt: textOf(holder.enabledAt),
          postToDiscord: holder.postToDiscord === true,
          thisMachine: holder.thisMachine === true,
        }
      : null,
    movedAway: textOf(moved.to) ? { to: textOf(moved.to), at: textOf(moved.at), by: textOf(moved.by) } : null,
    canManage: body.canManage === true,
  };
}
