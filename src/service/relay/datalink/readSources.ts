/*
 * Checks what a linked machine reports about its viewers against a fixed shape, and gives back
 * either a complete value or null, never a part of it.
 */
import * as v from 'valibot';
import type { ObsSources } from '#common/domain/live/payloads.ts';

const MOST = 256;
const whole = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(100_000));
const key = v.pipe(v.string(), v.maxLength(128));
const size = { width: whole, height: whole };
const listOf = <T extends v.GenericSchema>(item: T) => v.pipe(v.array(item), v.maxLength(MOST));

/**
 * Unknown fields are dropped. ndiReceivers may be missing, but not present as undefined; one list
 * of 257 entries refuses the whole report.
 */
const obsSources = v.object({
  count: whole,
  program: whole,
  programSizes: listOf(v.object(size)),
  overlays: listOf(key),
  overlaySizes: listOf(v.object({ ...size, overlay: key })),
  seen: listOf(key),
  covered: v.record(key, key),
  ndiReceivers: v.exactOptional(whole),
});

/** What another machine says of its viewers; null when pages couldn't rely on it. */
export function readSources(value: unknown): ObsSources | null {
  const read = v.safeParse(obsSources, value);
  return read.success ? read.output : null;
}
