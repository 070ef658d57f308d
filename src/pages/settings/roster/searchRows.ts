// What the search of the settings finds around drivers and classes.
import type { SearchRow } from '../searchRow.ts';
import './rosterTexts.ts';

/** Stands with the ways back to the start. */
export const configFileRow: SearchRow = {
  labelKey: 'control.settings.roster.cfg.label',
  termsKey: 'control.settings.roster.cfg.terms',
};

export const rosterSearchRows: readonly SearchRow[] = [
  {
    section: 'league-profiles',
    labelKey: 'control.settings.roster.csv.label',
    termsKey: 'control.settings.roster.csv.terms',
  },
  { section: 'league-profiles', labelKey: 'control.settings.roster.clean.label' },
  { section: 'league-profiles', labelKey: 'control.settings.roster.league.label' },
  {
    section: 'league-classes',
    labelKey: 'control.settings.roster.classNames.label',
    termsKey: 'control.settings.roster.classNames.terms',
  },
  {
    section: 'league-classes',
    labelKey: 'control.settings.roster.exclude.label',
    termsKey: 'control.settings.roster.exclude.terms',
  },
];
