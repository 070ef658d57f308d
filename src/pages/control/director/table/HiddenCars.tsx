/*
 * Sums up the exclusions of the scene in one line, with a button to the settings where that page
 * exists. Car numbers are named one by one, drivers and classes only counted.
 */
import equal from 'fast-deep-equal';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';

/** Whom the operator hides from the graphics, and so from this table. A number may be another driver's by now. */
export function HiddenCars() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { drivers, classes, custIds = [] } = useSceneValue((config) => config.excludedEntities, equal);
  // Drivers 7 and 12 with three `custIds` give "#7", "#12" and one phrase with the count 3. Empty
  // lists add nothing.
  const hidden = [
    ...drivers.map((number) => `#${number}`),
    ...(custIds.length > 0 ? [t('control.lt.hidden.drivers', { count: custIds.length })] : []),
    ...(classes.length > 0 ? [t('control.lt.hidden.classes', { count: classes.length })] : []),
  ];
  // With nothing hidden the whole bar is left out, button included.
  if (hidden.length === 0) return null;
  return (
    <div className="ui-bar">
      <span className="ui-cut ui-soft">
        {t('control.lt.hidden', { what: new Intl.ListFormat(locale).format(hidden) })}
      </span>
      {hasControlPage('settings', 'league-classes') && (
        <Button kind="quiet" size="s" onClick={() => openControlPage('settings', 'league-classes')}>
          {t('control.lt.hidden.change')}
        </Button>
      )}
    </div>
  );
}
