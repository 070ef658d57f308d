/** The first item of each driver, in the order given. */
export function firstPerDriver<Item extends { custId: number }>(items: readonly Item[]): Item[] {
  const drivers = new Set<number>();
  return items.filter(({ custId }) => {
    const isFirst = !drivers.has(custId);
    drivers.add(custId);
    return isFirst;
  });
}
