/*
 * Compares the present theme and scene with the recommended ones, lists each item as changing or
 * already set, and applies the differences after a question. The list is worked out anew on every
 * render from the live configuration and the fuel warnings typed here, so it needs no update of
 * its own after applying. Asking and done are local flags; the number of open changes decides
 * whether they have any effect.
 */
import { useState } from 'react';
import { studioTower } from '#common/domain/scene/studioPlaces.ts';
import { useSeenOverlays } from '../../../control/monitor/obsSources.ts';
import { jaskTourAnchors } from '../../../control/tour/jaskTour.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { StudioCard } from '../StudioCard.tsx';
import { Tip } from '../shell/Tip.tsx';
import {
  applyRecommended,
  type FuelWarnings,
  fuelWarnings,
  recommended,
  recommendedSettings,
} from './recommended.ts';

const { panes, flagHoldSec } = recommended;
/**
 * Numbers for the placeholders of the item texts. The scale is told in percent: a factor of 1
 * reads as 100.
 */
const figures = { ...panes, hold: flagHoldSec, scale: studioTower.scale * 100 };

/** What the studio's shows are made with, beside what holds now. One press changes the rest. */
export function RecommendedCard() {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const { theme, setThemeId } = useTheme();
  // Holds what was entered, which may be out of range. Nothing is written to the scene until the
  // changes are applied.
  const [typed, setTyped] = useState<FuelWarnings>(recommended.fuel);
  const [isAsking, ask] = useState(false);
  const [isDone, setDone] = useState(false);
  const isOnAir = useSeenOverlays().size > 0;
  // Everything below uses this limited pair, not `typed`. With 20 and 40 entered, both become 20.
  // The next commit spreads the limited pair, so raising the first to 50 afterwards leaves the
  // second at 20 and doesn't bring back 40.
  const fuel = fuelWarnings(typed);
  const now = { theme, config };
  const items = Object.entries(recommendedSettings(now, fuel));
  // An item without changes already holds. At 0 the button is disabled and the question can't
  // show.
  const n = items.filter(([, changes]) => changes).length;
  const question = t(n === 1 ? 'control.jask.rec.confirmOne' : 'control.jask.rec.confirm', { n });
  return (
    <StudioCard textKey="control.jask.rec" guide="app-navigation" wide anchor={jaskTourAnchors.overview}>
      <ul className="jask-rec">
        {items.map(([id, changes]) => (
          <li key={id} className={changes ? 'changes' : ''}>
            {t(`control.jask.rec.item.${id}`, { ...figures, ...fuel })}
            <small>{t(changes ? 'control.jask.rec.willChange' : 'control.jask.rec.already')}</small>
          </li>
        ))}
      </ul>
      <div className="jask-line">
        <span className="jask-tipped">
          {t('control.jask.rec.fuelPctShort')}
          <Tip text={t('control.jask.rec.fuelPct.tip')} />
        </span>
        <span className="jask-keys">
          {(['warn', 'critical'] as const).map((which) => (
            <span key={which} className="jask-tipped jask-soft">
              {t(`control.jask.rec.${which}`)}
              <NumberField
                label={t(`control.jask.rec.${which}`)}
                value={fuel[which]}
                min={1}
                max={which === 'warn' ? 90 : fuel.warn}
                unit="%"
                onCommit={(value) => setTyped({ ...fuel, [which]: value })}
              />
            </span>
          ))}
        </span>
      </div>
      {isAsking && n > 0 ? (
        // biome-ignore lint/a11y/useSemanticElements: a question with its answers is no set of fields.
        <div ref={reveal} role="group" className="jask-ask" aria-label={question}>
          <b>{question}</b>
          {isOnAir && <p className="jask-unsaved">{t('control.jask.rec.onAir')}</p>}
          <span className="jask-keys">
            <Button kind="quiet" autoFocus onClick={() => ask(false)}>
              {t('control.jask.cancel')}
            </Button>
            <Button
              kind="primary"
              onClick={() => {
                // `now` and `fuel` come from the same render as the question, so what is applied
                // is what the operator saw counted.
                applyRecommended(now, fuel, { setters, setThemeId });
                ask(false);
                // Never reset, but the text for it also needs `n === 0`: once a setting differs
                // again, the usual note returns.
                setDone(true);
              }}
            >
              {t('control.jask.rec.apply')}
            </Button>
          </span>
        </div>
      ) : (
        <div className="jask-line">
          <span className="jask-small" role="status">
            {t(isDone && n === 0 ? 'control.jask.rec.done' : 'control.jask.rec.noAir')}
          </span>
          <Button disabled={n === 0} onClick={() => ask(true)}>
            {n === 0 ? t('control.jask.rec.allSet') : t('control.jask.rec.review', { n })}
          </Button>
        </div>
      )}
    </StudioCard>
  );
}

/** It is taller than the key that it takes the place of. */
function reveal(question: HTMLElement | null): void {
  // React passes null when the question goes away. As a function of the module it keeps its
  // identity, so it runs when the question appears and not on each render, which would scroll the
  // page again.
  question?.scrollIntoView({ block: 'nearest' });
}
