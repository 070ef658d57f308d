import { BlockList, isIPv4, isIPv6 } from 'node:net';

const privateV4 = new BlockList();
for (const [net, bits] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
] as const)
  privateV4.addSubnet(net, bits);

const publicV6 = new BlockList();
publicV6.addSubnet('2000::', 3, 'ipv6');
/** These hold an IPv4 address, which may be a private one. */
const tunnels = new BlockList();
tunnels.addSubnet('2001::', 32, 'ipv6');
tunnels.addSubnet('2002::', 16, 'ipv6');

/** Whether the address may lead into this machine or its network; also for what is no address. */
export function isPrivateAddress(address: string): boolean {
  const v4 = address.replace(/^::ffff:(?=\d+\.)/i, '');
  if (isIPv4(v4)) return privateV4.check(v4);
  return !isIPv6(address) || !publicV6.check(address, 'ipv6') || tunnels.check(address, 'ipv6');
}
