/** Asked for car after car in their order, it tells the place of each within its class, or another group. */
export function classCounter<Group = number>(): (group: Group) => number {
  const counts = new Map<Group, number>();
  return (group) => {
    const count = (counts.get(group) ?? 0) + 1;
    counts.set(group, count);
    return count;
  };
}
