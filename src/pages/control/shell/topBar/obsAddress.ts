import { overlayBaseUrl } from '../../../core/lib/serverAddress.ts';

/** What goes into a browser source of OBS to show all graphics. */
export function obsProgramAddress(): string {
  return `${overlayBaseUrl()}/#/program`;
}
