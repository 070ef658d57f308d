/*
 * Feeds the protocol's parsers and the check of rights with plain values, as they would arrive
 * from guests and the backend. Two tables show which commands come through, and in what form, and
 * which give null. The other tests cover the cost of an overlong list, the precedence between
 * steward, capabilities and role, and the bounds of the rate message and of command ids.
 */
import { expect, test, vi } from 'vitest';
import { readEnvelope } from './commandAnswers.ts';
import { parseRemoteCommand } from './parseRemoteCommand.ts';
import { isKindDenied } from './remoteRights.ts';
import { parseViewerControl } from './viewerControl.ts';

/**
 * One more than the 64 characters that ids may have.
 */
const long = 'x'.repeat(65);

// Pairs of what is sent and what is left of it. Several carry a field too many, such as group
// beside carNumber, to show that it is dropped; others sit on a bound, such as topCount 0 and
// speed -16.
test.each<[given: object, taken: object]>([
  [
    { kind: 'cam', action: 'number', carNumber: '07', group: 3 },
    { kind: 'cam', action: 'number', carNumber: '07' },
  ],
  [
    { kind: 'flag', flag: 'yellow', action: 'show' },
    { kind: 'flag', flag: 'yellow' },
  ],
  [
    { kind: 'flag', action: 'clear', flag: 'red' },
    { kind: 'flag', action: 'clear' },
  ],
  [
    { kind: 'autoDirector', action: 'config', scope: 'favour' },
    { kind: 'autoDirector', action: 'config', scope: 'favour' },
  ],
  [
    { kind: 'hLeaderboard', action: 'x', topCount: 0 },
    { kind: 'hLeaderboard', topCount: 0 },
  ],
  [
    { kind: 'replay', action: 'speed', value: -16, slow: false },
    { kind: 'replay', action: 'speed', value: -16, slow: false },
  ],
  [
    { kind: 'stewardMessage', text: ' Car 7 ', cls: 'loud', rc: false },
    { kind: 'stewardMessage', text: 'Car 7', cls: 'official' },
  ],
  [
    { kind: 'stewardMessage', text: 'x', rc: true },
    { kind: 'stewardMessage', text: 'x', cls: 'official', rc: true },
  ],
  [
    { kind: 'stewardDirectAir', text: '\u0007 a \n\n b ' },
    { kind: 'stewardDirectAir', text: 'a b' },
  ],
  [
    { kind: 'raceAdmin', command: { kind: 'restart', mode: 'single' } },
    { kind: 'raceAdmin', command: { kind: 'restart', mode: 'single' } },
  ],
])('takes %j', (given, taken) => {
  // Strict, so that a field left behind as undefined fails too.
  expect(parseRemoteCommand(given)).toStrictEqual(taken);
});

// Many of these miss a bound by the smallest step: group 65 of 64, 17 names of 16, 999 ms of 1000.
// Others lack what the command needs, such as speed without slow, or a config that sets nothing.
test.each([
  [null],
  [{ kind: 'constructor' }],
  [{ kind: 'cam', action: 'cockpit' }],
  [{ kind: 'cam', action: 'group', group: 65 }],
  [{ kind: 'autoDirector', action: 'config' }],
  [{ kind: 'autoDirector', action: 'setSituationCamera', situation: 'pit' }],
  [{ kind: 'autoDirector', action: 'selectCars', values: Array(17).fill('1') }],
  [{ kind: 'hLeaderboard', cyclePageMs: 999 }],
  [{ kind: 'hLeaderboard' }],
  [{ kind: 'replay', action: 'speed', value: 2 }],
  [{ kind: 'replay', action: 'speed', value: 16.5, slow: false }],
  [{ kind: 'stewardMessage', text: '  ' }],
  [{ kind: 'theme', themeId: long }],
  [{ kind: 'overlayCue', key: 'battle', mode: 'forever' }],
  [{ kind: 'raceAdmin', command: { kind: 'restart', mode: 'triple' } }],
  [{ kind: 'raceAdmin', command: { kind: 'broadcast', message: ' ' } }],
])('refuses %j', (given) => {
  expect(parseRemoteCommand(given)).toBeNull();
});

test('a list that is too long is refused without a look at what is in it', () => {
  const look = vi.fn();
  // Still an array to Array.isArray, and its length is read as usual; only reading an index calls
  // look. With 17 entries it must fail on the length alone.
  const values = new Proxy(Array(17), {
    get: (list, key) => (Number.isInteger(Number(String(key))) ? look() : Reflect.get(list, key)),
  });
  expect(parseRemoteCommand({ kind: 'autoDirector', action: 'selectCars', values })).toBeNull();
  expect(look).not.toHaveBeenCalled();
});

test('rights: a steward has his own, a list of capabilities goes before a role, neither means everything', () => {
  const steward = { steward: true };
  expect(['raceAdmin', 'stewardChat', 'cam'].map((kind) => isKindDenied(steward, kind))).toEqual([
    false,
    false,
    true,
  ]);
  // For a steward, capabilities add to his own kinds. For anybody else they replace the role: the
  // next sender has the role timing, which includes overlays, yet is refused them because only
  // cameras are listed.
  expect(isKindDenied({ steward: true, capabilities: ['cameras'] }, 'cam')).toBe(false);
  const limited = { steward: false, role: 'timing', capabilities: ['cameras'] };
  expect(['overlay', 'cam'].map((kind) => isKindDenied(limited, kind))).toEqual([true, false]);
  // An empty list is still a list and admits nothing, unlike a missing one, which leaves the
  // decision to the role.
  expect(isKindDenied({ steward: false, capabilities: [] }, 'cam')).toBe(true);
  expect(isKindDenied({ steward: false, role: 'replay' }, 'overlay')).toBe(true);
  expect(isKindDenied({ steward: false }, 'overlay')).toBe(false);
  // The two steward kinds stay closed to a controller, even when his capabilities name the steward
  // bucket.
  expect(isKindDenied({ steward: false, capabilities: ['steward'] }, 'stewardDirectAir')).toBe(true);
});

test('the backend sets the rate only within its bounds, and nobody answers a command without a name', () => {
  const rate = { kind: 'rate', rateCeilingHz: 20, rateAuthority: 'viewer_derived', capsVersion: 0 };
  expect(parseViewerControl({ ...rate, more: 1 })).toStrictEqual(rate);
  // Each case spoils one field of a message that is otherwise good, so the null can only come from
  // that field.
  for (const wrong of [
    { rateCeilingHz: 0.4 },
    { rateCeilingHz: 20.5 },
    { capsVersion: 1.5 },
    { rateAuthority: 'x' },
  ])
    expect(parseViewerControl({ ...rate, ...wrong })).toBeNull();
  expect(parseViewerControl({ kind: 'close', roomId: 'x' })).toStrictEqual({ kind: 'close' });
  // Empty, 65 characters long, and not a text: without a usable id there is nothing an answer
  // could refer to.
  for (const cmdId of ['', long, 7]) expect(readEnvelope({ cmdId })).toBeNull();
});
