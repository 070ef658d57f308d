/** A graphic or a look. */
export interface Named {
  readonly id: string;
  readonly name: string;
}

/** The very same name while no other design has it; else with the next free number behind it. */
export function uniqueDesignName(name: string, designs: readonly Named[], ownId?: string): string {
  const plain = (text: string) => text.trim().toLocaleLowerCase();
  const taken = new Set(designs.filter(({ id }) => id !== ownId).map((design) => plain(design.name)));
  if (!taken.has(plain(name))) return name;
  for (let number = 2; ; number++) {
    const next = `${name.trim()} ${number}`;
    if (!taken.has(plain(next))) return next;
  }
}
