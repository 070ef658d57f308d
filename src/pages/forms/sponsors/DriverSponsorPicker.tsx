/*
 * Draws one tick box for each partner and turns the ticks into a single value with three states:
 * null, an empty list, or a list of partner ids. It keeps no state of its own; each click hands
 * the next value to the caller, who must pass it back in for the ticks to move.
 */
import { MAX_DRIVER_SPONSORS, type SponsorRung } from '#common/domain/scene/partners/driverSponsors.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { shownName } from '../../core/ui/named.ts';
import '../../core/texts/forms/formTexts.ts';
import './sponsorFormTexts.ts';

interface Props {
  partners: readonly Partner[];
  /** Null: not set, others decide. Empty: no sponsor at all. */
  value: SponsorRung;
  onChange: (value: SponsorRung) => void;
  label: string;
  /** Offers to show no sponsor. */
  showNoneTick?: boolean;
}

export function DriverSponsorPicker({ partners, value, onChange, label, showNoneTick = true }: Props) {
  const t = useTranslate();
  // Null and the empty list look the same to the partner ticks; only the tick for no sponsor tells
  // them apart, through the length of the value itself.
  const chosen = value ?? [];
  // A new id goes to the end and the list is then cut. With a maximum of 2, ticking c on [a, b]
  // gives [a, b, c] and then [a, b], so the earlier choices win and the new tick does not take.
  const tick = (id: string, on: boolean) => {
    const next = on
      ? [...chosen, id].slice(0, MAX_DRIVER_SPONSORS)
      : chosen.filter((partnerId) => partnerId !== id);
    // The last one taken away leaves the choice to others again: no sponsor at all has its own tick.
    onChange(next.length > 0 ? next : null);
  };
  return (
    <fieldset className="form-block">
      <legend>{label}</legend>
      {partners.length === 0 && <p className="form-note">{t('control.broadcast.sponsors.noPartners')}</p>}
      <div className="ui-checks">
        {partners.map(({ id, name }) => (
          <Check key={id} checked={chosen.includes(id)} onChange={(on) => tick(id, on)}>
            {shownName(t, name)}
          </Check>
        ))}
        {showNoneTick && (
          <Check checked={value?.length === 0} onChange={(on) => onChange(on ? [] : null)}>
            {t('control.broadcast.sponsors.none')}
          </Check>
        )}
      </div>
      {chosen.length > 0 && (
        <div>
          <Button size="s" kind="quiet" onClick={() => onChange(null)}>
            {t('control.broadcast.sponsors.clearRow')}
          </Button>
        </div>
      )}
    </fieldset>
  );
}
