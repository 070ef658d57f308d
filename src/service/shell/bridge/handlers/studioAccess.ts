// Who may edit looks and graphics on this machine.
import type { QorStudioAccess, StudioAccess } from '#common/domain/bridge/windows.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { BridgeServer } from '../server.ts';

const EDITORS = ['owner', 'admin'];
const READERS = ['viewer', 'billing', 'operator'];

/** `role` is the account's; null when signed out or without one. */
export function studioAccess(settings: Settings['studioAccess'], role: string | null): StudioAccess {
  const reason = refusal(settings.operatorMode, role);
  return { canEdit: reason === null, reason, role, ...settings };
}

function refusal(operatorMode: boolean, role: string | null): StudioAccess['reason'] {
  if (operatorMode) return 'operatorMode';
  if (role === null || EDITORS.includes(role)) return null;
  return READERS.includes(role) ? 'role' : 'roleUnknown';
}

/** Answers the value that the editor's routes ask before every write, and tells the windows when it changed. */
export function registerStudioAccess(
  bridge: BridgeServer,
  deps: {
    settings: { get(): Pick<Settings, 'studioAccess'>; update(patch: Partial<Settings>): void };
    role(): string | null;
  },
): { get(): StudioAccess; changed(): void } {
  const { settings } = deps;
  const get = () => studioAccess(settings.get().studioAccess, deps.role());
  const changed = () => bridge.publish('qorStudioAccess.onChanged', get());
  bridge.register<QorStudioAccess>(
    {
      get,
      set(_caller, change) {
        const { operatorMode, brandControls } = isRecord(change) ? change : {};
        const now = settings.get().studioAccess;
        settings.update({
          studioAccess: {
            operatorMode: typeof operatorMode === 'boolean' ? operatorMode : now.operatorMode,
            brandControls: typeof brandControls === 'boolean' ? brandControls : now.brandControls,
          },
        });
        changed();
        return get();
      },
    },
    { events: ['onChanged'], bridge: 'qorStudioAccess' },
  );
  return { get, changed };
}
