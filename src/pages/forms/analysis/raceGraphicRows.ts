// Forms of the graphics that sum a race up: weather, fastest laps, movers, packs.
import { fastestLaps } from '#common/domain/scene/fastestLaps.ts';
import { movers } from '#common/domain/scene/movers.ts';
import { weatherBanner } from '#common/domain/scene/weatherBanner.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { FastestLapsPartnerRow } from './FastestLapsPartnerRow.tsx';
import './analysisFormTexts.ts';

/**
 * Set on single rows, not on whole lists: the hold time and the number of laps listed, for
 * example, go without it.
 */
const unused = isReplaced;

/**
 * The writer takes just this section's setter out of those it is handed, so a row made from it
 * can't change another graphic.
 */
const weather = sectionRows(
  weatherBanner,
  (config) => config.weatherBanner,
  (part, { setWeatherBanner }) => setWeatherBanner(part),
);

/**
 * The list can be built once, when the module loads, because its rows are handed the config when
 * they are read and don't hold one.
 */
export const weatherBannerRows: readonly FormRow[] = [
  weather.select('style', 'control.ob.cfg.style', 'control.weatherBanner.style.', { unused }),
  weather.stepper('holdSec', 'control.weatherBanner.hold', { unit: 's' }),
  { kind: 'note', textKey: 'control.weatherBanner.note' },
];

/**
 * Covers the rows that map straight to a field of the section. The partner row is a component of
 * its own and does its own reading and writing.
 */
const laps = sectionRows(
  fastestLaps,
  (config) => config.fastestLaps,
  (part, { setFastestLaps }) => setFastestLaps(part),
);

/** All but the quick setting: whether the pop-up comes. */
export const fastestLapRows: readonly FormRow[] = [
  laps.select('mode', 'control.ovf.fll.mode', 'control.ovf.fll.mode.'),
  {
    kind: 'note',
    textKey: 'control.ovf.fll.board.note',
    // Just the note depends on the mode; the settings of the list below stay in place for each
    // mode.
    show: (config) => config.fastestLaps.mode === 'board',
  },
  { kind: 'head', textKey: 'control.ovf.fll.listHead' },
  laps.stepper('rows', 'control.ovf.fll.rows'),
  laps.text('title', 'control.ovf.fll.title', { placeholderKey: 'overlay.fastestLaps.title', unused }),
  laps.check('showTrack', 'control.ovf.fll.track', { unused }),
  { kind: 'own', Content: FastestLapsPartnerRow, unused },
  { kind: 'note', textKey: 'control.ovf.fll.dock.note' },
];

const gains = sectionRows(
  movers,
  (config) => config.movers,
  (part, { setMovers }) => setMovers(part),
);

/**
 * The last row is spelled out and not made by gains.select, as its field can be unset and needs a
 * value to show.
 */
export const moversRows: readonly FormRow[] = [
  gains.select('style', 'control.ovf.mv.styleLabel', 'control.ovf.mv.style.', { unused }),
  gains.select('mode', 'control.ovf.mv.showLabel', 'control.ovf.mv.mode.', { unused }),
  {
    kind: 'select',
    labelKey: 'control.ovf.mv.fromLabel',
    // An unset baseline reads as 'start', so the select has a matching option from the beginning.
    get: (config) => config.movers.baseline ?? 'start',
    // Narrows the select's text to the two known words. Anything but 'restart' is stored as
    // 'start', so after a choice the field is no longer unset.
    set: (value, { setMovers }) => setMovers({ baseline: value === 'restart' ? 'restart' : 'start' }),
    options: [
      { value: 'start', labelKey: 'control.ovf.mv.fromStart' },
      { value: 'restart', labelKey: 'control.ovf.mv.fromRestart' },
    ],
    unused,
  },
];

/** Its settings are all among the quick ones. */
export const draftPacksRows: readonly FormRow[] = [{ kind: 'note', textKey: 'control.ovf.packs.note' }];
