import type { Settings } from '#common/domain/settings.ts';

/** What the parts of the settings store share. */
export interface SettingsCore {
  get(): Settings;
  /** Replaces these keys as they are given and saves a moment later. */
  change(patch: Partial<Settings>): void;
}
