/*
 * Makes the checkbox and the note for one overlay's onboard-only rule, with the overlay's key
 * choosing the entry in `cameraRules`.
 */
import equal from 'fast-deep-equal';
import { onboardOnlyRule } from '#common/domain/scene/cameraRules.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import './cameraFormTexts.ts';

/** Whether the graphic waits for a picture from on board. */
export function onboardOnlyRows(overlayKey: string): readonly FormRow[] {
  // Compared by content, since the stored rule need not be the same object as the constant.
  const isOn = ({ cameraRules }: SceneConfig) => equal(cameraRules[overlayKey], onboardOnlyRule);
  return [
    {
      kind: 'check',
      labelKey: 'control.ovf.obb.onboardOnly',
      tipKey: 'control.ovf.obb.onboardOnly.note',
      get: isOn,
      set: (on, { setCameraRule }) => setCameraRule(overlayKey, on ? onboardOnlyRule : null),
    },
    {
      kind: 'note',
      textKey: 'control.ovf.obb.onboardOnly.custom',
      // Only a rule with at least one match that differs from the onboard-only one brings up the
      // note.
      show: (config) => Boolean(config.cameraRules[overlayKey]?.match.length) && !isOn(config),
    },
  ];
}
