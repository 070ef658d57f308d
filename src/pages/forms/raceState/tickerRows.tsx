/*
 * Lets the operator order, add and remove the ticker's columns. The stored list is split into
 * columns that the current look fixes, which stay out of the editor, and the rest, which can be
 * changed. Each move, removal or addition gives a new list of the changeable ones, and
 * `aroundFixed` merges it with the fixed ones before it is stored, so switching to another look
 * doesn't lose their places.
 */
import { columnOn } from '#common/domain/columns/registry.ts';
import {
  type TickerColumnKey,
  tickerCoreKeys,
  tickerKeys,
  withTickerCore,
} from '#common/domain/columns/surfaces.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import type { FormRow } from '../kit/rows.ts';
import './raceStateTexts.ts';

export const tickerRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.ticker.note' },
  { kind: 'own', Content: TickerColumns },
];

/** The road look always begins with these. */
const roadColumns: readonly TickerColumnKey[] = ['pos', 'num'];

function TickerColumns() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const fixed = useOverlayThemeId('ticker') === 'road' ? roadColumns : [];
  // Everything below starts from the list with the core columns, not from the raw stored one, so
  // what is shown and what is merged on a change agree.
  const stored = withTickerCore(useSceneValue((config) => config.ticker.columns));
  const columns = stored.filter((key) => !fixed.includes(key));
  // Fixed columns aren't offered for adding, even when the stored list lacks them: the look shows
  // them anyway.
  const missing = tickerKeys.filter((key) => !stored.includes(key) && !fixed.includes(key));
  const nameOf = (key: TickerColumnKey) => t(columnOn('ticker', key)?.labelKey ?? key);
  const set = (next: readonly TickerColumnKey[]) =>
    setters.setTicker({ columns: aroundFixed(stored, fixed, next) });
  return (
    <div className="form-block">
      {fixed.length > 0 && <p className="form-note">{t('control.ovf.ticker.road')}</p>}
      <OrderList
        label={t('control.ovf.ticker.columns')}
        items={columns}
        keyOf={(key) => key}
        nameOf={nameOf}
        upLabel={t('control.ovf.ticker.moveUp')}
        downLabel={t('control.ovf.ticker.moveDown')}
        onMove={set}
        onRemove={(removed) => set(columns.filter((key) => key !== removed))}
        isKept={(key) => tickerCoreKeys.includes(key)}
      />
      {missing.length > 0 && (
        <div>
          <MenuButton
            icon="plus"
            label={t('control.ovf.ticker.addColumn')}
            items={missing.map((key) => ({ label: nameOf(key), onSelect: () => set([...columns, key]) }))}
          >
            {t('control.ovf.ticker.addColumn')}
          </MenuButton>
        </div>
      )}
    </div>
  );
}

/** The new order, with the columns that can't be moved now where other looks have them. */
export function aroundFixed(
  stored: readonly TickerColumnKey[],
  fixed: readonly TickerColumnKey[],
  next: readonly TickerColumnKey[],
): readonly TickerColumnKey[] {
  // A copy, because `splice` below uses it up and the caller's list is read-only.
  const rest = [...next];
  // Walks the stored places: a fixed column keeps its own, any other place takes the next of the
  // new order. After a removal the last places find nothing and vanish. After an addition
  // something is left over and goes to the end: stored pos, num, name with pos and num fixed, and
  // new name, gap, gives pos, num, name, gap.
  const merged = stored.flatMap((key) => (fixed.includes(key) ? [key] : rest.splice(0, 1)));
  return [...merged, ...rest];
}
