/*
 * Maps the code of a fault to a text. Several codes can share one sentence, and codes that begin
 * with "calculation_" get their reason from `calcErrorMessage` instead.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { calcErrorMessage } from '../dataWords.ts';
import './liveTexts.ts';

const reasons: Readonly<Record<string, string>> = {
  network: 'offline',
  busy: 'slow',
  revision_conflict: 'others',
  studio_read_only: 'readOnly',
  field_in_use: 'inUse',
  cell_type_invalid: 'cell',
  default_type_invalid: 'default',
  collection_invalid: 'name',
  field_invalid: 'name',
  data_too_large: 'tooLarge',
  disk_write_failed: 'disk',
  store_unreadable: 'file',
  store_unavailable: 'file',
};

/** Why the tables could not be stored or go on air, in a sentence. */
export function customDataFaultText(error: string, t: Translate): string {
  if (error.startsWith('calculation_'))
    return t('control.myData.fault.calculation', { reason: calcErrorMessage(error, t) });
  // An unlisted code falls back to the "other" text; `code` is handed over for texts that name it.
  return t(`control.myData.fault.${reasons[error] ?? 'other'}`, { code: error });
}
