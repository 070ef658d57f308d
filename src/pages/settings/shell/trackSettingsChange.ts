import type { SyntheticEvent } from 'react';
import { trackSettings } from '../../core/windows/trackUsage.ts';

const FIELDS = 'input, select, textarea';
const KEYS = '[role=switch], [aria-pressed], [data-settings-change]';
const controlsOfEvent: Readonly<Record<string, string | undefined>> = {
  change: FIELDS,
  input: FIELDS,
  click: KEYS,
};
/** These only look for something, or hold what nobody may learn. */
const SILENT =
  '[type=search], [inputmode=search], [type=email], [type=password], [role=combobox], :disabled, [aria-disabled=true]';

/** Tells of a change in the settings by what it belongs to: the section, or a group of its own in it. */
export function trackSettingsChange(section: string, { type, target, currentTarget }: SyntheticEvent): void {
  // What stands in a dialogue elsewhere on the page is heard here, too.
  if (!(target instanceof Element) || !currentTarget.contains(target)) return;
  const selector = controlsOfEvent[type];
  const control = selector && target.closest(selector);
  if (!control || control.matches(SILENT) || control.closest('[data-settings-ignore]')) return;
  trackSettings(control.closest<HTMLElement>('[data-settings-group]')?.dataset.settingsGroup ?? section);
}
