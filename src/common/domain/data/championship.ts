// What can be said of the championship: one driver's row, and the table as a whole.
import { definePoints } from './definePoints.ts';

/**
 * Shared by both groups below; "as const" keeps the two strings as literal types instead of plain
 * string. Only the points built from row carry rowField, and bindingTopics goes by that: a
 * selected car adds the topics of its selector to "championship" for a row value such as points,
 * but not for a table value such as championshipName. The extraTopics of row are not added there,
 * because that function skips them for this scope. Row points are all nullable through the spread,
 * whereas table points state it one by one: championshipSourceStatus and championshipSourceStale
 * don't have it.
 */
const championship = { scope: 'championship', topic: 'championship' } as const;
/** The driver's row is found by the selected car. */
const row = {
  ...championship,
  rowField: true,
  nullable: true,
  extraTopics: ['standings', 'director', 'session'],
} as const;

// biome-ignore format: one point a line
export const championshipPoints = [
  ...definePoints({ ...row, group: 'championship' }, [
    { key: 'rank', is: 'place' },
    { key: 'points', is: 'decimal' },
    { key: 'projectedRank', is: 'place' },
    { key: 'projectedPoints', is: 'decimal' },
    { key: 'moverDelta', is: 'count' },
    { key: 'wins', is: 'count' },
    { key: 'bestFinish', is: 'place' },
    { key: 'roundsCounted', is: 'count' },
    { key: 'droppedPoints', is: 'decimal' },
    { key: 'pointsGapToLeader', is: 'decimal' },
    { key: 'pointsGapToNext', is: 'decimal' },
    { key: 'projectedGapToLeader', is: 'decimal' },
    { key: 'aboveCut', is: 'boolean' },
    { key: 'cutStatus', is: 'enum', values: 'cutStatus' },
    { key: 'pointsToCut', is: 'decimal' },
    { key: 'advancing', is: 'boolean' },
    { key: 'eliminated', is: 'boolean' },
    { key: 'displayName', is: 'person' },
    { key: 'carNumber', is: 'text' },
    { key: 'team', is: 'text' },
    { key: 'carClass', is: 'text' },
    { key: 'country', is: 'country' },
    { key: 'classRank', is: 'place' },
    { key: 'cup', is: 'text' },
  ]),
  ...definePoints({ ...championship, group: 'championshipTable' }, [
    { key: 'championshipName', is: 'text', nullable: true },
    { key: 'championshipPhase', is: 'enum', values: 'championshipPhase', nullable: true },
    { key: 'championshipStageLabel', is: 'text', nullable: true },
    { key: 'championshipCutLine', is: 'count', nullable: true },
    { key: 'championshipProjected', is: 'boolean', nullable: true },
    { key: 'championshipExternal', is: 'boolean', nullable: true, audience: 'advanced' },
    { key: 'championshipSourceStatus', is: 'enum', values: 'sheetStatus', audience: 'advanced' },
    { key: 'championshipSourceStale', is: 'boolean' },
  ]),
];
