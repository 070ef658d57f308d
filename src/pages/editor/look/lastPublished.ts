// The look that went on air last, as it was then.
import { getJson, postJson } from '../api/requests.ts';
import type { CustomTheme } from '../state/look.ts';
import { createStore, type Store } from '../state/store.ts';

export const lastPublished: Store<CustomTheme | null> = createStore<CustomTheme | null>(null);

export async function readLastPublished(): Promise<void> {
  const answer = await getJson<{ theme: CustomTheme | null }>('/last-published');
  // A failed read leaves the store as it was, while an answer of null empties it.
  if (answer.ok) lastPublished.set(answer.theme);
}

export async function noteLastPublished(look: CustomTheme): Promise<void> {
  // A copy with the time of this call: the look passed in stays unchanged, and store and service
  // get the same one.
  const theme = { ...look, updatedAt: new Date().toISOString() };
  lastPublished.set(theme);
  await postJson('/last-published', { theme });
}
