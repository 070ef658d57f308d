// Access to the settings of the hot-lap caller, which its two graphics share.
import { showcaller } from '#common/domain/scene/showcaller.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './qualifyingFormTexts.ts';

export const caller = sectionRows(
  showcaller,
  (config) => config.showcaller,
  (part, { setShowcaller }) => setShowcaller(part),
);

export const qualifying = sectionRows(
  showcaller.fields.qualifying,
  (config) => config.showcaller.qualifying,
  (part, { setShowcaller }) => setShowcaller({ qualifying: part }),
);

/** How large a graphic is drawn. */
export const sizeRow = (key: 'cardsSizePct' | 'statusSizePct', labelKey: string, tipKey: string) => {
  const { min, max } = showcaller.fields.qualifying.fields[key];
  const { get, set } = qualifying.stepper(key, labelKey);
  return { kind: 'slider', labelKey, tipKey, get, set, min, max, step: 5, unit: '%' } as const;
};
