/*
 * Shows the card that `usePylonDock` names, loaded on demand from the dock table, and keeps its
 * place under the tower afterwards.
 */
import { useState } from 'react';
import type { PylonDock } from '#common/domain/scene/ovalPylon/dock.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { dockTable } from './dockTable.ts';
import { usePylonDock } from './usePylonDock.ts';

interface Props {
  dock: PylonDock;
  /** Reduced motion. */
  reduced: boolean;
  /** False until the settings have come. */
  ready?: boolean;
}

/** One short card under the tower. Its place stays once there has been one. */
export function PylonDockSlot({ dock, reduced, ready = true }: Props) {
  const card = usePylonDock({ dock, reduced, ready });
  const [wasUsed, setWasUsed] = useState(false);
  const [host, setHost] = useState<HTMLElement | null>(null);
  // The cover ends as soon as the card begins to leave, while it is still drawn.
  useCoverReport('pylon-dock', host, card !== null && !card.exiting);
  // Set while rendering, so React renders again at once; the check keeps this from looping.
  if (card && !wasUsed) setWasUsed(true);
  // Before the first card this gives false, which draws nothing; later an empty box holds the
  // place.
  if (!card) return wasUsed && <div className="pylon-dock" />;

  // A kind without an entry in the table leaves the frame empty.
  const load = dockTable[card.kind];
  const Card = load && lazyPage(load);
  return (
    <div
      ref={setHost}
      className="pylon-dock"
      data-kind={card.kind}
      data-state={card.exiting ? 'out' : 'in'}
      data-slot="dock"
    >
      <div key={card.kind} className="pylon-dock-card">
        {Card && <Card />}
      </div>
    </div>
  );
}
