/** For `ref`: whoever types replaces all of it. */
export function focusOn(field: HTMLInputElement | HTMLTextAreaElement | null): void {
  field?.focus({ preventScroll: true });
  field?.select();
}
