/** How what is edited stands with the service. */
export type SaveState =
  | { readonly kind: 'saved'; readonly at: number }
  | { readonly kind: 'saving' | 'unsaved' }
  /** The service's code, or "network". */
  | { readonly kind: 'error'; readonly error: string };
