/*
 * Translates the labels that designs carry as plain English words. A label is matched against the
 * pattern for a number of rows first, then looked up in a fixed table whose entries are the last
 * part of a text key. Anything else is returned unchanged, so a new label in a design needs both
 * an entry here and a text.
 */
import type { Translate } from '#common/lib/translateType.ts';
import './raceDayTexts.ts';

/** As finished designs call what can be changed about them. */
const known: Readonly<Record<string, string>> = {
  'Accent colour': 'accent',
  'Second colour': 'accent2',
  'Panel colour': 'panel',
  'Name style': 'nameStyle',
  'Full name': 'fullName',
  Surname: 'surname',
  'Three letters': 'code',
  'Initial and surname': 'initial',
  Rows: 'rows',
  Title: 'title',
  Entrance: 'entrance',
  Words: 'words',
  Name: 'name',
  Logo: 'logo',
  'Logo and name': 'logoAndName',
  Show: 'show',
  Hide: 'hide',
  'Show gap': 'showGap',
  'Show car number': 'showNumber',
  'Show team': 'showTeam',
  'Show class': 'showClass',
  'Show lap time': 'showLapTime',
  'Show logo': 'showLogo',
  'Show championship name': 'showChampionship',
  'Sponsor name': 'sponsorName',
  'Sponsor logo': 'sponsorLogo',
  'Show sponsor as': 'sponsorAs',
  Black: 'black',
  'Brand accent': 'brandAccent',
  'Date and time': 'dateTime',
  'Fit the content': 'fitContent',
  'Full width': 'fullWidth',
  'Lap time': 'lapTime',
  'Next race': 'nextRace',
  'Next race words': 'nextRaceWords',
  'Your own words': 'ownWords',
  'Race name': 'raceName',
  Red: 'red',
  'Show second and third': 'showPodium',
  Tagline: 'tagline',
  'Team logo': 'teamLogo',
  'Track name': 'trackName',
  Website: 'website',
  White: 'white',
  Width: 'width',
};

/** The label of a setting or of one of its options, in the reader's language. What somebody has typed stays. */
export function controlWords(label: string, t: Translate): string {
  // The whole label has to match: "8 rows" gives "8", while "Rows" goes on to the table. The
  // digits stay a string, so "0" counts as found too.
  const rows = /^(\d+) rows$/.exec(label)?.[1];
  if (rows) return t('control.quickLabel.rowsN', { n: rows });
  // Labels can be free text, so only the table's own entries count; a plain lookup of
  // "constructor" would find what every object inherits. Case and spaces must match exactly.
  return Object.hasOwn(known, label) ? t(`control.quickLabel.${known[label]}`) : label;
}
