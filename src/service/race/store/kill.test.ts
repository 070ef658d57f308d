/*
 * Kills a child process again and again while it writes laps and reports, and checks after each
 * kill what new stores find on disk. The child tells a lap only after reading back both files
 * through the queues that wrote them, so a told lap must survive. Each lane has a folder of its
 * own, and its next child carries on from the laps it finds there.
 */
import { readdirSync } from 'node:fs';
import { expect, test } from 'vitest';
import { runAndKill } from '../../../../tests/lib/runAndKill.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { FinishReportStore } from './finishReportStore.ts';
import { LapLog } from './lapLog.ts';

const KILLS = 8;
const LANES = 4;

/** Runs lap after lap, writes a finish report with each, and tells every lap that is on disk. */
const racesForever = `
import { FinishReportStore } from ${JSON.stringify(new URL('./finishReportStore.ts', import.meta.url).href)};
import { LapLog } from ${JSON.stringify(new URL('./lapLog.ts', import.meta.url).href)};
const folder = process.argv.at(-1);
const log = { warn: (message, fields) => console.error(message, fields) };
const reports = new FinishReportStore(folder, log);
const laps = new LapLog(folder, log);
const stored = await laps.open(7, 2);
const cars = Array.from({ length: 60 }, (_, carIdx) => ({ carIdx, position: 1, classPosition: 1, driverName: 'x'.repeat(500) }));
for (let lap = (stored[0]?.laps.at(-1)?.lap ?? 0) + 1; ; lap++) {
  laps.append(cars.map(({ carIdx }) => ({ carIdx, lap, timeSec: 60, sectors: [20, 20, 20] })));
  reports.capture({ subSessionId: 7, sessionNum: 2, status: 'final', trackName: '', seriesName: null, sessionKind: 'race',
    isTimedSession: false, sessionLapsTotal: null, cautionCount: lap, airTempC: 20, trackTempC: 20, trackWetness: 0, cars });
  await Promise.all([laps.open(7, 2), reports.get(7, 2)]);
  process.stdout.write(lap + '\\n');
}`;

test('a service killed while it writes loses neither a lap nor a finish report', {
  timeout: 60_000,
}, async () => {
  await Promise.all(Array.from({ length: LANES }, () => killRepeatedly(tempFolder())));
});

async function killRepeatedly(folder: string): Promise<void> {
  const log = { warn: () => {} };
  /** Laps that were being written at a kill: some cars may have them, others not. */
  const torn = new Set<number>();
  for (let kill = 0; kill < KILLS; kill++) {
    const reported = await runAndKill(racesForever, folder);
    const report = await new FinishReportStore(folder, log).get(7, 2);
    // A kill can come after the next report is written but before its lap is told: with 12 told,
    // 12 or 13 may stand there.
    expect([reported, reported + 1]).toContain(report?.cautionCount);
    const cars = await new LapLog(folder, log).open(7, 2);
    expect(cars).toHaveLength(60);
    const whole = (lap: number) => lap <= reported && !torn.has(lap);
    const expected = Array.from({ length: reported }, (_, index) => index + 1).filter(whole);
    for (const { laps } of cars) expect(laps.map(({ lap }) => lap).filter(whole)).toEqual(expected);
    // With 12 told, lap 13 may be on disk for some cars only. The next child goes on after the
    // first car's last lap, so if that car has 13, the others never get it. The lap is therefore
    // left out of all later comparisons.
    torn.add(reported + 1);
    // Neither a half-written .tmp nor a .bad may be left once both stores have opened the folder.
    expect(readdirSync(folder).sort()).toEqual(['laps-7-2.ndjson', 'report-7-2.json']);
  }
}
