import { once } from 'node:events';
import type { Server } from 'node:http';
import { isLoopback } from '../lib/originGuard.ts';
import type { AppRuntimeOptions } from './contracts.ts';

/** Rejects when the port or the address can't be had: without pages there is no broadcast. */
export async function listen(server: Server, { env, port, log }: AppRuntimeOptions): Promise<void> {
  server.on('error', (error) => log.error(`[runtime] http server error: ${error.message}`));
  server.listen(port, env.bind);
  await once(server, 'listening');
  const isLocal = isLoopback(env.bind);
  const reach = isLocal ? 'loopback' : 'exposed on the LAN';
  const hint = isLocal ? '; set QOR_BIND=0.0.0.0 for LAN' : '';
  const address = `http://${env.bind}:${port}`;
  log.info(`[runtime] http+ws listening on ${address} (${reach}; origin guard: ${env.originGuard}${hint})`);
  if (!isLocal) log.warn('[runtime] the whole network can watch; changes need the access key');
}

export async function close(server: Server): Promise<void> {
  if (!server.listening) return;
  const closed = once(server, 'close');
  server.close();
  // A browser source that plays a video would hold it open.
  server.closeAllConnections();
  await closed;
}
