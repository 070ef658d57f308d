/*
 * Checks how a record becomes an event with a text and a severity, and how the search of the list
 * finds such an event. The texts are read in real English, so a changed wording fails here as
 * well.
 */
import { expect, test } from 'vitest';
import { describeEvent } from '#common/race/incidents/describeEvent.ts';
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';
import { translateIn } from '../../core/texts/translate.ts';
import './eventTexts.ts';
import { matchesEvent } from './eventText.ts';

type Record = Parameters<typeof describeEvent>[0];

test.each<[Partial<Record>, string, number]>([
  [{ source: 'live', delta: 3 }, 'Incident (3x)', 2],
  [{ source: 'live', delta: 4 }, 'Incident (4x)', 3],
  [{ source: 'live' }, 'Incident (0x)', 1],
  [{ source: 'event', kind: 'pit' }, 'Pitstop on lap 12', 1],
  [{ source: 'event', kind: 'pit', towed: true }, 'Towed to pits', 2],
  [{ source: 'event', kind: 'slow' }, 'Driving slowly', 2],
  [{ kind: 'contact', otherCarNumber: '08' }, 'Contact with #08', 3],
  [{ kind: 'contact' }, 'Contact', 3],
  [{ kind: 'multi' }, 'Multi-car (2)', 3],
  [{ kind: 'mech' }, 'Slow — mechanical?', 2],
])('%o reads "%s"', (record, text, severity) => {
  // The fields of the case go last and win over a predicted spin on lap 12. { source: 'live' }
  // therefore still has the kind "spin", but reads as an incident, and its missing delta counts as
  // 0.
  const event = describeEvent({ source: 'predicted', kind: 'spin', lap: 12, ...record });
  expect(event && translateIn('en', event.what.key, event.what.vars)).toBe(text);
  expect(event?.severity).toBe(severity);
});

test('what is no event of its own is left out', () => {
  expect(describeEvent({ source: 'event', kind: 'spin', lap: 1 })).toBeNull();
  expect(describeEvent({ source: 'predicted', kind: 'caution', lap: 1 })).toBeNull();
});

test.each([
  ['rápida', true],
  ['RAPIDA', true],
  ['munoz', true],
  ['#1', false],
  ['#16', true],
  ['#162', false],
  ['16', true],
  ['', true],
])('a fastest lap of #16 is found by "%s": %s', (search, isFound) => {
  // Gives other keys back as they are, so the searched words are "Iago Muñoz #16
  // control.events.kind.fastestLap Vuelta rápida". "#1" isn't found in them, because a 6 follows.
  const t = (key: string) => (key === 'what' ? 'Vuelta rápida' : key);
  const event = { driverName: 'Iago Muñoz', carNumber: '16', kind: 'fastestLap', what: { key: 'what' } };
  expect(matchesEvent(event as SessionEvent, search, t)).toBe(isFound);
});
