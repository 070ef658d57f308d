import { overlayBaseUrl, resolveMediaPath } from '../../../core/server/serverAddress.ts';

/**
 * The address of a picture that live data names. Tables and leagues come from outside: they may not make this machine call
 * others in its own network.
 */
export function pictureAddress(text: string): string | null {
  const address = resolveMediaPath(text.trim());
  const isAllowed =
    /^(?:https:\/\/|data:image\/)/i.test(address) || address.startsWith(`${overlayBaseUrl()}/`);
  return isAllowed ? address : null;
}
