/*
 * Turns sequences, in their order, into options valued by id.
 */
import type { Sequence } from '#common/domain/scene/sequences.ts';

export function optionsOf(sequences: readonly Sequence[]) {
  return sequences.map(({ id, name }) => ({ value: id, label: name }));
}
