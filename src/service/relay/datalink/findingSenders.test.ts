import { createSocket } from 'node:dgram';
import { expect, onTestFinished, test, vi } from 'vitest';
import { pickLanAddress } from '../../lib/pickLanAddress.ts';
import { createLinkBeacon, createLinkBrowser } from './discovery.ts';
import { dataLinkEnvSettings } from './linkEnvSettings.ts';
import { addLinkFirewallRule } from './linkFirewallRule.ts';

// A text is a part of the error that must be thrown; an object is the whole result.
test.each([
  [{}, { port: 7874, discovery: true, firewall: true }],
  [{ QOR_LINK_DISCOVERY: '0' }, { port: 7874, discovery: false, firewall: true }],
  [{ QOR_LINK_DISCOVERY: 'yes' }, 'must be 0 (off) or 1 (on) (got "yes").'],
  [{ QOR_LINK_PORT: '80' }, 'from 1024 to 65535 (got "80").'],
  [{ QOR_LINK_PORT: '7900' }, "7900 is a hub port (this build's 7900, or the installed app's 7878)"],
  [{ QOR_LINK_PORT: '7878' }, '7878 is a hub port'],
  [{ QOR_LINK_PORT: '7950' }, 'needs QOR_QA_PROFILE_DIR'],
  [
    { QOR_LINK_PORT: '7950', QOR_QA_PROFILE_DIR: '/t' },
    { port: 7950, discovery: true, firewall: false },
  ],
])('%o gives a copy its place on the network', (env, expected) => {
  const read = () => dataLinkEnvSettings(env, false, 7900);
  if (typeof expected === 'string') expect(read).toThrow(expected);
  else expect(read()).toEqual(expected);
  // With `true` as the second argument the environment counts for nothing: even the rows that
  // throw above give port 7874.
  expect(dataLinkEnvSettings(env, true, 7878)).toEqual({ port: 7874, discovery: true, firewall: true });
});

test('other machines are told the address of the real network', () => {
  const at = (address: string, internal = false) => [{ family: 'IPv4', address, internal }] as never;
  // None of these will do: loopback, a virtual switch that is known by its name, and a
  // self-assigned 169.254 address.
  const inner = { lo: at('127.0.0.1', true), 'vEthernet (WSL)': at('172.20.0.1'), wifi: at('169.254.3.4') };
  expect(pickLanAddress(inner)).toBeNull();
  expect(pickLanAddress({ ...inner, eth0: at('81.2.3.4') })).toBe('81.2.3.4');
  // The private address wins over the public one, although it is listed later.
  expect(pickLanAddress({ ...inner, eth0: at('81.2.3.4'), eth1: at('172.31.0.9') })).toBe('172.31.0.9');
});

test('a sender is found in the network that it names, also after it has got another address', async () => {
  const warn = vi.fn();
  const [beacon, browser] = [createLinkBeacon({ warn }), createLinkBrowser({ warn })];
  onTestFinished(beacon.stop);
  onTestFinished(browser.stop);
  browser.start();
  // Nothing listens on this port; it is only announced.
  const sender = { name: 'Rig', host: '127.0.0.1', port: 17_874, appVersion: '1', role: 'live' } as const;
  let host = '127.0.0.1';
  // Reads `host` at each try, so the same check serves for both addresses.
  const isFound = () => expect(browser.list()).toContainEqual(expect.objectContaining({ ...sender, host }));
  beacon.start(sender, () => host);
  await vi.waitFor(isFound, 8000);
  // The beacon asks for its address before each packet, so the change shows with the next one,
  // without a restart.
  host = '127.0.0.2';
  await vi.waitFor(isFound, 8000);
  expect(warn).not.toHaveBeenCalled();
});

test('a sender is listed while it is heard', async () => {
  let now = 0;
  const socket = createSocket('udp4');
  const port = 17_875;
  const browser = createLinkBrowser({ warn() {} }, { port, now: () => now });
  onTestFinished(() => {
    browser.stop();
    socket.close();
  });
  const changes: string[][] = [];
  browser.onChange((list) => changes.push(list.map(({ host, port: at }) => `${host}:${at}`)));
  browser.start();
  // Even the noise is valid JSON, a bare string, and is refused because it is no record.
  const say = (packet: object | string) => socket.send(JSON.stringify(packet), port, '127.0.0.1');
  // Sent again at each try, since packets that arrive before the browser has bound its port are
  // lost.
  await vi.waitFor(() => {
    say('noise');
    say({ qor: 'datalink', port: '1' });
    say({ qor: 'datalink', name: 'B', host: '', port: 1, role: 'boss' });
    say({ qor: 'datalink', name: 'A', host: '10.0.0.1', port: 2, role: 'spare' });
    expect(browser.list()).toHaveLength(2);
  });
  // Sorted by name, so A comes first although B was sent before it.
  expect(browser.list()).toEqual([
    { name: 'A', host: '10.0.0.1', port: 2, appVersion: '', role: 'spare', lastSeen: 0 },
    { name: 'B', host: '127.0.0.1', port: 1, appVersion: '', lastSeen: 0 },
  ]);
  const { length } = changes;
  await vi.waitFor(
    () => {
      // Only the clock that measures age jumps, by 8 seconds a try. The sweep itself runs on a
      // real timer, hence the real waiting time.
      now += 8000;
      expect(changes.length).toBeGreaterThan(length);
    },
    { timeout: 5000, interval: 300 },
  );
  // Both were last heard at 0, so one sweep drops both and tells of it once.
  expect(changes.slice(length)).toEqual([[]]);
});

/**
 * The umlaut matters: in the first row `netsh` prints it as a replacement character, and the rule
 * must still be recognised as this program's.
 */
const own = 'C:\\Müller\\QOR TV\\node.exe';
test.each([
  ['is let in already', 'Programm:     C:\\M\uFFFDller\\QOR TV\\node.exe\r\n', 0, { ok: true, added: false }],
  ['was moved', 'Programm:     D:\\Müller\\QOR TV\\node.exe\r\n', 0, { ok: true, added: true }],
  ['is refused by the operator', '', 1223, { ok: false, added: false, error: 'cancelled' }],
])('a program that %s', async (_which, stdout, answer, expected) => {
  const run = async (program: string) =>
    program === 'netsh'
      ? { code: stdout ? 0 : 1, stdout, stderr: '' }
      : {
          code: answer,
          stdout: '',
          stderr: answer ? 'Der Vorgang wurde durch den Benutzer abgebrochen' : '',
        };
  expect(await addLinkFirewallRule(own, { platform: 'win32', run })).toEqual(expected);
});

test('no path of the program can break out of the elevated script', async () => {
  const ran: (readonly string[])[] = [];
  const answer = await addLinkFirewallRule("C:\\Ann’s 'apps'\\node.exe", {
    platform: 'win32',
    async run(program, args) {
      ran.push([program, ...args]);
      // `netsh` knows no rule before or after, so the answer is a failure although the other
      // program ended with 0.
      return { code: program === 'netsh' ? 1 : 0, stdout: '', stderr: '' };
    },
  });
  expect(answer).toEqual({ ok: false, added: false, error: 'cancelled' });
  // The second command is the elevated one. PowerShell takes the curly apostrophe for a quote as
  // well, so both kinds must be doubled to stay inside the quoted text.
  expect(ran[1]?.at(-1)).toContain(
    `program="C:\\Ann’’s ''apps''\\node.exe" enable=yes profile=any' -Verb RunAs`,
  );
});
