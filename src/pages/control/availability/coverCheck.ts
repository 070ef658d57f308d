// The operator's own graphic that was switched on here last, until it is known what it lies over.
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { listeners } from '#common/lib/listeners.ts';

let checked: string | null = null;
const changes = listeners<void>();

export const onCoverCheck = changes.subscribe;
export const latestCoverCheck = () => checked;

/** Other keys are pressed meanwhile: they change nothing of what this one lies over. */
export function checkCovers(key: string, isOn: boolean): void {
  if (isOn && graphicIdOfKey(key) !== null) follow(key);
  else if (!isOn && key === checked) follow(null);
}

export const endCoverCheck = () => follow(null);

function follow(key: string | null): void {
  checked = key;
  changes.emit();
}
