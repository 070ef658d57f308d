/*
 * Draws the searchable list of cars beside the commentator page and reports which one was picked.
 * The search runs over the standings cars in `order`; the car indexes it leaves then filter the
 * prepared `rows`, so the sequence drawn is that of `rows`. The filtered list passes through a ref
 * that lasts across renders before the table gets it. A pick in the table and Enter in the search
 * field both leave through `onPick`, while the parent holds the current driver and the follow
 * mode.
 */
import { useEffect, useMemo, useRef } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Panel } from '../../../core/ui/Panel.tsx';
import { PersonName } from '../../../core/ui/PersonName.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { type Column, Table } from '../../../core/ui/Table.tsx';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { cellText, type DriverRow } from '../table/driverRows.ts';
import { columnHead } from '../table/driverTableColumns.ts';

interface Props {
  /**
   * The search and the class check run on these cars; they don't set the sequence drawn.
   */
  order: readonly StandingsCar[];
  /** What the live timing says of them. */
  rows: readonly DriverRow[];
  /** Whom the page shows. */
  current: number | null;
  /**
   * May be the same car as `current`; its row then carries both looks.
   */
  onAir: number | null;
  onPick: (carIdx: number) => void;
  /** The page shows whom the camera shows. */
  isFollowing: boolean;
  onFollow: () => void;
}

export function FieldRail({ order, rows, current, onAir, onPick, isFollowing, onFollow }: Props) {
  const t = useTranslate();
  const [search, setSearch] = useKeptState('commentator.search', '');
  const rail = useRef<HTMLElement>(null);
  // Compared with the first car, so one car of another class is enough. An empty field gives
  // false.
  const hasClasses = order.some(({ classId }) => classId !== order[0]?.classId);
  const columns = useMemo(() => railColumns(t, hasClasses), [t, hasClasses]);
  // Written while rendering: it is only the input of the next comparison, and a change of it must
  // not cause another render.
  const last = useRef<readonly DriverRow[]>([]);
  // Only rows that say something else are drawn again.
  const found = new Set(order.filter((car) => matchesSearch(car, search)).map(({ carIdx }) => carIdx));
  last.current = keepSame(
    last.current,
    rows.filter(({ carIdx }) => found.has(carIdx)),
  );
  const shown = last.current;
  // With cars 17 and 7 in that order, typing 7 leaves both rows, and `best` is car 7. An empty
  // text matches the whole field, which is why Enter has to check `typed` too.
  const typed = normalizeSearchText(search);
  /** Who types a number means that car, also while one with a longer number is ahead of it. */
  const best = shown.find(({ carNumber }) => normalizeSearchText(carNumber) === typed) ?? shown[0];

  // The camera leads; whoever picks from the list looks at it already.
  useEffect(() => {
    // The search may have filtered the current row away; then nothing is found and the list stays
    // where it is. A new render alone doesn't scroll, so a list moved by hand is left in peace.
    if (isFollowing && current !== null)
      rail.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }, [isFollowing, current]);

  return (
    <aside ref={rail} className="cm-rail" data-region>
      <Panel
        id="commentator.field"
        head={
          // biome-ignore lint/a11y/noStaticElementInteractions: it only hears the field in it.
          <div
            className="cm-find"
            onKeyDown={({ key, target }) => {
              // Enter on the follow button bubbles up to here as well; the check for an input
              // keeps it from also picking a car.
              if (key === 'Enter' && target instanceof HTMLInputElement && typed && best) onPick(best.carIdx);
            }}
          >
            <SearchField wide label={t('control.commentator.search')} value={search} onChange={setSearch} />
            {/* Always there: rows that move under the pointer let a second click pick another driver. */}
            <Button icon="video" on={isFollowing} onClick={onFollow}>
              {t('control.commentator.followCamera')}
            </Button>
          </div>
        }
      >
        {shown.length === 0 ? (
          <p className="cm-none">{t('control.commentator.noField')}</p>
        ) : (
          <Table
            label={t('control.commentator.order')}
            columns={columns}
            rows={shown}
            keyOf={({ carIdx }) => carIdx}
            nameOf={({ driverName }) => driverName}
            lookOf={({ carIdx }) =>
              [carIdx === current && 'on sel', carIdx === onAir && 'air on-air'].filter(Boolean).join(' ')
            }
            railOf={({ classColor }) => classColor}
            isCurrent={({ carIdx }) => carIdx === current}
            onPick={({ carIdx }) => onPick(carIdx)}
          />
        )}
      </Panel>
    </aside>
  );
}

/**
 * `hasClasses` reaches only the heads of the last two columns, not their cells.
 */
function railColumns(t: Translate, hasClasses: boolean): readonly Column<DriverRow>[] {
  return [
    { key: 'pos', align: 'r', look: 'pos', head: t('control.lt.pos.head'), cell: ({ place }) => place },
    { key: 'num', align: 'r', look: 'soft', head: t('control.lt.col.num'), cell: (row) => row.carNumber },
    {
      key: 'driver',
      look: 'name',
      head: t('control.lt.col.driver'),
      cell: ({ driverName, inPit, flag }) => (
        <span className="ui-table-name">
          <PersonName name={driverName} />
          {flag && <Badge tone="warn">{flag}</Badge>}
          {inPit && <Badge>{t('control.lt.badge.pit')}</Badge>}
        </span>
      ),
    },
    ...(['int', 'gap'] as const).map((key): Column<DriverRow> => {
      const head = columnHead(t, key, hasClasses);
      const title = t(`control.lt.col.${key}.title`);
      return { key, align: 'r', look: 'soft', head, title, cell: (row) => cellText(row, key) };
    }),
  ];
}

/**
 * Name, number and team become one text, so a search may hit any of them. Both sides are
 * normalized alike, or a typed #7 would not find car 7.
 */
function matchesSearch({ driverName, carNumber, team }: StandingsCar, search: string): boolean {
  return normalizeSearchText([driverName, carNumber, team].join(' ')).includes(normalizeSearchText(search));
}
