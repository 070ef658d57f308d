// The graphic that was switched on here last, until it is known whether it and an operator's own one are in each other's way.
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { listeners } from '#common/lib/listeners.ts';

let checked: string | null = null;
const changes = listeners<void>();

export const onCoverCheck = changes.subscribe;
export const latestCoverCheck = () => checked;

/** An own graphic goes first: what is switched on meanwhile is found with it. */
export function checkCovers(key: string, isOn: boolean): void {
  const isOwn = (one: string | null) => one !== null && graphicIdOfKey(one) !== null;
  if (isOn && (isOwn(key) || !isOwn(checked))) follow(key);
  else if (!isOn && key === checked) follow(null);
}

export const endCoverCheck = () => follow(null);

function follow(key: string | null): void {
  checked = key;
  changes.emit();
}
