import { operatorAllowed } from '#common/domain/operatorAllowed.ts';
import { studioAccess } from '../api/studioAccess.ts';
import { useStore } from '../state/store.ts';

/** Whoever runs the show may change its numbers, also where he has no say in its looks. */
export function useDataReadOnly(): boolean {
  return useStore(studioAccess, (access) => !operatorAllowed(access));
}
