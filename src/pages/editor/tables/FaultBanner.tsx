/*
 * Warns when the store of the tables reports a fault, and offers one way on. If the path of the
 * fault leads to a table that is there, the button hands that cell to onShow; else it tries again.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { retryCustomData, useCustomData } from '../data/customData.ts';
import type { Tables } from '../data/customDataStore.ts';
import { customDataFaultText } from '../data/live/customDataFaultText.ts';
import './tablesTexts.ts';

export interface CellPlace {
  readonly tableId: string;
  readonly rowKey: string;
  readonly fieldId: string;
}

interface Props {
  tables: Tables;
  onShow: (place: CellPlace) => void;
}

/** Why the tables could not be stored or go on air, with a way to the cell where something is wrong. */
export function FaultBanner({ tables, onShow }: Props) {
  const t = useTranslate();
  const fault = useCustomData((state) => state.fault);
  if (!fault) return null;
  // A fault without a path concerns no single cell, so there is nothing to show and the button for
  // another try appears.
  const place = fault.path === undefined ? null : placeIn(fault.path, tables);
  return (
    <Banner
      level="warn"
      alert
      className="mydata-banner"
      fact={customDataFaultText(fault.error, t)}
      actions={
        place ? (
          <Button size="s" onClick={() => onShow(place)}>
            {t('control.myData.mend.show')}
          </Button>
        ) : (
          <Button size="s" onClick={() => void retryCustomData()}>
            {t('control.myData.mend.again')}
          </Button>
        )
      }
    >
      {t('control.myData.mend.kept')}
    </Banner>
  );
}

/** "collections.0.rows.101.cd-points": names of teams may hold points themselves. */
function placeIn(path: string, tables: Tables): CellPlace | null {
  // The row key takes as much as it can, and the field id can't hold a point, so the last point
  // divides them: "collections.0.rows.A.B.cd-points" gives the row "A.B" and the field
  // "cd-points".
  const [, index, rowKey = '', fieldId = ''] = /^collections\.(\d+)\.rows\.(.+)\.([\w-]+)$/.exec(path) ?? [];
  // Without a match the index is undefined, Number makes NaN of it, and no table is found. An
  // index past the end ends in null as well.
  const table = tables[Number(index)];
  return table ? { tableId: table.id, rowKey, fieldId } : null;
}
