// Whether an operator gets as far as live values and motion of his own: it shows where the editors are too hard.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { milestoneReached, type PageMilestone, reachMilestone } from '../../core/windows/trackUsage.ts';
import { walkElements } from '../doc/walk.ts';

type Milestone = Extract<PageMilestone, 'data_connected' | 'motion_applied'>;

/** What of an element tells it; empty when it has none. */
const signatures: Readonly<Record<Milestone, (element: GraphicElement) => string>> = {
  data_connected: (element) => ('binding' in element ? JSON.stringify(element.binding ?? '') : ''),
  motion_applied(element) {
    const { enter, exit, emphasis, rowEnter, rowExit, animation }: Moving = element;
    const moves = (motion: Motion) => (motion && motion.kind !== 'none' ? motion : null);
    const parts = [
      moves(enter),
      moves(exit),
      emphasis ?? null,
      moves(rowEnter),
      moves(rowExit),
      animation ?? null,
    ];
    return parts.some((part) => part !== null) ? JSON.stringify(parts) : '';
  },
};

type Motion = { readonly kind?: string } | undefined;
interface Moving {
  readonly enter?: Motion;
  readonly exit?: Motion;
  readonly emphasis?: unknown;
  readonly rowEnter?: Motion;
  readonly rowExit?: Motion;
  readonly animation?: unknown;
}

/** A copy of an element that has it already counts for nothing. */
export function noteEditMilestones(before: GraphicDoc, after: GraphicDoc): void {
  for (const milestone of ['data_connected', 'motion_applied'] as const) {
    if (milestoneReached(milestone) || before.elements === after.elements) continue;
    const old = signed(before, signatures[milestone]);
    const known = new Set(old.values());
    const isNew = [...signed(after, signatures[milestone])].some(
      ([id, signature]) =>
        signature !== '' && (old.has(id) ? old.get(id) !== signature : !known.has(signature)),
    );
    if (isNew) reachMilestone(milestone);
  }
}

function signed(doc: GraphicDoc, signature: (element: GraphicElement) => string): Map<string, string> {
  return new Map(
    walkElements(doc).map(({ element, listId = '' }) => [`${listId}/${element.id}`, signature(element)]),
  );
}
