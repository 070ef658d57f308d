import { isRecord } from '../../lib/isRecord.ts';
import { field, filledText, list, record, required, type ValueOf } from './section.ts';

export const MAX_SAVED_PRESETS = 20;

const preset = record({
  name: required(filledText(60)),
  /** A partial scene configuration; checked when it is applied. */
  config: field<Readonly<Record<string, unknown>>>({}, (value) => (isRecord(value) ? value : undefined)),
});
export type SavedPreset = ValueOf<typeof preset>;

/** Looks that the operator has saved under a name. */
export const presets = list(preset, { max: MAX_SAVED_PRESETS, by: (one) => one.name });
