/*
 * Turns two lists of the scene's configuration into checks. A shipped view is on unless
 * `navHidden` names it, and a further panel is off unless `navExtra` does, so two empty lists mean
 * the navigation as shipped. Each click builds a new list and gives it to the scene's setter, and
 * the checks follow the configuration.
 */
import { dockPanels } from '../../control/registry.ts';
import { panelOfSection, SECTIONS } from '../../control/shell/sectionList.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { hasControlPage } from '../../core/windows/controlNavigation.ts';
import './appearanceTexts.ts';
import './appearance.css';

/** Views that the navigation always has: without them there is no way back to these settings, or to the show. */
const STAYING = ['live', 'account', 'settings'];

/** Which views the navigation of the control window offers. */
export function NavViewsPicker() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const navHidden = useSceneValue((config) => config.navHidden);
  const navExtra = useSceneValue((config) => config.navExtra);
  // The check shows the opposite, ticked when this is false, so the value is turned round both
  // when read and when set.
  const isLiveOnly = useSceneValue((config) => config.quickCueLiveOnly);
  const views = SECTIONS.flatMap(({ items }) => items);
  // Counts the panels of all views, also of those that are hidden or always stay, so that none of
  // them is offered a second time as an extra.
  const reachable = new Set(views.map(({ id }) => panelOfSection(id)));
  // A view that always stays gets no check, and so cannot be hidden here.
  const offered = views.filter(({ id }) => !STAYING.includes(id) && hasControlPage(id));
  const extra = dockPanels.filter(({ id, dev }) => !dev && !reachable.has(id));
  return (
    <div className="nvp">
      <h3 className="ui-caption">{t('control.settings.navviews.shipped')}</h3>
      <div className="nvp-grid">
        {offered.map(({ id, labelKey }) => (
          <Check
            key={id}
            checked={!navHidden.includes(id)}
            onChange={(on) => setters.setNavSections({ navHidden: toggled(navHidden, id, !on) })}
          >
            {t(labelKey)}
          </Check>
        ))}
      </div>
      <h3 className="ui-caption">{t('control.settings.navviews.quickcue')}</h3>
      <Check checked={!isLiveOnly} onChange={(on) => setters.setQuickCueScope(!on)}>
        {t('control.settings.navviews.quickcue.sticky')}
      </Check>
      {extra.length > 0 && (
        <>
          <h3 className="ui-caption">{t('control.settings.navviews.add')}</h3>
          <div className="nvp-grid">
            {extra.map(({ id, titleKey }) => (
              <Check
                key={id}
                checked={navExtra.includes(id)}
                onChange={(on) => setters.setNavSections({ navExtra: toggled(navExtra, id, on) })}
              >
                {t(id === 'sequences' ? 'control.settings.nav.automations' : titleKey)}
              </Check>
            ))}
          </div>
        </>
      )}
    </div>
  );
}

/**
 * Takes the id out before adding it, so it never stands there twice. With `['a', 'b']` and 'a',
 * true gives `['b', 'a']` and false gives `['b']`. The list passed in stays unchanged.
 */
function toggled(list: readonly string[], id: string, isIn: boolean): string[] {
  const others = list.filter((one) => one !== id);
  return isIn ? [...others, id] : others;
}
