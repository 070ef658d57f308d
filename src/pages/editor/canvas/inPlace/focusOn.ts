/** For `ref`: whoever types replaces all of it. */
export function focusOn(field: HTMLTextAreaElement | null): void {
  field?.focus({ preventScroll: true });
  field?.select();
}
