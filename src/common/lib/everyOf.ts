type Complete<K extends string, L extends readonly K[]> = [Exclude<K, L[number]>] extends [never]
  ? unknown
  : { readonly missing: Exclude<K, L[number]> };

/** The list as it is given. Where it lacks one of the keys, the compiler names that key as "missing". */
export function everyOf<K extends string>() {
  return <const L extends readonly K[]>(list: L & Complete<K, L>): L => list;
}
