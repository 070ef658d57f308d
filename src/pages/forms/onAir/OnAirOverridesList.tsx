/*
 * Lists the stored overrides, one line per driver, with a button that removes the whole override
 * by setting it to null. A line joins the values in the order of onAirFields and skips those not
 * set. Nothing is kept here: the list renders from the scene config and goes away with the last
 * override.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './onAir.css';
import { onAirFields } from './onAirFields.ts';

/** Every driver whom viewers see otherwise than the rosters have him; nothing when there is none. */
export function OnAirOverridesList() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // Object keys are strings, hence Number(custId) on clearing. Integer keys come in ascending
  // order, so 42 stored before 7 is still listed after it.
  const overrides = Object.entries(useSceneValue((config) => config.onAirOverrides));
  if (overrides.length === 0) return null;
  return (
    <section className="onair-block warn">
      <b>{t('control.onAir.active', { n: overrides.length })}</b>
      <p>{t('control.onAir.activeHint')}</p>
      <ul className="onair-rows">
        {overrides.map(([custId, override]) => (
          <li key={custId}>
            <span className="ui-faint">#{custId}</span>
            <span className="onair-text">
              {onAirFields.flatMap(({ field }) => override[field] ?? []).join(' · ')}
            </span>
            <Button
              size="s"
              kind="quiet"
              aria-label={`${t('control.onAir.clear')}: #${custId}`}
              onClick={() => setters.setOnAirOverride(Number(custId), null)}
            >
              {t('control.onAir.clear')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  );
}
