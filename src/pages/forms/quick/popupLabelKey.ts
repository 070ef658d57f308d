import './quickSettingsTexts.ts';

/** The text that names a switch of the `popups` section. */
export function popupLabelKey(popup: string): string {
  return `control.air.popup.${popup}`;
}
