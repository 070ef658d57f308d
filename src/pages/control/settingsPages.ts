// What other pages may ask the settings for. The table of the settings says what stands there.

export const settingsSectionIds = [
  'appearance',
  'themes',
  'scenes',
  'automations',
  'hotkeys',
  'obs-sources',
  'ndi-output',
  'rig-cameras',
  'data-link',
  'league',
  'driver-profile',
  'account',
  'labs',
  'reset',
] as const;
export type SettingsSectionId = (typeof settingsSectionIds)[number];

/** Tabs of the section "league". */
export const leagueSectionIds = [
  'league-profiles',
  'league-classes',
  'league-schedule',
  'league-championship',
  'league-yazrek',
] as const;

export function isSettingsPage(id: string): boolean {
  return [...settingsSectionIds, ...leagueSectionIds].some((known) => known === id);
}
