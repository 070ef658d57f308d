import type { ThemeEditorController } from '../../../look/lookEditor.ts';
import type { BundleTheme, CustomTheme } from '../../../state/look.ts';
import { newestFirst } from '../../../templates/newestFirst.ts';

/** Opens the operator's own version of a look that a pack has brought: the latest one, or else a new one. */
export function openPackLook(
  editor: Pick<ThemeEditorController, 'get' | 'load' | 'deriveFrom'>,
  look: BundleTheme,
) {
  const { drafts, saved } = editor.get().lists;
  const isFrom = ({ derivedFrom }: CustomTheme) =>
    derivedFrom?.kind === 'bundle' &&
    derivedFrom.sourceId === look.theme.id &&
    derivedFrom.bundleId === look.bundleId;
  const [own] = newestFirst([...drafts, ...saved].filter(isFrom));
  if (own) editor.load(own.id);
  else editor.deriveFrom({ kind: 'bundle', ...look });
}
