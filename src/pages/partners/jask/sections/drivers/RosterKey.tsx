/*
 * Offers a link-like button to the settings page with the roster, and renders nothing where that
 * page does not exist.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { hasControlPage, openControlPage } from '../../../../core/windows/controlNavigation.ts';
import '../sectionTexts.ts';

/** The way to the operator's own list of drivers. */
export function RosterKey() {
  const t = useTranslate();
  // Asks for the same page and section that the click opens, so the two pairs must change
  // together.
  if (!hasControlPage('settings', 'league-profiles')) return null;
  return (
    <button
      type="button"
      className="jask-link"
      onClick={() => openControlPage('settings', 'league-profiles')}
    >
      {t('control.jask.drivers.openRoster')}
    </button>
  );
}
