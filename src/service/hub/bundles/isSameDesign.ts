import equal from 'fast-deep-equal';

/** Whether they look and behave the same, whatever they are called and whenever they were stored. */
export function isSameDesign(a: object, b: object): boolean {
  return equal(withoutIdentity(a), withoutIdentity(b));
}

/** Another version of the program may have stored one of them, or one was published since. */
const identity = [
  ...['schemaVersion', 'id', 'slug', 'name', 'variantOf', 'createdAt', 'updatedAt'],
  ...['begunAs', 'isSting', 'stingMs'],
];

function withoutIdentity(design: object): object {
  return Object.fromEntries(
    Object.entries(design).filter(([key, value]) => value !== undefined && !identity.includes(key)),
  );
}
