// Whether a file holds the results of a rally.
import type { RallyEntrant, RallyResult, RallyResultsFile, RallyStage } from '../../domain/bridge/rally.ts';
import {
  DocumentError,
  expectArray,
  expectIdentifier,
  expectPlainObject,
  expectText,
  expectUtcTimestamp,
  expectWhole,
  fail,
} from './strictChecks.ts';

/**
 * Compared strictly, so the text "1" is refused as well.
 */
export const RESULTS_VERSION = 1;
/**
 * The limits hold separately: 100 stages with 500 entrants could have 50000 results, but no more
 * than 10000 are taken.
 */
const MOST_STAGES = 100;
const MOST_ENTRANTS = 500;
/** Three times those of the largest rallies. The running show waits while they are checked. */
const MOST_RESULTS = 10_000;
const MOST_LETTERS = 120;
const MOST_VERSION_LETTERS = 64;
/** A week: of one time, and of all times of an entrant together. */
const MOST_MS = 604_800_000;

/**
 * Only searched for a match, so the order has no meaning here. The found entry also gives the
 * status its type without a cast.
 */
const resultStatuses: readonly RallyResult['status'][] = ['finished', 'provisional', 'dnf', 'dns', 'dsq'];

export type RallyResultsAnswer =
  | { readonly ok: true; readonly value: RallyResultsFile }
  | { readonly ok: false; readonly error: { readonly path: string; readonly message: string } };

export function parseRallyResults(text: string): RallyResultsAnswer {
  // Unknown rather than the any of JSON.parse, so the value can't be used before it is validated.
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return { ok: false, error: { path: '$', message: 'Expected JSON.' } };
  }
  return validateRallyResults(value);
}

/** Names the first thing that is wrong. */
export function validateRallyResults(value: unknown): RallyResultsAnswer {
  try {
    return { ok: true, value: readDocument(value) };
  } catch (error) {
    // Only a refusal of the document becomes an answer. Any other error is a failure of the
    // program and is thrown on, not reported as a mistake in the file.
    if (!(error instanceof DocumentError)) throw error;
    return { ok: false, error: { path: error.path, message: error.message } };
  }
}

/**
 * The first check that fails throws, so the order of reading decides which mistake is named.
 * Stages and entrants have to be read before the results that refer to them. The answer is built
 * anew from the checked values.
 */
function readDocument(value: unknown): RallyResultsFile {
  const file = expectPlainObject(value, '$', [
    'schemaVersion',
    'eventId',
    'runId',
    'source',
    'generatedAt',
    'stages',
    'entrants',
    'results',
  ]);
  // The field names are checked before this, so a file of another version with a new field is
  // refused for the field.
  if (file.schemaVersion !== RESULTS_VERSION) fail('$.schemaVersion', `Expected ${RESULTS_VERSION}.`);
  const eventId = expectIdentifier(file.eventId, '$.eventId');
  const runId = expectIdentifier(file.runId, '$.runId');
  const source = expectPlainObject(file.source, '$.source', ['id', 'gameVersion']);
  const id = expectIdentifier(source.id, '$.source.id');
  const gameVersion = expectText(source.gameVersion, '$.source.gameVersion', MOST_VERSION_LETTERS);
  const generatedAt = expectUtcTimestamp(file.generatedAt, '$.generatedAt');
  const stages = readStages(file.stages);
  const entrants = readEntrants(file.entrants);
  const results = readResults(file.results, stages, entrants);
  return {
    schemaVersion: RESULTS_VERSION,
    eventId,
    runId,
    source: { id, gameVersion },
    generatedAt,
    stages,
    entrants,
    results,
  };
}

/**
 * Returns the stages by ascending order, whatever their order in the file; the cumulative tables
 * need that.
 */
function readStages(value: unknown): RallyStage[] {
  const ids = new Set<string>();
  const orders = new Set<number>();
  const stages = expectArray(value, '$.stages', 1, MOST_STAGES).map((entry, index): RallyStage => {
    const path = `$.stages[${index}]`;
    const stage = expectPlainObject(entry, path, ['stageId', 'routeId', 'order', 'name']);
    const stageId = expectIdentifier(stage.stageId, `${path}.stageId`);
    if (ids.has(stageId)) fail(`${path}.stageId`, 'Duplicate stage occurrence.');
    ids.add(stageId);
    const routeId = expectIdentifier(stage.routeId, `${path}.routeId`);
    // The wide limit leaves 0 and 101 to the check below, which gives them the same message as a
    // duplicate.
    const order = expectWhole(stage.order, `${path}.order`, Number.MAX_SAFE_INTEGER);
    if (order < 1 || order > MOST_STAGES || orders.has(order)) {
      fail(`${path}.order`, 'Expected a unique one-based stage order.');
    }
    orders.add(order);
    // The name is optional and stays absent when the file has none. One that is present must be
    // valid text, so null is refused.
    const name = 'name' in stage ? { name: expectText(stage.name, `${path}.name`, MOST_LETTERS) } : {};
    return { stageId, routeId, order, ...name };
  });
  // All differ: without a gap the highest is their number.
  if (Math.max(...orders) !== stages.length) fail('$.stages', 'Stage order must be contiguous from one.');
  // Sorted last, so the paths in errors count entries as the file does. The array is the new one
  // from map, and the caller's stays as it was.
  return stages.sort((a, b) => a.order - b.order);
}

