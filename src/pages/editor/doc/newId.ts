/** For whatever gets a name of its own: "text-4fzyo82m1q". Pages from another machine know no `crypto.randomUUID`. */
export function newId(kind: string): string {
  const random = crypto.getRandomValues(new Uint32Array(2));
  return `${kind}-${[...random].map((part) => part.toString(36).padStart(7, '0')).join('')}`;
}
