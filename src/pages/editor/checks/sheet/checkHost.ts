import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PreflightFinding } from '../findings.ts';

/** Whoever shows findings decides what their keys do. */
export interface CheckHost {
  /** By scene: to name the elements that a finding is about. */
  readonly docs: Readonly<Record<string, GraphicDoc | undefined>>;
  /** Absent where all findings are about one graphic. */
  readonly graphicLabel?: (scene: string) => string;
  readonly canShow?: (finding: PreflightFinding) => boolean;
  readonly onShow?: (finding: PreflightFinding) => void;
  readonly canFix?: (finding: PreflightFinding) => boolean;
  /** `isOther`: the second way to mend it. */
  readonly onFix?: (finding: PreflightFinding, isOther: boolean) => void | Promise<void>;
}

/** One press can do it. */
export const isFixable = ({ fix, partFix, place }: PreflightFinding) =>
  fix !== undefined || partFix !== undefined || place.kind === 'save';
