// Championships that go out as files and come back.

import { decodeText } from '#common/league/csv.ts';
import { readChampionship } from '#common/league/points/readChampionship.ts';
import type { ChampionshipStore, StandingsTable } from '#common/league/points/types.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { drawPicture } from '../../core/storage/drawPicture.ts';
import { saveCsv, saveFile, saveJson } from '../../core/storage/saveFile.ts';
import { writeStandings } from './championshipCsv.ts';

/**
 * Goes by way of the bytes, since File.text() would take any file for UTF-8 and leave decodeText
 * no choice.
 */
export async function fileText(file: File): Promise<string> {
  return decodeText(new Uint8Array(await file.arrayBuffer()));
}

/** "Größe GT!" is "grosse-gt". */
export function fileNameOf(name: string): string {
  return nameSlug(name, 'championship');
}

export function saveStandings(name: string, standings: StandingsTable, format: 'csv' | 'json'): void {
  const file = `${fileNameOf(name)}-standings`;
  if (format === 'csv') saveCsv(`${file}.csv`, writeStandings(standings));
  else saveJson(`${file}.json`, standings);
}

/** Says above the table what it is of. False when the browser can't draw it. A light window has dark letters. */
export async function saveStandingsPicture(
  { name, group, after }: { name: string; group: string; after: string },
  table: HTMLElement,
  mode: 'dark' | 'light',
): Promise<boolean> {
  const backgroundColor = { dark: '#12151c', light: '#ffffff' }[mode];
  // A copy takes the title, the hint and the margin, so the table in the window stays as it is.
  const page = table.cloneNode(true) as HTMLElement;
  const title = document.createElement('h3');
  title.className = 'chp-title';
  // Without a group the dot goes too: "Cup" and "" give "Cup", not "Cup · ".
  title.textContent = [name, group].filter(Boolean).join(' · ');
  const state = document.createElement('p');
  state.className = 'chp-hint';
  state.textContent = after;
  page.prepend(title, state);
  // Out of sight, but where its styles hold.
  const margin = 24;
  // With border-box the padding is part of the width: a table of 600 px gets a page of 648 px, and
  // 600 px remain for its content.
  Object.assign(page.style, {
    position: 'fixed',
    left: '100vw',
    boxSizing: 'border-box',
    width: `${table.offsetWidth + 2 * margin}px`,
    padding: `${margin}px`,
  });
  table.after(page);
  // Undoes the fixed position for the drawing, where left: 100vw would push the page out of the
  // picture. A static element ignores left.
  const style = { position: 'static' };
  const picture = await drawPicture(page, { pixelRatio: 2, backgroundColor, style });
  page.remove();
  if (picture) saveFile(`${fileNameOf([name, group].join(' '))}-standings.png`, picture);
  return picture !== null;
}

/**
 * Takes just these two fields, so an id or a revision on the caller's object doesn't get into the
 * file.
 */
export function saveChampionshipFile({ config, rounds }: ChampionshipStore): void {
  saveJson(`${fileNameOf(config.name)}.champ.json`, { config, rounds });
}

/**
 * Answers "readJson" when the text can't be read or parsed, such as "{", and "notExport" for valid
 * JSON in which readChampionship finds no championship.
 */
export async function readChampionshipFile(
  file: File,
): Promise<ChampionshipStore | 'readJson' | 'notExport'> {
  try {
    return readChampionship(JSON.parse(await fileText(file))) ?? 'notExport';
  } catch {
    return 'readJson';
  }
}
