// The small scopes: telemetry of the focused car, the director, the brand, settings, triggers, list rows.
import { definePoints } from './definePoints.ts';
import type { DataPoint } from './types.ts';

// biome-ignore format: one point a line
export const otherPoints = [
  ...definePoints({ scope: 'focusedTelemetry', topic: 'director', group: 'telemetry', nullable: true }, [
    { key: 'speedKph', is: 'speed', range: { min: 0, max: 350 } },
    { key: 'gear', is: 'count', range: { min: 0, max: 8 } },
    { key: 'throttle', is: 'percent' },
    { key: 'brake', is: 'percent' },
    { key: 'rpm', is: 'count', range: { min: 0, max: 10_000 } },
  ]),
  ...definePoints({ scope: 'director', topic: 'director', group: 'camera' }, [
    { key: 'focusedCarIdx', is: 'count', nullable: true, audience: 'advanced' },
    { key: 'camGroupNumber', is: 'count', nullable: true, audience: 'advanced' },
    { key: 'replayState', is: 'enum', values: 'replayState' },
    { key: 'replaySpeed', is: 'decimal', nullable: true },
    { key: 'replaySlowMotion', is: 'boolean', nullable: true },
    { key: 'autoShotSituation', is: 'enum', values: 'shot', nullable: true, computed: true, audience: 'advanced' },
    { key: 'simUiHidden', is: 'boolean', nullable: true, computed: true, audience: 'advanced' },
    { key: 'atLiveEdge', is: 'boolean', nullable: true, computed: true, audience: 'advanced' },
  ]),
  ...definePoints({ scope: 'brand', topic: 'session', group: 'brand', nullable: true }, [
    { key: 'leagueName', is: 'text' },
    { key: 'leagueShortName', is: 'text' },
    { key: 'season', is: 'text' },
    { key: 'website', is: 'text' },
    { key: 'teamName', is: 'text' },
    { key: 'teamColor', is: 'color' },
  ]),
  ...definePoints({ scope: 'config', topic: 'session', group: 'settings' }, [
    { key: 'units', is: 'text', values: 'units', defaultValue: 'metric', audience: 'advanced' },
  ]),
  ...definePoints({ scope: 'trigger', topic: 'session', group: 'settings', derived: true }, [
    { key: 'active', is: 'boolean' },
    { key: 'value', is: 'text', nullable: true },
  ]),
  ...definePoints({ scope: 'listRow', topic: null, group: 'listRow' }, [
    { key: 'number', is: 'count', nullable: true },
    { key: 'even', is: 'boolean', nullable: true },
  ]),
];

/**
 * The dot is part of the prefix. The trigger's own fields, `active` and `value`, don't begin with
 * it, so a snapshot can't hide them; a new trigger field must keep clear of it too.
 */
const snapshotPrefix = 'snap.';

/** The name of a value that a trigger keeps from the moment it fired; none for other fields. */
export function triggerSnapshotField(field: string): string | undefined {
  // `snap.lap` gives `lap`, and `active` gives undefined. A bare `snap.` gives an empty string,
  // which `findDataPoint` treats like undefined because it tests for truth; a caller that compares
  // with undefined would take it for a name.
  return field.startsWith(snapshotPrefix) ? field.slice(snapshotPrefix.length) : undefined;
}

/**
 * Built on each call, since the names after the prefix form no fixed list that a table could hold.
 * Expects the whole field, prefix included, and keeps it as the key; it doesn't check the prefix,
 * which `findDataPoint` does first. Every snapshot gets the same label, and counts as a nullable
 * string whatever the name says.
 */
export function triggerSnapshotPoint(field: string): DataPoint {
  return {
    key: field,
    labelKey: 'dataPoint.trigger.snapshot',
    scope: 'trigger',
    valueType: 'string',
    defaultFormatter: 'plain',
    nullable: true,
    topic: 'session',
    derived: true,
    group: 'settings',
  };
}
