/** Whoever wipes everything writes so first. */
export function isWipeWord(typed: string): boolean {
  return typed.trim().toUpperCase() === 'WIPE';
}
