import { useRef } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { BoardGrid } from '../../../../control/board/BoardGrid.tsx';
import '../../../../control/board/board.css';
import { useBoardFacts, useBoardGraphics } from '../../../../control/board/useBoardGraphics.ts';
import { useBoardView } from '../../../../control/board/useBoardView.ts';

interface Props {
  /** In the order of their cells. */
  keys: readonly OverlayKey[];
  /** More about single graphics. */
  notes?: Readonly<Partial<Record<OverlayKey, string>>>;
}

const nothing: readonly never[] = [];
const closed = () => {};

/** Some cells of the board of graphics: a press goes on air or off it, and each says whether viewers see it. */
export function AirBoard({ keys, notes }: Props) {
  const { rows, labelOf } = useBoardGraphics();
  const facts = useBoardFacts(keys, nothing);
  const view = useBoardView();
  const grid = useRef<HTMLDivElement>(null);
  return (
    <div className="ob jask-board">
      <BoardGrid
        grid={grid}
        rows={keys.flatMap((key) => rows.get(key) ?? [])}
        others={nothing}
        facts={facts}
        // Settings have sections of their own here.
        view={{ ...view, compact: true }}
        labelOf={labelOf}
        drawer={null}
        setDrawer={closed}
        notes={notes}
      />
    </div>
  );
}
