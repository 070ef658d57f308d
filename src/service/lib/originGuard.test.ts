/*
 * Asks the guard directly with the header values a browser or another program would send, without
 * starting a server. A table covers which requests count as own, and two further tests cover the
 * machine's network addresses and the reports. The network test depends on the interfaces of the
 * machine it runs on.
 */
import { networkInterfaces } from 'node:os';
import { expect, test } from 'vitest';
import { createOriginGuard, type GuardMode } from './originGuard.ts';

/**
 * A guard for a server that listens on `address` at port 7878, with its warnings collected in
 * `lines`.
 */
function guardAt(address: string, mode: GuardMode = 'block') {
  const lines: string[] = [];
  const guard = createOriginGuard({
    mode,
    label: 'ws',
    address: () => ({ address, port: 7878, family: 'IPv4' }),
    warn: (line) => lines.push(line),
  });
  return { guard, lines };
}
const machine = Object.values(networkInterfaces()).flatMap((all) => all ?? []);
/**
 * Undefined on a machine without an outer IPv4 address; the test that needs it is then skipped.
 */
const lanAddress = machine.find((one) => one.family === 'IPv4' && !one.internal)?.address;

test.each([
  ['a page of this server', 'http://127.0.0.1:7878', 'same-origin', '127.0.0.1:7878', false],
  ['its socket', 'http://localhost:7878', undefined, 'localhost:7878', false],
  ['a typed address', undefined, 'none', '[::1]:7878', false],
  ['a controller', undefined, undefined, 'localhost:7878', false],
  ['a script of another site', 'https://evil.example', 'cross-site', '127.0.0.1:7878', true],
  ['a picture tag of another site', undefined, 'cross-site', '127.0.0.1:7878', true],
  ['another program on this machine', 'http://localhost:3000', 'same-site', 'localhost:7878', true],
  ['a file or a sandboxed frame', 'null', undefined, 'localhost:7878', true],
  ['a foreign name that leads here', 'http://evil.example:7878', 'same-origin', 'evil.example:7878', true],
  ['another port', undefined, undefined, 'localhost:80', true],
  ['a request without a host', undefined, undefined, undefined, true],
])('%s', (_, origin, fetchSite, host, blocked) => {
  expect(guardAt('127.0.0.1').guard.shouldBlock(origin, fetchSite, host, 'GET /')).toBe(blocked);
  // The same request passes when the guard is off, whatever its headers.
  expect(guardAt('127.0.0.1', 'off').guard.shouldBlock(origin, fetchSite, host, 'GET /')).toBe(false);
});

test.runIf(lanAddress)('this machine has its other addresses only when it listens on them', () => {
  const ask = (bound: string) =>
    guardAt(bound).guard.shouldBlock(undefined, undefined, `${lanAddress}:7878`, '');
  // The same host is refused while the server is bound to loopback, as the guard then accepts
  // loopback names alone.
  expect([ask('127.0.0.1'), ask('0.0.0.0')]).toEqual([true, false]);
});

test('reports each kind of request once, and up to a limit', () => {
  const { guard, lines } = guardAt('127.0.0.1', 'report');
  const ask = (what: string) => guard.shouldBlock('https://evil.example', undefined, 'localhost:7878', what);
  expect([ask('GET /'), ask('GET /'), ask('GET /x')]).toEqual([false, false, false]);
  // The second "GET /" has the same origin, fetch site, host and path as the first, so it adds no
  // line.
  expect(lines).toHaveLength(2);
  expect(lines[0]).toContain('ws: would block GET / (origin=https://evil.example, sec-fetch-site=none');
  // The paths all differ, so only the limit of 100 reports can stop the lines.
  for (let at = 0; at < 1000; at++) ask(`GET /${at}`);
  expect(lines.length).toBeLessThan(200);
});
