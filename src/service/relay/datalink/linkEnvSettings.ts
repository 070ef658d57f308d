// The variables by which a second copy gets a link port of its own, or stays unheard.
import { LINK_PORT } from '#common/domain/bridge/dataLink.ts';
import { DEFAULT_PORT } from '../../lib/serverPort.ts';

export interface LinkEnvSettings {
  port: number;
  /** Senders announce themselves on the network. */
  discovery: boolean;
  /** Asks Windows to let other machines in. */
  firewall: boolean;
}

/** Throws an error whose message says what to change. */
export function dataLinkEnvSettings(
  env: NodeJS.ProcessEnv,
  packaged: boolean,
  hubPort: number,
): LinkEnvSettings {
  const settings = { port: LINK_PORT, discovery: true, firewall: true };
  if (packaged && env.QOR_MOCK?.trim() !== '1') return settings;

  const discovery = env.QOR_LINK_DISCOVERY?.trim() ?? '';
  if (!['', '0', '1'].includes(discovery)) {
    throw new Error(`QOR_LINK_DISCOVERY must be 0 (off) or 1 (on) (got "${discovery}").`);
  }
  settings.discovery = discovery !== '0';

  const value = env.QOR_LINK_PORT?.trim() ?? '';
  if (value === '') return settings;
  const port = /^\d{1,5}$/.test(value) ? Number(value) : 0;
  if (port < 1024 || port > 65535) {
    throw new Error(`QOR_LINK_PORT must be a port number from 1024 to 65535 (got "${value}").`);
  }
  if (port === hubPort || port === DEFAULT_PORT) {
    throw new Error(
      `QOR_LINK_PORT ${port} is a hub port (this build's ${hubPort}, or the installed app's ${DEFAULT_PORT}); pick another.`,
    );
  }
  if (port === LINK_PORT) return settings;
  if (!env.QOR_QA_PROFILE_DIR?.trim()) {
    throw new Error(
      "QOR_LINK_PORT needs QOR_QA_PROFILE_DIR too (and QOR_MOCK=1), so this build does not share the installed app's profile.",
    );
  }
  return { ...settings, port, firewall: false };
}
