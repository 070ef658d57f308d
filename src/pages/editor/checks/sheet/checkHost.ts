import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Mend, PreflightFinding } from '../findings.ts';

/** Whoever shows findings decides what their keys do. */
export interface CheckHost {
  /** By overlay: to name the elements that a finding is about. */
  readonly docs: Readonly<Record<string, GraphicDoc | undefined>>;
  /** Absent where all findings are about one graphic. */
  readonly graphicLabel?: (overlayKey: string) => string;
  readonly canShow?: (finding: PreflightFinding) => boolean;
  readonly onShow?: (finding: PreflightFinding) => void;
  readonly canFix?: (finding: PreflightFinding) => boolean;
  /** `mend`: one of its own. None where not a graphic, but the look has to change or to be saved. */
  readonly onFix?: (finding: PreflightFinding, mend?: Mend) => void | Promise<void>;
}

/** One press can do it. */
export const isFixable = ({ mends = [], lookMend, place }: PreflightFinding) =>
  mends.length > 0 || lookMend !== undefined || place.kind === 'save';
