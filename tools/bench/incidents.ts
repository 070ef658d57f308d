/*
 * Runs simulated road and oval races through the incident trial, pools the readings of each field
 * size and prints how many records were true and how many expected incidents were found.
 */
import { type Reading, runIncidentTrial } from '../../tests/lib/incidentTrial.ts';

export const name = 'Incidents found in how the cars move, against what truly happened in simulated races';

/** Never looked at while the detector was tuned. */
const seeds = [201, 202, 203];
const bigFields = [204, 205];

export async function run(): Promise<void> {
  for (const event of ['road', 'oval'] as const) {
    report(
      `${event}, 26 cars`,
      seeds.map((seed) => runIncidentTrial({ event, seed })),
    );
    report(
      `${event}, 60 cars`,
      bigFields.map((seed) => runIncidentTrial({ event, seed, cars: 60, framesPerSec: 2 })),
    );
  }
}

/**
 * All races are pooled before dividing, so a race with many incidents weighs more. With 18 true
 * records of 20, precision is 0.90; with 18 of 24 incidents found, recall is 0.75.
 */
function report(what: string, readings: readonly Reading[]): void {
  const expected = readings.flatMap((reading) => reading.expected);
  const records = readings.flatMap((reading) => reading.records);
  const found = expected.filter(({ record }) => record !== null);
  const right = records.filter(({ isTrue }) => isTrue);
  const precision = (right.length / records.length).toFixed(2);
  const recall = (found.length / expected.length).toFixed(2);
  console.log(
    `  ${what}: precision ${precision} of ${records.length} records, recall ${recall} of ${expected.length} incidents`,
  );
}
