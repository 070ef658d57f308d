import type { GpuMode, GpuState } from '#common/domain/bridge/maintenance.ts';

const MODES: readonly GpuMode[] = ['default', 'd3d11on12', 'gl', 'off'];

/** The graphics backend that a stored choice stands for on this system, and why it isn't the choice itself. */
export function usableGpuMode(
  stored: string,
  platform: NodeJS.Platform = process.platform,
): { mode: GpuMode; adjusted?: GpuState['adjusted'] } {
  if (stored === 'd3d9') return { mode: 'default', adjusted: 'd3d9-removed' };
  if (stored === 'd3d11on12' && platform !== 'win32') return { mode: 'default', adjusted: 'not-windows' };
  return { mode: MODES.find((mode) => mode === stored) ?? 'default' };
}
