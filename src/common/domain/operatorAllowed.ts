import type { StudioAccess } from './bridge/windows.ts';

/** Whether the user may change the data of the show, who may well have no say in its looks. */
export function operatorAllowed({ canEdit, reason, role }: StudioAccess): boolean {
  return canEdit || reason === 'operatorMode' || (reason === 'role' && role === 'operator');
}
