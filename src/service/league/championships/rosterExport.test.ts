import { expect, onTestFinished, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { startSheetStandIn } from '../../../../tests/lib/sheetStandIn.ts';
import { createSheetClient, type SheetClient } from '../../document/sheets/sheetClient.ts';
import { createMockSheetRoster } from './mockSheetRoster.ts';
import { createRosterExport } from './rosterExport.ts';

const driver = (custId: number, carNumber: string, name: string) => ({
  status: 'active',
  carNumber,
  team: 'Red',
  drivers: [{ custId, name }],
});

function exportTo(client: Pick<SheetClient, 'fetchSheetRoster' | 'postSheetRosterUpsert'>, url: string) {
  const config = {
    ...defaultChampionshipConfig(),
    sheet: { url },
    cloudSeason: { mode: 'linked', leagueId: 'l', seasonId: 's' },
  };
  const roster = createRosterExport({
    client,
    // The same object each time, so a change to config reaches the export at once.
    configOf: () => config,
    tokenOf: () => 'word',
    readSeason: async () => ({
      ok: true,
      name: 'Night Cup',
      entries: [driver(7, '07', 'Kim'), driver(8, '8', '=cmd')],
    }),
    log: { info() {}, warn() {} },
  });
  return { roster, config };
}

test('only what the operator has seen is written, and only while the sheet is as he saw it', async () => {
  const sheet = await startSheetStandIn({
    Roster: [
      ['custId', 'car', 'driver', 'team'],
      [7, '7', 'Kim', 'Red'],
    ],
  });
  onTestFinished(sheet.stop);
  const { roster, config } = exportTo(createSheetClient(), sheet.url);
  // A refused preview ends the test with its reason.
  const preview = async () => {
    const answer = await roster.preview('cup');
    if (!answer.ok) throw new Error(answer.reason);
    return answer.plan;
  };
  const first = await preview();
  // Kim's car goes from 7 to 07, which is the update; driver 8 is not in the sheet yet, which is
  // the add.
  expect([first.adds.length, first.updates.length]).toEqual([1, 1]);
  // A wrong fingerprint is turned away before anything is sent and leaves the plan in place, so
  // the next write can still use it.
  expect(await roster.write('cup', 'another')).toMatchObject({ result: 'stale' });
  // The sheet changes behind the export's back. The fingerprint now fits the plan that was shown,
  // and it is the sheet's side that answers stale.
  sheet.tabs.Roster?.push([9, '9', 'Lee', 'Blue']);
  expect(await roster.write('cup', first.fingerprint)).toMatchObject({ result: 'stale' });

  const second = await preview();
  // The sheet is the same but the season is not the one noted at the preview.
  config.cloudSeason = { ...config.cloudSeason, seasonId: 'next' };
  expect(await roster.write('cup', second.fingerprint)).toMatchObject({ result: 'stale' });
  // Headings, Kim and Lee: none of the refused writes left a row.
  expect(sheet.tabs.Roster).toHaveLength(3);
  const third = await preview();
  expect(await roster.write('cup', third.fingerprint)).toMatchObject({
    result: 'written',
    added: 1,
    changed: 1,
  });
  // Lee's row stays untouched, and the added driver goes below it.
  expect(sheet.tabs.Roster?.map(([id, car]) => [String(id), String(car)])).toEqual([
    ['custId', 'car'],
    ['7', '07'],
    ['9', '9'],
    ['8', '8'],
  ]);
  // The successful write used up the plan, so it can't go out twice.
  expect(await roster.write('cup', third.fingerprint)).toMatchObject({ result: 'stale' });

  sheet.answer = '{"ok":false,"error":"unknown action"}';
  expect(await roster.preview('cup')).toEqual({ ok: false, reason: 'script-outdated' });
});

test('without a spreadsheet the export can be tried on a made-up one', async () => {
  const { roster } = exportTo(createMockSheetRoster(), 'https://sheet.example/exec');
  // Both rounds share one made-up sheet: the first writes drivers 7 and 8, and the second finds
  // nothing left to do.
  for (const result of ['written', 'nothing']) {
    const answer = await roster.preview('cup');
    expect(await roster.write('cup', answer.ok ? answer.plan.fingerprint : '')).toMatchObject({ result });
  }
});
