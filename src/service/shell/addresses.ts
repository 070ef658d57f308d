// Where the pages can be reached, as the terminal tells it.
import type { NetworkAddress } from '#common/domain/bridge/app.ts';
import { isLoopback, machineNames } from '../lib/originGuard.ts';
import { pickLanAddress } from '../lib/pickLanAddress.ts';

/** Why the service runs without windows. */
const noWindows = {
  browser:
    'There is no Chrome, Edge or Chromium to show windows with: install one, or set QOR_BROWSER to its path.',
  display: 'This machine has no display to show windows on.',
  start: 'There are no windows: the browser did not start, or found no display.',
};

/** `missing`: what keeps windows away; null when none were asked for. */
export function describeAddresses(origin: string, missing: keyof typeof noWindows | null): string {
  const reason = missing ? `${noWindows[missing]}\n` : '';
  return `${reason}For OBS: ${origin}/#/program shows the whole program, ${origin}/#/overlay/<name> a single graphic.`;
}

/** The way from other machines; null when only this one is served. */
export function networkAddress(bind: string, port: number, key: string): NetworkAddress | null {
  if (isLoopback(bind)) return null;
  const name = machineNames().includes(bind) ? bind : (pickLanAddress() ?? bind);
  return { origin: `http://${name}:${port}`, key };
}

/** On the terminal only: whoever has the key may change the show. */
export function describeNetwork({ origin, key }: NetworkAddress): string {
  const withKey = `${origin}/?key=${key}`;
  return [
    `For OBS on another machine: ${withKey}#/program`,
    `To direct the show from there: ${withKey}`,
    `Only to watch: ${origin}/#/program`,
  ].join('\n');
}
