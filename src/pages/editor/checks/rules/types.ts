// What the rules for one graphic are given, and what they answer.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import type { TemplateElements } from '../../graphic/templateElements.ts';
import type { CustomTheme } from '../../state/look.ts';
import type { CheckFamily, PreflightFinding } from '../findings.ts';
import type { LookColours } from '../measureColour.ts';

/** What of the league reaches the broadcast; null while nobody knows. */
export interface OnAirContext {
  readonly championship: boolean | null;
  readonly profiles: boolean | null;
}

export interface PreflightContext {
  /** All that can be loaded; null while nobody knows. */
  readonly fontIds: ReadonlySet<string> | null;
  readonly screen: { readonly w: number; readonly h: number; readonly safeAreas: boolean };
  /** The operator's own tables as viewers have them; null while nobody knows. */
  readonly tables: readonly CustomDataCollection[] | null;
  /** As they are edited: they know names that the others don't have yet. */
  readonly draftTables: readonly CustomDataCollection[];
  readonly colours: LookColours;
  /** How texts are set in the look. */
  readonly texts: TextRuler;
  readonly templates: TemplateElements;
  readonly onAir: OnAirContext;
  /** Where the graphic is checked as a part of a look. */
  readonly look?: Pick<CustomTheme, 'sceneStyles' | 'sceneVariants'>;
}

export interface Subject {
  /** The overlay whose place it takes in a look, or its own id. */
  readonly overlayKey: string;
  readonly doc: GraphicDoc;
  readonly context: PreflightContext;
}

type Named = 'check' | 'category' | 'severity';

/** What a rule found. `part`: tells several findings of one rule apart. */
interface Found extends Omit<PreflightFinding, 'id' | 'overlayKey' | 'place' | Named> {
  readonly part?: string;
  readonly place?: PreflightFinding['place'];
}

export interface PreflightRule extends Pick<PreflightFinding, Named> {
  readonly check: CheckFamily;
  readonly id: string;
  /** Else it has nothing to judge, and doesn't count as passed. */
  readonly applies?: (subject: Subject) => boolean;
  readonly find: (subject: Subject) => readonly Found[];
}
