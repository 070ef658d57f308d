import { randomUuid } from '../page/randomUuid.ts';
import { readStorage } from '../storage/readStorage.ts';

const KEY = 'qor.desk';
let id: string | null = null;

/** Names whoever works in this browser: the same for all of its windows. */
export function deskId(): string {
  id ??= readStorage(KEY) || randomUuid();
  try {
    localStorage.setItem(KEY, id);
  } catch {
    // A browser that keeps nothing: each window is a desk of its own.
  }
  return id;
}
