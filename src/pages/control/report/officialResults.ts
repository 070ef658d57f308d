import { isRecord } from '#common/lib/isRecord.ts';
import type { OfficialResults } from './raceReport.ts';

/** Waiting brings none: for a made-up race, or without the right to read them. */
const refusals: readonly unknown[] = ['no-access', 'unauthorized'];

/** Null until they are official, and for an answer that can't be read. Fails when they can't be had. */
export async function fetchOfficialResults(
  baseUrl: string,
  subSessionId: number,
): Promise<OfficialResults | null> {
  const response = await fetch(`${baseUrl}/api/iracing/results?subsession_id=${subSessionId}`);
  const answer: unknown = await response.json();
  if (isRecord(answer) && refusals.includes(answer.reason)) throw new Error(String(answer.reason));
  if (!isRecord(answer) || answer.ok !== true || !isRecord(answer.results)) return null;
  const { strengthOfField, numCautions, numLeadChanges, rows } = answer.results;
  const count = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);
  return {
    strengthOfField: count(strengthOfField),
    numCautions: count(numCautions),
    numLeadChanges: count(numLeadChanges),
    rows: (Array.isArray(rows) ? rows : []).flatMap((row: unknown) =>
      isRecord(row) && typeof row.custId === 'number' && typeof row.champPoints === 'number'
        ? [{ custId: row.custId, champPoints: row.champPoints }]
        : [],
    ),
  };
}
