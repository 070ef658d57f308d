/*
 * Declares the form of the hot-lap cards as a list of rows: the caller, then the cards, then the
 * tower. Plain settings go through qualifying, rows that need hooks bring their own component, and
 * the onboard check works on the camera rule of this overlay instead.
 */
import equal from 'fast-deep-equal';
import { defaultCameraRule } from '#common/domain/overlays/lookup.ts';
import { effectiveCameraRule } from '#common/domain/scene/cameraRules.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isFerroSignalLook } from '../../logic/tower/towerLook.ts';
import type { FormRow } from '../kit/rows.ts';
import { CallerRows } from './CallerRows.tsx';
import { HotLapFigureRows } from './HotLapFigureRows.tsx';
import { qualifying, sizeRow } from './qualifyingRows.ts';
import { TowerSectorsRow } from './TowerSectorsRow.tsx';

/**
 * Camera rules are read and written under this one key; with two different keys the check would
 * not show what it had set.
 */
const KEY = 'hot-lap-cards';

/**
 * Compared by content, so a stored rule that equals the default also counts as the default.
 */
const isOnboardOnly = (config: SceneConfig) =>
  equal(effectiveCameraRule(config, KEY), defaultCameraRule(KEY));

/** The operator has named cameras of his own. */
function hasOwnCameras(config: SceneConfig): boolean {
  // The rule can be null, and one that is merely off has an empty match; neither names cameras, so
  // the note stays hidden for both.
  const rule = effectiveCameraRule(config, KEY);
  return !isOnboardOnly(config) && rule !== null && rule.match.length > 0;
}

export const hotLapRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.hlc.note' },
  { kind: 'own', Content: CallerRows },

  { kind: 'head', textKey: 'control.ovf.hlc.cards.head' },
  sizeRow('cardsSizePct', 'control.ovf.hlc.size', 'control.ovf.hlc.size.title'),
  qualifying.stepper('cards', 'control.ovf.hlc.cards', { tipKey: 'control.ovf.hlc.cards.note' }),
  qualifying.check('onAirFirst', 'control.ovf.hlc.onAirFirst', { tipKey: 'control.ovf.hlc.onAirFirst.note' }),
  {
    kind: 'check',
    labelKey: 'control.ovf.hlc.onboard',
    tipKey: 'control.ovf.hlc.onboard.note',
    get: isOnboardOnly,
    // Ticking passes null rather than a copy of the default rule. Unticking sets a rule that is
    // off and matches no camera, which is not taken for cameras of the operator's own.
    set: (on, { setCameraRule }) => setCameraRule(KEY, on ? null : { mode: 'off', match: [] }),
  },
  { kind: 'note', textKey: 'control.ovf.hlc.onboard.custom', show: hasOwnCameras },
  qualifying.check('hideOverlapping', 'control.ovf.hlc.hideOverlapping', {
    tipKey: 'control.ovf.hlc.hideOverlapping.note',
  }),
  qualifying.stepper('resultHoldSec', 'control.ovf.hlc.hold', { unit: 's' }),
  qualifying.select('picture', 'control.ovf.hlc.picture', 'control.ovf.hlc.picture.', {
    unused: ({ themeId }) => isFerroSignalLook(themeId),
  }),
  { kind: 'own', Content: HotLapFigureRows },

  { kind: 'head', textKey: 'control.ovf.hlc.tower.head' },
  { kind: 'own', Content: TowerSectorsRow },
];
