/** Asked for car after car in their order, it tells the place of each within its class. */
export function classCounter(): (classId: number) => number {
  const counts = new Map<number, number>();
  return (classId) => {
    const count = (counts.get(classId) ?? 0) + 1;
    counts.set(classId, count);
    return count;
  };
}
