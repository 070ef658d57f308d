import type { LinkAnswer } from '#common/domain/bridge/dataLink.ts';
import type { DataLinkTarget } from '#common/domain/settings.ts';
import { HANDSHAKE_MS, HEADSHOT_PATH } from './constants.ts';

/** Whether the sender is there and takes the code, before this machine gives up its own race for it. */
export async function probeSender({ host, port, code }: DataLinkTarget): Promise<LinkAnswer> {
  const address = host.includes(':') ? `[${host}]` : host;
  const url = `http://${address}:${port}${HEADSHOT_PATH}?${new URLSearchParams({ code })}`;
  try {
    const { status } = await fetch(url, { method: 'HEAD', signal: AbortSignal.timeout(HANDSHAKE_MS) });
    if (status === 401) return 'code';
    if (status === 429) return 'locked';
    // It asks for no photo, and so gets none.
    return status === 404 ? 'ok' : 'unreachable';
  } catch {
    return 'unreachable';
  }
}
