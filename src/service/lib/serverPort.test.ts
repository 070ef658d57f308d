/*
 * Checks the choice of port from plain environment objects, and the port probe against a real
 * server on loopback.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { expect, test } from 'vitest';
import { chooseServerPort, isPortInUse } from './serverPort.ts';

const QOR_QA_PROFILE_DIR = '/tmp/profile';

// A packaged build without QOR_MOCK ignores QOR_PORT, and the default port needs no profile folder
// even when it is named.
test.each([
  [{}, false, { port: 7878, devOrMock: true }],
  [{ QOR_PORT: '9000' }, true, { port: 7878, devOrMock: false }],
  [{ QOR_PORT: ' 9000 ', QOR_QA_PROFILE_DIR }, false, { port: 9000, devOrMock: true }],
  [{ QOR_PORT: '7878' }, false, { port: 7878, devOrMock: true }],
])('%j, packaged %s: %j', (env, packaged, chosen) => {
  expect(chooseServerPort(env, packaged)).toEqual(chosen);
});

// "9e3" would be 9000 as a number, but only digits are accepted.
test.each([
  [{ QOR_PORT: '80', QOR_QA_PROFILE_DIR }, 'QOR_PORT must be a port number from 1024 to 65535 (got "80").'],
  [{ QOR_PORT: '9e3', QOR_QA_PROFILE_DIR }, 'QOR_PORT must be a port number from 1024 to 65535 (got "9e3").'],
  [{ QOR_PORT: '9000' }, 'QOR_PORT needs QOR_QA_PROFILE_DIR too'],
])('%j is refused', (env, message) => {
  expect(() => chooseServerPort(env, false)).toThrow(message);
});

test('tells a taken port from a free one', async () => {
  // Port 0 lets the system pick a free one.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  expect(await isPortInUse(port)).toBe(true);
  server.close();
  // The port is free only once the server has closed.
  await once(server, 'close');
  expect(await isPortInUse(port)).toBe(false);
});
