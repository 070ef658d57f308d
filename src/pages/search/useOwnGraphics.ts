/*
 * Merges the graphics of the board and the designs of the editor into one list of search entries.
 * The designs come from a module imported on demand, so the list starts without them and is built
 * again when they arrive. Both sources are matched by `graphicKey`, so a design that is on the
 * board leads there and isn't listed a second time for the editor.
 */
import { useEffect, useMemo, useState } from 'react';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { overlayDisplayName } from '../core/texts/overlayName.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { hasControlPage } from '../core/windows/controlNavigation.ts';
import { useGraphicEntries } from '../overlays/useOverlayCatalogue.ts';
import type { SearchEntry, SearchHit } from './globalSearchIndex.ts';

interface Design {
  readonly id: string;
  readonly name: string;
}

/** The operator's own graphics: those that can be switched on stand on the board, all others in the editors. */
export function useOwnGraphics(): readonly SearchEntry[] {
  const t = useTranslate();
  const listed = useGraphicEntries();
  const designs = useDesigns(hasControlPage('theme-editor'));
  return useMemo(() => {
    const entry = (name: string, hit: SearchHit): SearchEntry => ({
      hit,
      own: [name],
      context: [hit.where],
      boost: 1,
    });
    // Without the page of the overlays nothing counts as on the board, so a design that is listed
    // there leads to the editor instead of being dropped.
    const onBoard = hasControlPage('overlays') ? listed : [];
    const isOnBoard = ({ id }: Design) => onBoard.some(({ key }) => key === graphicKey(id));
    const board = t('control.dock.panel.overlays');
    const editors = t('control.dock.panel.themeEditor');
    return [
      ...onBoard.map(({ key, label: name }) => {
        const label = overlayDisplayName(key, name, t) ?? name;
        return entry(name, { kind: 'nav', id: 'overlays', label, where: board, overlay: key });
      }),
      ...designs
        .filter((design) => !isOnBoard(design))
        .map(({ id, name }) =>
          entry(name, { kind: 'design', id: graphicKey(id), label: name, where: editors }),
        ),
    ];
  }, [t, listed, designs]);
}

const none: readonly Design[] = [];

/** Drafts and published ones, read once the search opens. */
function useDesigns(isWanted: boolean): readonly Design[] {
  const [found, setFound] = useState(none);
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    void import('../editor/graphic/designs.ts').then(
      async ({ designs, reloadDesigns }) => {
        await reloadDesigns();
        const { drafts, published } = designs.get();
        // A draft takes the place of the published design with the same id: drafts a, b and
        // published b, c give a, b, c.
        const withoutDraft = published.filter(({ id }) => !drafts.some((draft) => draft.id === id));
        // Tested after the wait for the reload, because the hook may have been cleaned up in the
        // meantime.
        if (isCurrent) setFound([...drafts, ...withoutDraft]);
      },
      // Without them the search finds the rest.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [isWanted]);
  return found;
}
