// What was switched on here, until it is known whether it and the operator's own graphics are in each other's way.
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { listeners } from '#common/lib/listeners.ts';

let checked: readonly string[] = [];
const changes = listeners<void>();

export const onCoverCheck = changes.subscribe;
/** Own graphics, which are looked at one by one, or the built-in ones that were pressed one after the other. */
export const latestCoverCheck = () => checked;

/** Own graphics go first: what is switched on meanwhile is found with them. */
export function checkCovers(key: string, isOn: boolean): void {
  const others = checked.filter((other) => other !== key);
  if (!isOn) follow(others);
  else if (isOwn(key)) follow([...others.filter(isOwn), key]);
  else if (!checked.some(isOwn)) follow([...others, key]);
}

export function endCoverCheck(of: readonly string[]): void {
  follow(checked.filter((key) => !of.includes(key)));
}

const isOwn = (key: string) => graphicIdOfKey(key) !== null;

function follow(keys: readonly string[]): void {
  checked = keys;
  changes.emit();
}
