const LAYOUT_KEY =
  /^(?:qor\.(?:dock|director|transport)\..+|qorIncident(?:Kinds|Rewind|Mode|Profile|Cfg:road|Cfg:oval)|ltwDockHeight)$/;

/** Whether a key of the control window's storage belongs to its layout, and so into exports and set-ups. */
export function isLayoutStorageKey(key: string): boolean {
  return LAYOUT_KEY.test(key);
}
