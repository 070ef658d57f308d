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
import { type CardOfSeasons, HistoryDrivers, HistoryLeague, HistorySeasons } from './historyControls.tsx';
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
const seasonsOf = (card: CardOfSeasons): FormRow => ({
  kind: 'own',
  Content: () => <HistorySeasons card={card} />,
});
const seasons = {
  lastHere: seasonsOf('lastHere'),
  career: seasonsOf('career'),
  headToHead: seasonsOf('headToHead'),
};

/** Of a few whole numbers. */
function numberRow<N extends number>(
  labelKey: string,
  choices: readonly N[],
  get: (config: SceneConfig) => N,
  set: (value: N, setters: SceneSetters) => void,
): SelectRow {
  return {
    kind: 'select',
    labelKey,
    options: choices.map((n) => ({ value: String(n), label: String(n) })),
    get: (config) => String(get(config)),
    set(value, setters) {
      const chosen = choices.find((n) => String(n) === value);
      if (chosen !== undefined) set(chosen, setters);
    },
  };
}

export const lastHereRows: RowsOf = (read) => {
  const write = writer('lastHere', read);
  const rows = sectionRows(fields.lastHere, (config) => historyOf(config).lastHere, write);
  return [
    league,
    rows.select('layout', text('layout'), text('layout.')),
    seasons.lastHere,
    numberRow(
      text('races'),
      fields.lastHere.fields.races.words,
      (config) => historyOf(config).lastHere.races,
      (races, setters) => write({ races }, setters),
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
    seasons.career,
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
      (count, setters) => write({ rows: count }, setters),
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
    seasons.headToHead,
    rows.select('pair', text('pair'), text('pair.')),
    { kind: 'own', Content: HistoryDrivers, show: isPicked },
    rows.check('autoOnBattle', text('autoOnPickBattle'), { show: isPicked }),
    rows.check('autoOnBattle', text('autoOnBattle'), { show: (config) => !isPicked(config) }),
    rows.stepper('dwellSec', text('dwell'), { unit: 's' }),
    rows.stepper('cooldownMin', text('cooldown'), { unit: 'min' }),
    rows.stepper('holdSec', text('hold'), { unit: 's' }),
  ];
};
