/** Whether a key of the control window's storage belongs to its layout, and so into exports and set-ups. */
export function isLayoutStorageKey(key: string): boolean {
  return /^qor\.(?:dock|director)\../.test(key);
}