function readEntrants(value: unknown): RallyEntrant[] {
  const ids = new Set<string>();
  return expectArray(value, '$.entrants', 1, MOST_ENTRANTS).map((entry, index) => {
    const path = `$.entrants[${index}]`;
    const entrant = expectPlainObject(entry, path, ['entrantId', 'displayName', 'classId']);
    const entrantId = expectIdentifier(entrant.entrantId, `${path}.entrantId`);
    if (ids.has(entrantId)) fail(`${path}.entrantId`, 'Duplicate entrant.');
    ids.add(entrantId);
    const displayName = expectText(entrant.displayName, `${path}.displayName`, MOST_LETTERS);
    // A missing class and null both mean that the entrant has none.
    const classId = entrant.classId ?? null;
    return {
      entrantId,
      displayName,
      classId: classId === null ? null : expectIdentifier(classId, `${path}.classId`),
    };
  });
}

function readResults(
  value: unknown,
  stages: readonly RallyStage[],
  entrants: readonly RallyEntrant[],
): RallyResult[] {
  const stageIds = new Set(stages.map(({ stageId }) => stageId));
  // What has been read so far for each entrant. Attempt ids must differ only within one entrant,
  // so two entrants may use the same one.
  const seen = new Map(
    entrants.map(({ entrantId }) => [
      entrantId,
      { stages: new Set<string>(), attempts: new Set<string>(), totalMs: 0 },
    ]),
  );
  return expectArray(value, '$.results', 0, MOST_RESULTS).map((entry, index) => {
    const path = `$.results[${index}]`;
    const result = expectPlainObject(entry, path, [
      'entrantId',
      'stageId',
      'attemptId',
      'status',
      'rawDrivingTimeMs',
      'gamePenaltyMs',
      'stewardPenaltyMs',
    ]);
    const entrantId = expectIdentifier(result.entrantId, `${path}.entrantId`);
    const stageId = expectIdentifier(result.stageId, `${path}.stageId`);
    const attemptId = expectIdentifier(result.attemptId, `${path}.attemptId`);
    // An entrant has to be known before his sets can be used; fail never returns, so what follows
    // has no undefined to handle.
    const entrant = seen.get(entrantId) ?? fail(`${path}.entrantId`, 'Unknown entrant.');
    if (!stageIds.has(stageId)) fail(`${path}.stageId`, 'Unknown stage occurrence.');
    if (entrant.stages.has(stageId)) fail(path, 'Multiple scored attempts for one entrant/stage.');
    if (entrant.attempts.has(attemptId)) {
      fail(`${path}.attemptId`, 'Attempt identifier reused for this entrant.');
    }
    entrant.stages.add(stageId);
    entrant.attempts.add(attemptId);
    const status =
      resultStatuses.find((known) => known === result.status) ??
      fail(`${path}.status`, 'Unknown result status.');
    // Null must be written out: a missing field is undefined and fails as no whole number. Results
    // other than finished ones may have a time or null.
    const rawDrivingTimeMs =
      result.rawDrivingTimeMs === null
        ? null
        : expectWhole(result.rawDrivingTimeMs, `${path}.rawDrivingTimeMs`, MOST_MS);
    if (status === 'finished' && rawDrivingTimeMs === null) {
      fail(`${path}.rawDrivingTimeMs`, 'A finished result needs its driving time.');
    }
    const gamePenaltyMs = expectWhole(result.gamePenaltyMs, `${path}.gamePenaltyMs`, MOST_MS);
    const stewardPenaltyMs = expectWhole(result.stewardPenaltyMs, `${path}.stewardPenaltyMs`, MOST_MS);
    // Times of every status count here, also those that never enter a total. With 600000000 ms so
    // far, another 5000000 makes 605000000, which is over the limit and refused. Checking after
    // each result keeps the sum small enough to be exact.
    entrant.totalMs += (rawDrivingTimeMs ?? 0) + gamePenaltyMs + stewardPenaltyMs;
    if (entrant.totalMs > MOST_MS) fail(path, `Expected times of at most ${MOST_MS} ms together.`);
    return { entrantId, stageId, attemptId, status, rawDrivingTimeMs, gamePenaltyMs, stewardPenaltyMs };
  });
}
