/*
 * Declares the form of the qualifying status graphic: a note on the caller, the size, and a check
 * for each part. The config stores which parts are hidden while the checks show which are visible,
 * so reading and writing both invert the value.
 */
import { showcaller } from '#common/domain/scene/showcaller.ts';
import { effectiveShowcaller } from '#common/domain/scene/showcallerRules.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import type { FormRow } from '../kit/rows.ts';
import type { RowsOf } from '../kit/settingsForm.tsx';
import { sizeRow } from './qualifyingRows.ts';

/**
 * Taken from the field's own definition, so a part added there gets its check here and needs a
 * text for its label.
 */
const parts = showcaller.fields.qualifying.fields.statusHide.of.words;

export const qualifyingStatusRows: RowsOf = (read) => [
  { kind: 'note', textKey: 'control.ovf.qs.note' },
  { kind: 'own', Content: CallerNote },
  sizeRow('statusSizePct', 'control.ovf.qs.size', 'control.ovf.qs.size.title'),
  { kind: 'head', textKey: 'control.ovf.qs.parts.head' },
  ...parts.map(
    (part): FormRow => ({
      kind: 'check',
      labelKey: `control.ovf.qs.part.${part}`,
      get: (config) => !config.showcaller.qualifying.statusHide.includes(part),
      set(on, { setShowcaller }) {
        // Read at the moment of the change, so that the new list builds on the current one.
        const { statusHide } = read().showcaller.qualifying;
        // With a hidden, unticking b gives [a, b]. Filtering parts keeps their fixed order and
        // rules out duplicates.
        const isHidden = (one: typeof part) => (one === part ? !on : statusHide.includes(one));
        setShowcaller({ qualifying: { statusHide: parts.filter(isHidden) } });
      },
    }),
  ),
  { kind: 'note', textKey: 'control.ovf.qs.parts.note' },
];

/** Without the caller nobody is known to be on a hot lap. */
function CallerNote() {
  const t = useTranslate();
  const themeId = useSessionThemeId();
  // Weighs the session theme along with the stored switch.
  const isOn = useSceneValue((config) => effectiveShowcaller(config.showcaller, themeId).enabled);
  return <p className="form-note">{t(isOn ? 'control.ovf.qs.engineOn' : 'control.ovf.qs.engineOff')}</p>;
}
