import { jsonLength } from '../../lib/jsonPieces.ts';
import { MAX_DOCUMENT_DEPTH } from '../isDeeper.ts';

/** Ten times what the largest designs hold. Each is looked at several times, while the show waits. */
const MOST_VALUES = 50_000;

/** Whether the value's JSON has at most so many characters. False for what JSON can't hold, or is a maze. */
export function isJsonWithin(value: unknown, characters: number): boolean {
  try {
    return !isMaze(value) && jsonLength(value) <= characters;
  } catch {
    return false;
  }
}

/** Nests without end, or holds values without end. */
function isMaze(value: unknown): boolean {
  let left = MOST_VALUES;
  const isTooMuch = (part: unknown, levels: number): boolean => {
    if (typeof part !== 'object' || part === null) return false;
    if (levels === 0) return true;
    const members = Object.values(part);
    left -= members.length;
    return left < 0 || members.some((member) => isTooMuch(member, levels - 1));
  };
  return isTooMuch(value, MAX_DOCUMENT_DEPTH);
}
