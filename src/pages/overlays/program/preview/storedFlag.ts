// How the browser keeps a switch.
export function isOne(stored: string | null): boolean {
  return stored === '1';
}

export function oneOrZero(on: boolean): string {
  return on ? '1' : '0';
}
