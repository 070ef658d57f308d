// What was switched on here, until it is known whether it and the operator's own graphics are in each other's way.
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { listeners } from '#common/lib/listeners.ts';

let checked: readonly string[] = [];
const changes = listeners<void>();

export const onCoverCheck = changes.subscribe;
/** One own graphic, or all built-in ones that were pressed one after the other. */
export const latestCoverCheck = () => checked;

/** An own graphic goes first: what is switched on meanwhile is found with it. */
export function checkCovers(key: string, isOn: boolean): void {
  const others = checked.filter((other) => other !== key);
  if (!isOn) follow(others);
  else if (isOwn(key)) follow([key]);
  else if (!checked.some(isOwn)) follow([...others, key]);
}

export const endCoverCheck = () => follow([]);

const isOwn = (key: string) => graphicIdOfKey(key) !== null;

function follow(keys: readonly string[]): void {
  checked = keys;
  changes.emit();
}
