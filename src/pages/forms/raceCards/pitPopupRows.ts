/*
 * Lists the form rows of the pit popup: when it shows, which cars it takes and in what order, and
 * what a card tells. Fields are bound to config.pitPopup through sectionRows. Where a row is
 * spread and max follows, the max written here wins over the one sectionRows gave: 8 for maxCards
 * and 900 for maxStopSec.
 */
import { pitPopup } from '#common/domain/scene/pitPopup.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceCardTexts.ts';

/**
 * Fields lie directly in config.pitPopup, so a changed part goes to the setter as it is, without a
 * level around it.
 */
const rows = sectionRows(
  pitPopup,
  (config) => config.pitPopup,
  (part, { setPitPopup }) => setPitPopup(part),
);

/** All but the quick settings: whether it shows, and how long a card stays. */
export const pitPopupRows: readonly FormRow[] = [
  rows.select('showDuring', 'control.ovf.pit.showDuring', 'control.ovf.pit.showDuring.'),
  rows.select('showOn', 'control.ovf.pit.showOn', 'control.ovf.pit.showOn.'),
  rows.select('order', 'control.ovf.pit.order', 'control.ovf.pit.order.'),
  rows.select('positionMode', 'control.ovf.pit.positionMode', 'control.ovf.pit.positionMode.'),
  rows.stepper('topOnly', 'control.ovf.pit.topOnly', { tipKey: 'control.ovf.pit.topOnlyAll' }),
  { ...rows.stepper('maxCards', 'control.ovf.pit.maxCards'), max: 8 },
  {
    ...rows.stepper('maxStopSec', 'control.ovf.pit.maxStopSec', {
      unit: 's',
      step: 5,
      tipKey: 'control.ovf.pit.maxStopOff',
    }),
    max: 900,
  },
  rows.check('showCycleDelta', 'control.ovf.pit.showCycleDelta', {
    // This league's cards have the places before and after the stop.
    unused: ({ themeId, isReplaced: replaced }) => !replaced && themeId === 'norvane',
  }),
  { kind: 'note', textKey: 'control.ovf.pit.note' },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'pit-popup' }) },
  {
    kind: 'note',
    textKey: 'control.ovf.pit.studioNote',
    // Depends on the look alone, not on any setting, hence the ignored first argument.
    show: (_, look) => isReplaced(look),
  },
  { kind: 'own', Content: OverlayGlowRows },
];
