import { deployment } from '#common/domain/deployment.ts';
import type { Settings } from '#common/domain/settings.ts';
import type { Environment } from '../../lib/environment.ts';

export interface BackendConfig {
  /** Without a slash at its end. */
  baseUrl: string;
  publishableKey: string;
  /** Without both the application works on this machine alone. */
  configured: boolean;
}

/** The environment wins over the settings, and they over the deployment. */
export function backendConfig(
  env: Pick<Environment, 'backendUrl' | 'backendKey'>,
  { url, publishableKey: key }: Settings['backend'],
): BackendConfig {
  const baseUrl = (env.backendUrl || url || deployment.backendUrl).replace(/\/+$/, '');
  const publishableKey = env.backendKey || key || deployment.backendPublishableKey;
  return { baseUrl, publishableKey, configured: baseUrl !== '' && publishableKey !== '' };
}

/** Adds what every request to the backend tells about its sender. */
export function backendHeaders(
  appVersion: string,
  headers: Readonly<Record<string, string>>,
): Record<string, string> {
  return { ...headers, 'x-client-info': `qor-tv/${appVersion}` };
}
