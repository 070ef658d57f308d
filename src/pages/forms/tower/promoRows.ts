/*
 * Lists the steppers that set how often each promo covers the tower. One number stands for two
 * stored fields: 0 means no takeover, anything above means a takeover at that interval. The first
 * promo has a row for league towers only.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { isLeagueTower } from './towerLooks.ts';
import './towerFormTexts.ts';

const SHORTEST_SEC = 60;

function everyRow(section: 'morvat' | 'qorPromo', setter: 'setMorvat' | 'setQorPromo'): FormRow {
  return {
    kind: 'stepper',
    labelKey: `control.ovf.lb.promo.${section}`,
    tipKey: 'control.ovf.lb.promo.never',
    get: ({ [section]: { takeover, takeoverIntervalSec } }: SceneConfig) =>
      takeover ? takeoverIntervalSec : 0,
    // Entering 20 stores takeover true with 60 s, the shortest interval; 0 stores takeover false
    // with 0.
    set: (sec, setters) =>
      setters[setter]({
        takeover: sec > 0,
        takeoverIntervalSec: sec > 0 ? Math.max(SHORTEST_SEC, sec) : 0,
      }),
    min: 0,
    max: 3600,
    step: SHORTEST_SEC,
    unit: 's',
  };
}

/** What covers the tower for a moment to speak of the league, or of this program. */
export const promoRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.ovf.lb.promo.head' },
  { ...everyRow('morvat', 'setMorvat'), show: isLeagueTower },
  everyRow('qorPromo', 'setQorPromo'),
];
