import { describe, expect, it } from 'vitest';
import { type ChatCommand, expectedEffect, isAcceptedChatCommand, simChatCommand } from './chat.ts';

const long = 'x'.repeat(120);

describe('simChatCommand', () => {
  it.each<[ChatCommand, string]>([
    [{ kind: 'help', command: ' black ' }, '!help black'],
    [{ kind: 'admin', driver: ' Ada  Lovelace', message: '' }, '!admin Ada.Lovelace'],
    [{ kind: 'yellow', message: 'debris\r\n in T4' }, '!yellow debris in T4'],
    [{ kind: 'trackstateSet', pct: -1 }, '!trackstate -1'],
    [{ kind: 'gridset' }, '!gridset'],
    [{ kind: 'broadcast', message: 'Hello' }, '/all Hello'],
    [{ kind: 'pacelaps', laps: 2, mode: 'sub' }, '!pacelaps -2'],
    [{ kind: 'restart', mode: 'single' }, '!restart single'],
    [{ kind: 'blackDriveThrough', driver: '#4' }, '!black #4 D'],
    [{ kind: 'blackTimed', driver: '#4', seconds: 30 }, '!black #4 30'],
    [{ kind: 'blackLaps', driver: '#4', laps: 2 }, '!black #4 L2'],
    [{ kind: 'showdqs' }, '!showdqs'],
  ])('%j', (command, line) => {
    expect(simChatCommand(command)).toBe(line);
    expect(isAcceptedChatCommand(line)).toBe(true);
  });

  it.each<[ChatCommand, string]>([
    [{ kind: 'help', command: 'two words' }, 'help topic must be a single word'],
    [{ kind: 'dq' }, 'driver token is empty'],
    [{ kind: 'dq', driver: long }, 'driver token too long'],
    [{ kind: 'raceControlMsg', message: ' ' }, '/rc requires a message'],
    [{ kind: 'gridset', minutes: 11 }, 'grid minutes must be an integer 1..10'],
    [{ kind: 'blackTimed', driver: '#4', seconds: 1.5 }, 'penalty seconds must be an integer 1..3600'],
    [{ kind: 'broadcast', message: long }, 'chat line too long (125 > 120)'],
    [{ kind: 'toString' as 'dq' }, 'unknown chat command "toString"'],
  ])('refuses %j', (command, message) => {
    expect(() => simChatCommand(command)).toThrow(message);
  });
});

it.each([
  '!',
  '!restart triple',
  '!black #4 DD',
  '!clearall now',
  '!eol',
  '/all ',
  'hello',
  '!dq #4\n',
  '!dq\u00a0#4',
  `/all ${long}`,
])('never types %j', (line) => {
  expect(isAcceptedChatCommand(line)).toBe(false);
});

it.each([
  ['!yellow spin', { type: 'flag', flag: 'caution' }],
  ['!black #12 D', { type: 'car', carNumber: '12', flags: ['black', 'dsq'] }],
  ['!dq #12 contact', { type: 'car', carNumber: '12', flags: ['dsq'] }],
  ['!clear #12', { type: 'car', carNumber: '12', flags: ['black', 'warning', 'dsq'], gone: true }],
  ['!dq Ada', null],
  ['!pitopen', null],
])('%s shows as %j', (line, effect) => {
  expect(expectedEffect(line)).toEqual(effect);
});
