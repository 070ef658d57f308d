import { useEffect, useMemo, useRef } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Panel } from '../../../core/ui/Panel.tsx';
import { PersonName } from '../../../core/ui/PersonName.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { type Column, Table } from '../../../core/ui/Table.tsx';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { normalizeSearchText } from '../../../logic/fuzzySearch.ts';
import { formatGap } from '../../../logic/race/gapText.ts';
import { fieldPlaceText } from '../../../logic/race/positionText.ts';
import '../table/driverTableColumns.ts';

interface Props {
  order: readonly StandingsCar[];
  /** Whom the page shows. */
  current: number | null;
  onAir: number | null;
  onPick: (carIdx: number) => void;
  /** Null while the page follows the camera already. */
  onFollow: (() => void) | null;
}

export function FieldRail({ order, current, onAir, onPick, onFollow }: Props) {
  const t = useTranslate();
  const [search, setSearch] = useKeptState('commentator.search', '');
  const rail = useRef<HTMLElement>(null);
  const columns = useMemo(() => railColumns(t), [t]);
  const last = useRef<readonly RailRow[]>([]);
  // Only rows that say something else are drawn again.
  last.current = keepSame(last.current, order.filter((car) => matchesSearch(car, search)).map(railRow(t)));
  const shown = last.current;

  // The camera leads; whoever picks from the list looks at it already.
  const follows = onFollow === null;
  useEffect(() => {
    if (follows && current !== null)
      rail.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }, [follows, current]);

  return (
    <aside ref={rail} className="cm-rail" data-region>
      <Panel
        id="commentator.field"
        head={
          <div className="cm-find">
            <SearchField wide label={t('control.commentator.search')} value={search} onChange={setSearch} />
            {onFollow && (
              <Button icon="video" onClick={onFollow}>
                {t('control.commentator.followCamera')}
              </Button>
            )}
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

interface RailRow {
  readonly carIdx: number;
  readonly place: string;
  readonly carNumber: string;
  readonly driverName: string;
  readonly classColor: string;
  readonly gap: string;
}

function railRow(t: Translate) {
  return ({
    carIdx,
    position,
    carNumber,
    driverName,
    classColor,
    gapToLeaderSec,
  }: StandingsCar): RailRow => ({
    ...{ carIdx, carNumber, driverName, classColor, place: fieldPlaceText(position) },
    gap: formatGap(gapToLeaderSec, position, 1, t('control.lt.interval.leader')),
  });
}

function railColumns(t: Translate): readonly Column<RailRow>[] {
  return [
    { key: 'pos', align: 'r', look: 'pos', head: t('control.lt.pos.head'), cell: ({ place }) => place },
    { key: 'num', align: 'r', look: 'soft', head: t('control.lt.col.num'), cell: (row) => row.carNumber },
    {
      ...{ key: 'driver', look: 'name', head: t('control.lt.col.driver') },
      cell: ({ driverName }) => <PersonName name={driverName} />,
    },
    { key: 'gap', align: 'r', look: 'soft', head: t('control.lt.col.gap'), cell: ({ gap }) => gap },
  ];
}

function matchesSearch({ driverName, carNumber, team }: StandingsCar, search: string): boolean {
  return normalizeSearchText([driverName, carNumber, team].join(' ')).includes(normalizeSearchText(search));
}
