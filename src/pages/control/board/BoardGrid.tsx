import { type Dispatch, Fragment, type RefObject, type SetStateAction, useEffect, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { FreshGuard } from '../automation/cockpit/FreshGuard.tsx';
import { type BoardFacts, boardCell } from './boardCell.ts';
import type { BoardRow } from './boardRows.ts';
import { OverlayBoardCell } from './OverlayBoardCell.tsx';
import { OverlayDrawer } from './OverlayDrawer.tsx';
import { useBoardKeys } from './useBoardKeys.ts';
import type { useBoardView } from './useBoardView.ts';
import { useCellActions } from './useCellActions.ts';
import { WhyCard } from './WhyCard.tsx';

interface Props {
  grid: RefObject<HTMLDivElement | null>;
  rows: readonly BoardRow[];
  /** Stand last, under the heading of qualifying. */
  others: readonly BoardRow[];
  facts: BoardFacts;
  view: ReturnType<typeof useBoardView>;
  labelOf: (overlayKey: string) => string;
  /** The graphic whose settings are open. */
  drawer: string | null;
  setDrawer: Dispatch<SetStateAction<string | null>>;
  /** Opens the settings of a graphic from compact cells, which have none; absent where they can't. */
  leaveCompact?: (overlayKey: string) => void;
  /** Handlers of the place where the cells stand. */
  place?: object;
  /** More about single graphics, by their keys. */
  notes?: Readonly<Record<string, string>>;
}

export function BoardGrid(props: Props) {
  const { grid, rows, others, facts, view, labelOf, drawer, setDrawer, leaveCompact, place, notes } = props;
  const t = useTranslate();
  const [why, setWhy] = useState<string | null>(null);
  const actions = useCellActions(view, setWhy, setDrawer);
  const keys = useBoardKeys(grid);
  // The tour shows it to newcomers: the tower is what they look for.
  const cells = [...rows, ...others];
  const first = (cells.find(({ key }) => key === 'leaderboard') ?? cells[0])?.key;
  const { compact } = view;

  const cellOf = ({ key, label, playsOnce }: BoardRow) => {
    const cell = boardCell(key, label, facts);
    const { block } = cell;
    const isWhyOpen = why === key && cell.on && block !== null;
    const isDrawerOpen = drawer === key && !compact;
    const closeDrawer = () => {
      setDrawer(null);
      const own = `[data-overlay-key="${CSS.escape(key)}"] .ob-gear`;
      grid.current?.querySelector<HTMLElement>(own)?.focus();
    };
    const openDrawer = () => {
      setWhy(null);
      if (compact) leaveCompact?.(key);
      else setDrawer(key);
    };
    return (
      <Fragment key={key}>
        <OverlayBoardCell
          cell={cell}
          actions={actions}
          labelOf={labelOf}
          note={notes?.[key] ?? (playsOnce && t('control.ob.playsOnce'))}
          compact={compact}
          isFirst={key === first}
          isDrawerOpen={isDrawerOpen}
          isWhyOpen={isWhyOpen}
        />
        {isWhyOpen && (
          <div className="ob-under ob-under--why">
            <ForgetOnceGone of={key} forget={setWhy} />
            <FreshGuard>
              <WhyCard
                overlayKey={key}
                label={label}
                block={block}
                onOpenSettings={compact && !leaveCompact ? undefined : openDrawer}
                onClose={() => setWhy(null)}
                onIgnore={() => actions.ignore(cell)}
              />
            </FreshGuard>
          </div>
        )}
        {isDrawerOpen && (
          <div ref={reveal} className="ob-under ob-under--drawer">
            <OverlayDrawer
              overlayKey={key}
              label={label}
              labelOf={labelOf}
              kept={cell.kept}
              isIncomplete={block?.kind === 'setup'}
              onClose={closeDrawer}
            />
          </div>
        )}
      </Fragment>
    );
  };
  return (
    <div ref={grid} className="ob-grid" {...place} {...keys}>
      {rows.map(cellOf)}
      {others.length > 0 && (
        <div className="ob-others">
          <h3 className="ob-group" data-testid="ob-group-qualifying">
            {t('control.ob.group.qualifying')}
          </h3>
          {others.map(cellOf)}
        </div>
      )}
    </div>
  );
}

/** A reason that is over isn't told again by itself in the next session: its card waits for a press. */
function ForgetOnceGone({ of, forget }: { of: string; forget: Dispatch<SetStateAction<string | null>> }) {
  useEffect(() => () => forget((open) => (open === of ? null : open)), [of, forget]);
  return null;
}

/**
 * Below the last row in sight, settings would open unseen. Their graphic stays in sight, too: what they load later would
 * otherwise push their beginning out at the top.
 */
function reveal(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: 'nearest' });
  let above = element?.previousElementSibling;
  while (above && !above.matches('.ob-cell')) above = above.previousElementSibling;
  above?.scrollIntoView({ block: 'nearest' });
}
