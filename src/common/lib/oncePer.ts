/**
 * Asks the function once for each object and remembers the answer as long as the object lives. So the tables of a
 * payload are made when somebody first needs them, and only once, however many readers it has.
 */
export function oncePer<K extends object, V>(make: (key: K) => V): (key: K) => V {
  const known = new WeakMap<K, { value: V }>();
  return (key) => {
    let entry = known.get(key);
    if (!entry) {
      entry = { value: make(key) };
      known.set(key, entry);
    }
    return entry.value;
  };
}
