import { type CSSProperties, memo, useEffect, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { formatGap } from '../../../logic/race/gapText.ts';
import '../table/driverTableColumns.ts';
import { fieldPlaceText } from '../../../logic/race/positionText.ts';
import { useSteadyRows } from '../table/useSteadyRows.ts';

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
  const [search, setSearch] = useState('');
  const list = useRef<HTMLOListElement>(null);
  const keys = useArrowKeys(list, 'column');
  const steady = useSteadyRows(order);
  const shown = steady.rows.filter((car) => matchesSearch(car, search));

  // The camera leads; whoever picks from the list looks at it already.
  const follows = onFollow === null;
  useEffect(() => {
    if (follows && current !== null) {
      list.current?.querySelector('.on')?.scrollIntoView({ block: 'nearest' });
    }
  }, [follows, current]);

  return (
    <aside className="cm-rail" data-region>
      <div className="cm-find">
        <SearchField wide label={t('control.commentator.search')} value={search} onChange={setSearch} />
        {onFollow && (
          <Button icon="video" onClick={onFollow}>
            {t('control.commentator.followCamera')}
          </Button>
        )}
      </div>
      {shown.length === 0 ? (
        <p className="cm-none">{t('control.commentator.noField')}</p>
      ) : (
        <ol
          ref={list}
          className="cm-order"
          aria-label={t('control.commentator.order')}
          {...keys}
          {...steady.pointer}
        >
          {shown.map((car) => (
            <FieldRow
              key={car.carIdx}
              carIdx={car.carIdx}
              place={fieldPlaceText(car.position)}
              carNumber={car.carNumber}
              driverName={car.driverName}
              classColor={car.classColor}
              gap={formatGap(car.gapToLeaderSec, car.position, 1, t('control.lt.interval.leader'))}
              isCurrent={car.carIdx === current}
              isOnAir={car.carIdx === onAir}
              onPick={onPick}
            />
          ))}
        </ol>
      )}
    </aside>
  );
}

interface RowProps {
  carIdx: number;
  place: string;
  carNumber: string;
  driverName: string;
  classColor: string;
  gap: string;
  isCurrent: boolean;
  isOnAir: boolean;
  onPick: (carIdx: number) => void;
}

const FieldRow = memo(function FieldRow(row: RowProps) {
  const { carIdx, place, carNumber, driverName, classColor, gap, isCurrent, isOnAir, onPick } = row;
  return (
    <li>
      <button
        type="button"
        className={`cm-row ${isCurrent ? 'on' : ''} ${isOnAir ? 'on-air' : ''}`}
        style={{ '--cls': classColor } as CSSProperties}
        aria-current={isCurrent || undefined}
        onClick={() => onPick(carIdx)}
      >
        <b className="cm-place">{place}</b>
        <span className="cm-num">{carNumber}</span>
        <span className="ui-cut">{driverName}</span>
        <span className="cm-gap">{gap}</span>
      </button>
    </li>
  );
});

function matchesSearch({ driverName, carNumber, team }: StandingsCar, search: string): boolean {
  return [driverName, carNumber, team].join(' ').toLowerCase().includes(search.trim().toLowerCase());
}
