import type { UploadWarnings } from '../../core/server/classifyUploadVideo.ts';
import { keep, useOngoing } from '../../core/ui/useKeptState.ts';

/** How the last file has arrived. */
export interface UploadOutcome {
  readonly error: string | null;
  readonly warnings: UploadWarnings | null;
  readonly freeBytes: number | null;
  /** The file has got another name. */
  readonly notice: string | null;
}

export const nothingYet: UploadOutcome = { error: null, warnings: null, freeBytes: null, notice: null };

const outcomeOf = (id: string) => `upload.${id}.outcome`;

/** Of the file that is sent for this entry, also while its panel is closed. `progress`: 0 to 1; null while there is none. */
export function useUpload(id: string) {
  const [progress, setProgress] = useOngoing<number | null>(`upload.${id}`, null);
  const [outcome, setOutcome] = useOngoing(outcomeOf(id), nothingYet);
  return { progress, setProgress, outcome, setOutcome };
}

/** Once the entry is closed there is nothing more to say. */
export const forgetUpload = (id: string): void => keep(outcomeOf(id), nothingYet);
