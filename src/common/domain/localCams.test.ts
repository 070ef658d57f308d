/*
 * Checks which connection candidates count as staying on this machine, and that both filters drop
 * only candidate lines from a description.
 */
import { expect, test } from 'vitest';
import { isLoopbackCandidate, keepLoopbackCandidates, stripCandidates } from './localCams.ts';

/**
 * Gives exactly the eight fields that the check asks for at least, with the address fifth and
 * "typ" seventh.
 */
const way = (address: string) => `a=candidate:1 1 udp 2122 ${address} 50000 typ host`;

test.each([
  [way('127.0.0.1'), true],
  [way('127.0.0.1').slice(2), true],
  [way('::1'), true],
  [way('192.168.1.7'), false],
  [way('127.0.0.300'), false],
  [way('127.0.0.1.example.com'), false],
  ['a=candidate:1 1 udp 2122 127.0.0.1', false],
])('only a way to this machine counts as one: %s', (line, isLoopback) => {
  expect(isLoopbackCandidate(line)).toBe(isLoopback);
});

test('a description loses the ways that lead elsewhere, and nothing else', () => {
  const sdp = ['v=0', way('10.0.0.2'), way('127.0.0.1'), 'a=mid:0', ''].join('\n');
  // The input has bare line feeds, but the filters join what they keep with CRLF.
  expect(keepLoopbackCandidates(sdp)).toBe(['v=0', way('127.0.0.1'), 'a=mid:0', ''].join('\r\n'));
  expect(stripCandidates(sdp)).toBe(['v=0', 'a=mid:0', ''].join('\r\n'));
});
