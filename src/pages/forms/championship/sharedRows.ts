// Settings that the championship boards have in common.
import { championshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import './championshipFormTexts.ts';

/**
 * Works on the top level of the overlay section; settings nested deeper, such as `hero`, need a
 * writer that wraps them.
 */
export const board = sectionRows(
  championshipOverlay,
  (config) => config.championshipOverlay,
  (part, { setChampionshipOverlay }) => setChampionshipOverlay(part),
);

export const studioRow: FormRow = { kind: 'own', Content: () => StudioApplyRow({ section: 'championship' }) };

export const textSize = board.stepper('textScale', 'control.ovf.rel.fontScale', {
  as: 'percent',
  step: 5,
  unused: isReplaced,
});

export const pointsMode = board.select(
  'pointsMode',
  'control.ovf.champ.pointsMode',
  'control.ovf.champ.pointsMode.',
);

/**
 * Number pictures are switched on in the settings of the oval pylon, not in those of the
 * championship, so this looks at another section of the config.
 */
const hasPictures = ({ ovalPylon }: SceneConfig) => ovalPylon.numberArt.enabled;

/**
 * The picture checkbox and the note exclude each other: with pictures on the checkbox is offered,
 * otherwise the note stands in its place.
 */
export const numberRows: readonly FormRow[] = [
  board.check('showCarNumber', 'control.ovf.champ.showCarNumber'),
  board.check('numberArt', 'control.ovf.champ.numberArt', {
    tipKey: 'control.ovf.champ.numberArt.note',
    show: hasPictures,
    unused: isReplaced,
  }),
  {
    kind: 'note',
    textKey: 'control.ovf.champ.numberArt.off',
    show: (config) => !hasPictures(config),
  },
];
