// The graphic that was switched on here last, until it is known what it lies over.
import { listeners } from '#common/lib/listeners.ts';

let checked: string | null = null;
const changes = listeners<void>();

export const onCoverCheck = changes.subscribe;
export const latestCoverCheck = () => checked;

export function checkCovers(key: string | null): void {
  checked = key;
  changes.emit();
}

export const endCoverCheck = () => checkCovers(null);
