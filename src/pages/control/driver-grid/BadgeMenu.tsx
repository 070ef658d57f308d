/*
 * Shows a button that opens a floating list of switches for the tiles. Nothing is stored here but
 * whether the list is open: the ticks are read from the preferences passed in, and each change
 * goes back as a patch of one field.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { floatExits } from '../../core/ui/floatExits.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { type DriverGridPrefs, dropPlacesRange } from './driverGridPrefs.ts';

interface Props {
  prefs: DriverGridPrefs;
  update: (patch: Partial<DriverGridPrefs>) => void;
}

/**
 * Each name is both a field of the preferences and the end of a text key, so a new entry needs a
 * field that holds a boolean and a text.
 */
const badges = ['showFlags', 'showFastest', 'showDelta', 'showDrop'] as const;
const parts = ['showPosition', 'showClassColor', 'showPaceCar'] as const;

/** What the tiles show beside the car. */
export function BadgeMenu({ prefs, update }: Props) {
  const t = useTranslate();
  // The button's element while the menu is open, null while it is closed. One value therefore says
  // both whether to draw the menu and where to attach it.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const { onKeyDown } = floatExits(anchor, () => setAnchor(null));
  // Serves both lists as the callback of map, hence the key on the element that it returns.
  const toggle = (key: (typeof badges)[number] | (typeof parts)[number]) => (
    <Check key={key} checked={prefs[key]} onChange={(on) => update({ [key]: on })}>
      {t(`control.driverGrid.badge.${key}`)}
    </Check>
  );
  return (
    <>
      <Button
        icon="adjustments-horizontal"
        iconEnd="chevron-down"
        aria-label={t('control.driverGrid.badges')}
        title={t('control.driverGrid.badges')}
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <span className="ui-word">{t('control.driverGrid.badges')}</span>
      </Button>
      {anchor && (
        <Float anchor={anchor} className="dg-menu" onClose={() => setAnchor(null)} onKeyDown={onKeyDown}>
          <Check checked={prefs.autoFit} onChange={(autoFit) => update({ autoFit })}>
            <span title={t('control.driverGrid.autoFit.title')}>{t('control.driverGrid.autoFit')}</span>
          </Check>
          <hr className="ui-rule" />
          {badges.map(toggle)}
          {prefs.showDrop && (
            <span className="ui-line">
              <span>{t('control.driverGrid.badge.dropPlaces')}</span>
              <NumberField
                label={t('control.driverGrid.badge.dropPlaces')}
                value={prefs.dropPlaces}
                {...dropPlacesRange}
                size="s"
                onCommit={(dropPlaces) => update({ dropPlaces })}
              />
            </span>
          )}
          <hr className="ui-rule" />
          {parts.map(toggle)}
        </Float>
      )}
    </>
  );
}
