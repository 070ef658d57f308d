import { networkInterfaces } from 'node:os';

/** Networks that only programs on this machine share. */
const inner = /vethernet|wsl|hyper-?v|virtualbox|vmware|docker|default switch|loopback/i;
const isPrivate = (address: string) => /^(192\.168\.|10\.|172\.(1[6-9]|2\d|3[01])\.)/.test(address);

/** The address at which other machines of the network find this one. */
export function pickLanAddress(interfaces = networkInterfaces()): string | null {
  const addresses = Object.entries(interfaces).flatMap(([name, all = []]) =>
    inner.test(name)
      ? []
      : all
          .filter(({ family, internal, address }) => {
            return family === 'IPv4' && !internal && !address.startsWith('169.254.');
          })
          .map(({ address }) => address),
  );
  return addresses.find(isPrivate) ?? addresses[0] ?? null;
}
