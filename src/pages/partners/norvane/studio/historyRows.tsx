// Settings of the cards that tell of a league's past races.
import {
  type NorvaneHistorySettings,
  normalizeStatCardData,
  norvaneHistory,
} from '#common/domain/scene/norvane/history.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SceneSetters } from '../../../core/scene/sceneSetters.ts';
import type { FormRow, SelectRow } from '../../../forms/kit/rows.ts';
import { sectionRows } from '../../../forms/kit/sectionRows.ts';
import type { RowsOf } from '../../../forms/kit/settingsForm.tsx';
import { HistoryDrivers, HistoryLeague, HistorySeasons } from './historyControls.tsx';
import { historyOf } from './historySettings.ts';
import './studioTexts.ts';

type Card = Exclude<keyof NorvaneHistorySettings, 'leagueId'>;
const { fields } = norvaneHistory.of;
const text = (name: string) => `control.nv.hist.${name}`;

/** Writes a part of one card into the record, which is stored whole. */
function writer<C extends Card>(card: C, read: () => SceneConfig) {
  return (part: Partial<NorvaneHistorySettings[C]>, { setNorvaneHistory }: SceneSetters) => {
    const before = historyOf(read());
    setNorvaneHistory(normalizeStatCardData({ ...before, [card]: { ...before[card], ...part } }));
  };
}

const league: FormRow = { kind: 'own', Content: HistoryLeague };
const seasons: FormRow = { kind: 'own', Content: HistorySeasons };

/** Of a few whole numbers. */
function numberRow(
  labelKey: string,
  choices: readonly number[],
  get: (config: SceneConfig) => number,
  set: (value: number, setters: SceneSetters) => void,
): SelectRow {
  return {
    ...{ kind: 'select', labelKey, options: choices.map((n) => ({ value: String(n), label: String(n) })) },
    get: (config) => String(get(config)),
    set: (value, setters) => set(Number(value), setters),
  };
}

export const lastHereRows: RowsOf = (read) => {
  const write = writer('lastHere', read);
  const rows = sectionRows(fields.lastHere, (config) => historyOf(config).lastHere, write);
  return [
    league,
    rows.select('layout', text('layout'), text('layout.')),
    seasons,
    numberRow(
      text('races'),
      fields.lastHere.fields.races.words,
      (config) => historyOf(config).lastHere.races,
      (races, setters) => write({ races: races as 1 | 3 | 5 }, setters),
    ),
    rows.check('autoPreRace', text('autoPreRace')),
    rows.stepper('holdSec', text('hold'), { unit: 's' }),
  ];
};

export const careerRows: RowsOf = (read) => {
  const rows = sectionRows(fields.career, (config) => historyOf(config).career, writer('career', read));
  return [
    league,
    rows.select('layout', text('layout'), text('layout.')),
    seasons,
    rows.check('autoOnCamera', text('autoOnCamera')),
    rows.stepper('dwellSec', text('dwell'), { unit: 's' }),
    rows.stepper('cooldownMin', text('cooldown'), { unit: 'min' }),
    rows.stepper('holdSec', text('hold'), { unit: 's' }),
  ];
};

export const championshipRows: RowsOf = (read) => {
  const write = writer('championship', read);
  const rows = sectionRows(fields.championship, (config) => historyOf(config).championship, write);
  return [
    { kind: 'note', textKey: text('champNote') },
    rows.select('layout', text('layout'), text('layout.')),
    numberRow(
      text('rows'),
      fields.championship.fields.rows.words,
      (config) => historyOf(config).championship.rows,
      (count, setters) => write({ rows: count as 5 | 10 | 15 }, setters),
    ),
    rows.select('gapTo', text('gapTo'), text('gapTo.')),
    rows.check('autoAtFlag', text('autoAtFlag')),
    rows.stepper('holdSec', text('hold'), { unit: 's' }),
  ];
};

export const headToHeadRows: RowsOf = (read) => {
  const rows = sectionRows(
    fields.headToHead,
    (config) => historyOf(config).headToHead,
    writer('headToHead', read),
  );
  const isPicked = (config: SceneConfig) => historyOf(config).headToHead.pair === 'pick';
  return [
    league,
    rows.select('layout', text('layout'), text('layout.')),
    seasons,
    rows.select('pair', text('pair'), text('pair.')),
    { kind: 'own', Content: HistoryDrivers, show: isPicked },
    rows.check('autoOnBattle', text('autoOnPickBattle'), { show: isPicked }),
    rows.check('autoOnBattle', text('autoOnBattle'), { show: (config) => !isPicked(config) }),
    rows.stepper('dwellSec', text('dwell'), { unit: 's' }),
    rows.stepper('cooldownMin', text('cooldown'), { unit: 'min' }),
    rows.stepper('holdSec', text('hold'), { unit: 's' }),
  ];
};
