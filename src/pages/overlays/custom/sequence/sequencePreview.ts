import { listeners } from '#common/lib/listeners.ts';

let startedAt: number | null = null;
const changes = listeners<void>();

/** Plays the sequences of all graphics that editors show on this page, from their start. */
export function startSequencePreview(): void {
  startedAt = Date.now();
  changes.emit();
}

/** All elements stand still again, as they are designed. */
export function stopSequencePreview(): void {
  startedAt = null;
  changes.emit();
}

export const sequencePreview = { subscribe: changes.subscribe, startedAt: () => startedAt };
