// As what graphics were begun: a pop-up, something for a sponsor. Their shape doesn't always tell, and they hold no word
// of it.
import { readStorage } from '../../core/storage/readStorage.ts';
import { type DesignType, findDesignType } from './designTypes.ts';
import type { Place } from './intent.ts';

const KEY = 'qor.editors.begunAs';
const MOST = 200;

type Begun = readonly [id: string, design: string];

export function begunAs(id: string | undefined): string | null {
  return all().find(([known]) => known === id)?.[1] ?? null;
}

/** Of the graphic that is open there; undefined when nobody has said. */
export function designTypeAt(now: Place): DesignType | undefined {
  if (!('editor' in now) || now.editor.kind !== 'graphic') return undefined;
  return findDesignType(now.editor.design ?? begunAs(now.editor.docId));
}

export function noteBegun(id: string, design: string | null): void {
  if (design === null) return;
  const others = all().filter(([known]) => known !== id);
  try {
    localStorage.setItem(KEY, JSON.stringify([...others, [id, design]].slice(-MOST)));
  } catch {
    // Then its shape has to tell.
  }
}

function all(): readonly Begun[] {
  try {
    const stored: unknown = JSON.parse(readStorage(KEY) ?? '[]');
    return Array.isArray(stored) ? (stored.filter(Array.isArray) as unknown as readonly Begun[]) : [];
  } catch {
    return [];
  }
}
