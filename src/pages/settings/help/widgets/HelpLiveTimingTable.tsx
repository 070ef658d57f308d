/*
 * Lists the columns of the live timing in a fixed order, each with its translated heading and an
 * explanation of what it shows.
 */
import timingTexts from '../../../core/texts/timing/texts.en.json' with { type: 'json' };
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../helpTexts.ts';
import { HelpTable } from './HelpTable.tsx';

// Runs on import, so these texts are registered before the table first renders.
addTexts(timingTexts);

// biome-ignore format: the order of the table
const columns = [
  'gained', 'num', 'driver', 'team', 'ir', 'lic', 'class', 'mfr', 'clpos', 'startPos', 'laps', 'gap', 'int', 'best',
  'last', 'pit', 'pitTime', 'pitBox', 'sincePit', 'tyre', 'inc', 'flag', 'gear', 'rpm', 'sectors', 'spd', 'top',
];

/** What the columns of the live timing say. */
export function HelpLiveTimingTable() {
  const t = useTranslate();
  return (
    <HelpTable heads={['control.help.lt.col.column', 'control.help.lt.col.shows']}>
      {columns.map((column) => {
        // One entry can stand for several headings: 'sectors' gives s1, s2 and s3, joined by ' / '
        // in one cell, while its explanation is looked up once.
        const labels = column === 'sectors' ? ['s1', 's2', 's3'] : [column];
        return (
          <tr key={column}>
            <td>
              <b>{labels.map((label) => t(`control.lt.col.${label}`)).join(' / ')}</b>
            </td>
            <td>{t(`control.help.lt.${column}`)}</td>
          </tr>
        );
      })}
    </HelpTable>
  );
}
