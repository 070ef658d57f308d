/*
 * Builds the rows of the form for the number-plate style of the driver's card. What belongs to the
 * card itself goes through the shared `card` rows, and what belongs to the nested `pylonPlate`
 * goes through `withRest`, which lays the change over the current plate before `setDriverCard` is
 * called. The two predicates at the top look at the chosen championship figures and decide whether
 * the rows on layout, rotation and the note are shown.
 */
import { driverCard, PLATE_CHAMP_STATS, type PylonPlate } from '#common/domain/scene/driverCard.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { driverCard as card } from '../kit/sharedSections.ts';
import { badgeRows } from './badgeRows.tsx';

const { pylonPlate } = driverCard.fields;

/**
 * An empty `champStats` means that the plate tells nothing of the championship.
 */
const hasChampionship = ({ driverCard: { pylonPlate: plate } }: SceneConfig) => plate.champStats.length > 0;

/** Whether there is more than one figure for the same place. */
function takesTurns(config: SceneConfig): boolean {
  // With `showLapsLed` on, `showPitDelta` off and one championship figure the sum is 1 + 0 + 1 =
  // 2, so the figures rotate; with that one figure alone it is 1, and they don't.
  const { showLapsLed, showPitDelta, pylonPlate: plate } = config.driverCard;
  if (plate.statLayout === 'stack' && hasChampionship(config)) return false;
  return Number(showLapsLed) + Number(showPitDelta) + plate.champStats.length > 1;
}

/** The driver's card as a number plate. */
export function plateRows(read: () => SceneConfig): readonly FormRow[] {
  // The plate is read when a change is written, not when the rows are built, so a row that was
  // built earlier doesn't bring back old values of its neighbours.
  const withRest = (part: Partial<PylonPlate>) => ({
    pylonPlate: { ...read().driverCard.pylonPlate, ...part },
  });
  const plate = sectionRows(
    pylonPlate,
    (config) => config.driverCard.pylonPlate,
    (part, { setDriverCard }) => setDriverCard(withRest(part)),
  );
  return [
    { kind: 'head', textKey: 'control.ovf.dc.pp.head' },
    card.select('posPrefix', 'control.ovf.dc.posPrefixLabel', 'control.ovf.dc.posPrefix.'),
    plate.check('startingTab', 'control.ovf.dc.pp.startingTab'),
    {
      kind: 'check',
      labelKey: 'control.ovf.dc.pp.nameAccent',
      // Stored as a word but shown as a tick: a value other than 'surname' reads as off.
      get: (config) => config.driverCard.pylonPlate.nameAccent === 'surname',
      set: (on, { setDriverCard }) => setDriverCard(withRest({ nameAccent: on ? 'surname' : 'none' })),
    },
    card.check('showLapsLed', 'control.ovf.dc.showLapsLed'),
    card.check('showPitDelta', 'control.ovf.dc.showPitDelta'),
    {
      kind: 'order',
      labelKey: 'control.ovf.dc.pp.champStats',
      items: PLATE_CHAMP_STATS.map((value) => ({ value, labelKey: `control.ovf.dc.pp.stat.${value}` })),
      get: (config) => config.driverCard.pylonPlate.champStats,
      // The cast rests on `items` above, which offers values from `PLATE_CHAMP_STATS` only.
      set: (stats, { setDriverCard }) =>
        setDriverCard(withRest({ champStats: stats as PylonPlate['champStats'] })),
    },
    plate.text('championLabel', 'control.ovf.dc.pp.championLabel', {
      placeholderKey: 'control.ovf.dc.pp.championLabel.ph',
      show: (config) => config.driverCard.pylonPlate.champStats.includes('champRank'),
    }),
    plate.select('statLayout', 'control.ovf.dc.pp.statLayout', 'control.ovf.dc.pp.statLayout.', {
      show: hasChampionship,
    }),
    card.stepper('statRotateSec', 'control.ovf.dc.statRotate', { unit: 's', show: takesTurns }),
    { kind: 'note', textKey: 'control.ovf.dc.pp.champNote', show: hasChampionship },
    ...badgeRows(
      pylonPlate.fields.badge,
      (config) => config.driverCard.pylonPlate.badge,
      (part, { setDriverCard }) =>
        setDriverCard(withRest({ badge: { ...read().driverCard.pylonPlate.badge, ...part } })),
    ),
  ];
}
