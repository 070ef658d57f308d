/*
 * Offers overlays by their readable names, either to pick one or to build a list of several. Both
 * pickers take their choices from the same hook, which turns the overlay catalogue into sorted
 * options. They hold no selection themselves: the parent passes in the keys and is told of each
 * pick.
 */
import { useMemo } from 'react';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { RemovableChip } from '../../core/ui/Chip.tsx';
import { Combobox, type ComboOption } from '../../core/ui/Combobox.tsx';
import { useOverlayCatalogue } from '../../overlays/useOverlayCatalogue.ts';

/** Every overlay that can be shown, by its name. */
export function useOverlayOptions(): readonly ComboOption[] {
  const t = useTranslate();
  const { overlays } = useOverlayCatalogue();
  // Custom overlays keep the label they were given; the others get a translated name, or their
  // label where there is none. Sorting in place is harmless to the catalogue, since map has just
  // made a new array.
  return useMemo(
    () =>
      overlays
        .map(({ key, label, custom }) => ({
          value: key,
          label: custom ? label : (overlayDisplayName(key, label, t) ?? label),
        }))
        .sort((a, b) => a.label.localeCompare(b.label)),
    [overlays, t],
  );
}

interface OneProps {
  label: string;
  value: string;
  onPick: (key: string) => void;
}

export function OverlayPick({ label, value, onPick }: OneProps) {
  const t = useTranslate();
  return (
    <Combobox
      label={label}
      placeholder={t('control.seq.pickOverlay')}
      options={useOverlayOptions()}
      value={value}
      onPick={onPick}
    />
  );
}

interface ListProps {
  label: string;
  keys: readonly string[];
  onToggle: (key: string) => void;
}

export function OverlayPicks({ label, keys, onToggle }: ListProps) {
  // One callback serves both ways, so the parent has to toggle: a chip reports a key that is in
  // the list, the combobox one that isn't, as chosen keys are filtered out of its options. A key
  // without an option shows as itself and can still be removed.
  const t = useTranslate();
  const options = useOverlayOptions();
  return (
    <section className="seq-part" aria-label={label}>
      <h4 className="ui-caption">{label}</h4>
      <div className="seq-chips">
        {keys.map((key) => (
          <RemovableChip
            key={key}
            label={options.find(({ value }) => value === key)?.label ?? key}
            onRemove={() => onToggle(key)}
          />
        ))}
        <Combobox
          label={label}
          placeholder={t('control.seq.pickOverlay')}
          options={options.filter(({ value }) => !keys.includes(value))}
          onPick={onToggle}
        />
      </div>
    </section>
  );
}
