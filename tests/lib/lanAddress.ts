import { networkInterfaces } from 'node:os';

const machine = Object.values(networkInterfaces()).flatMap((all) => all ?? []);

/** Whoever calls this machine by it counts as another machine. Undefined without a network. */
export const lanAddress = machine.find(({ family, internal }) => family === 'IPv4' && !internal)?.address;
