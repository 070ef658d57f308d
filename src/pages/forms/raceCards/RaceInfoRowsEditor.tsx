/*
 * Edits an ordered list of keys: the operator moves, removes and adds them, and each row shows its
 * hint and section. The parent holds the list. Each action builds a complete new list of keys and
 * hands it to onChange, so the view follows once a new value comes back. Keys past the cap are not
 * cut off; their badge turns to a warning.
 */
import type { RaceInfoSection } from '#common/domain/scene/raceInfo.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { Select } from '../../core/ui/Select.tsx';
import '../../core/texts/graphics/graphicsTexts.ts';
import './raceCardTexts.ts';
import './raceCards.css';

interface Props<K extends string> {
  /** In the order of the card. */
  value: readonly K[];
  /**
   * What can be chosen. It also supplies the label and section of a row, so a key in value with no
   * entry here gets no row.
   */
  options: readonly { readonly key: K; readonly section: RaceInfoSection; readonly labelKey: string }[];
  /** So many find room. */
  cap: number;
  capNote?: string;
  addLabel: string;
  emptyNote: string;
  /** While there are too many. */
  overNote?: string;
  /** What the card says there now. */
  hint: (key: K) => string;
  onChange: (value: K[]) => void;
}

/** Facts in the operator's own order. */
export function RaceInfoRowsEditor<K extends string>(props: Props<K>) {
  const { value, options, cap, capNote, addLabel, emptyNote, overNote, hint, onChange } = props;
  const t = useTranslate();
  // An unknown key gives an empty array, which flatMap flattens away. Changes start from items, so
  // the next edit drops that key for good: with value a, x and options a, b, adding b sends a, b.
  const items = value.flatMap((key) => options.find((option) => option.key === key) ?? []);
  // Chosen keys are left out of the Select, so it cannot add one twice.
  const others = options.filter(({ key }) => !value.includes(key));
  // The list works on whole options; only their keys go out, in the new order.
  const set = (next: readonly (typeof items)[number][]) => onChange(next.map(({ key }) => key));
  return (
    <div className="form-block rcf-facts">
      {capNote && <p className="form-note">{capNote}</p>}
      {items.length === 0 && <p className="form-note">{emptyNote}</p>}
      <OrderList
        label={addLabel}
        items={items}
        keyOf={({ key }) => key}
        nameOf={({ labelKey }) => t(labelKey)}
        upLabel={t('control.raceInfo.moveUp')}
        downLabel={t('control.raceInfo.moveDown')}
        onMove={set}
        onRemove={(removed) => set(items.filter((item) => item !== removed))}
      >
        {(item) => (
          <>
            <small className="form-note ui-cut rcf-hint">{hint(item.key)}</small>
            <Badge tone={items.indexOf(item) < cap ? 'plain' : 'warn'}>
              {t(`overlay.raceInfo.section.${item.section}`)}
            </Badge>
          </>
        )}
      </OrderList>
      {items.length > cap && overNote && <p className="form-note warn">{overNote}</p>}
      {others.length > 0 && (
        <Select<string>
          label={addLabel}
          value=""
          options={[
            { value: '', label: addLabel },
            ...others.map(({ key, labelKey, section }) => ({
              value: key,
              label: t(labelKey),
              group: t(`overlay.raceInfo.section.${section}`),
            })),
          ]}
          onChange={(key) => set([...items, ...others.filter((option) => option.key === key)])}
        />
      )}
    </div>
  );
}
