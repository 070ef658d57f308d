// Senders tell the whole network where they are, and anybody can say so under their name. Whoever has the pairing code can
// tell that it is them, before he gives it away.
import { createHmac, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { plainCode } from './pairing.ts';

export interface SenderPlace {
  senderId?: string | undefined;
  host: string;
  port: number;
}

const stretch = promisify<string, string, number, Buffer>(scrypt);

/** Slow on purpose: everybody on the network hears the proofs, and could else try all codes on them. */
export function proofKey(code: string): Promise<Buffer> {
  return stretch(plainCode(code), 'qor datalink', 32);
}

export function proveSender(key: Buffer, { senderId = '', host, port }: SenderPlace): string {
  return createHmac('sha256', key).update(`${senderId} ${host} ${port}`).digest('hex');
}

export function isProvenSender(key: Buffer, sender: SenderPlace & { proof?: string }): boolean {
  const [wanted, given] = [proveSender(key, sender), sender.proof ?? ''].map((proof) => Buffer.from(proof));
  return wanted?.length === given?.length && timingSafeEqual(wanted as Buffer, given as Buffer);
}
