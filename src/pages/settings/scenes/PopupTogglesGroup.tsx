/*
 * Builds a list of form rows with one checkbox for each popup, then two notes and the row that
 * applies the radio section, and hands them to the shared form.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { FormRows } from '../../forms/kit/FormRows.tsx';
import type { FormRow } from '../../forms/kit/rows.ts';
import { StudioApplyRow } from '../../forms/kit/StudioApplyRow.tsx';
import { popupLabelKey } from '../../forms/quick/popupLabelKey.ts';
import './sceneTexts.ts';

/**
 * The order here is the order on the page. The check on the type refuses a name that the config
 * does not have, but does not notice one that is left out.
 */
const popups = [
  'flagBanner',
  'fastestLap',
  'fastestSector',
  'pit',
  'penalty',
  'radio',
  'stings',
] as const satisfies (keyof SceneConfig['popups'])[];

const rows: readonly FormRow[] = [
  ...popups.map(
    (popup): FormRow => ({
      kind: 'check',
      labelKey: popupLabelKey(popup),
      get: (config) => config.popups[popup],
      // Hands over a patch with just this popup, such as { radio: true }, and not the whole set.
      set: (on, { setPopups }) => setPopups({ [popup]: on }),
    }),
  ),
  { kind: 'note', textKey: 'control.scfg.popups.note' },
  { kind: 'note', textKey: 'control.scfg.popups.studioNote' },
  { kind: 'own', Content: () => <StudioApplyRow section="radio" /> },
];

/** Which notices come up by themselves. */
export function PopupTogglesGroup() {
  return <FormRows overlayKey="" rows={rows} />;
}
