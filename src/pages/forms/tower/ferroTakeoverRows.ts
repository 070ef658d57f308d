/*
 * Lists a switch for each of two race states, caution and checkered, whose wipe covers the tower,
 * and the time that the flag is held. Only the switches need read, because both lie in one object.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import './towerFormTexts.ts';

const states = { caution: 'control.ovf.lb.ferro.tk.sc', checkered: 'control.ovf.lb.ferro.tk.chq' } as const;
const { min, max } = ovalPylon.fields.flagHoldSec;

/** Two moments of a race cover the tower in one of the looks. */
export const ferroTakeoverRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.ovf.lb.ferro.tk.head' },
  ...(['caution', 'checkered'] as const).map(
    (state): FormRow => ({
      kind: 'check',
      labelKey: states[state],
      tipKey: `${states[state]}.title`,
      // Asks stateWipeOn and not the stored map, so the form shows the answer that this function
      // gives.
      get: (config) => stateWipeOn(config.ovalPylon, state),
      // Spreads the stored switches first, so that turning caution off leaves checkered as it is.
      set: (on, { setOvalPylon }) =>
        setOvalPylon({ stateWipes: { ...read().ovalPylon.stateWipes, [state]: on } }),
    }),
  ),
  {
    kind: 'stepper',
    labelKey: 'control.ovf.lb.ferro.tk.hold',
    tipKey: 'control.ovf.lb.ferro.tk.hold.title',
    get: (config) => config.ovalPylon.flagHoldSec,
    set: (flagHoldSec, { setOvalPylon }) => setOvalPylon({ flagHoldSec }),
    min,
    max,
    step: 0.5,
    decimals: 1,
    unit: 's',
  },
  { kind: 'note', textKey: 'control.ovf.lb.ferro.tk.note' },
];
