// A press on the words of a row is a press on what they name: a switch turns, a field takes the typing.
const labels = '.set-field-label, .ui-line > span:first-child';
const controls = 'button, input, select, textarea';

export function followLabels(page: Document): () => void {
  const press = (event: MouseEvent) => {
    const target = event.target as Element;
    const label = target.closest(labels);
    if (!label || target.closest(`${controls}, a, label`) || String(getSelection())) return;
    const row = label.closest('.set-field, .ui-line');
    const control = [...(row?.querySelectorAll<HTMLElement>(controls) ?? [])].find(
      (one) => !one.matches(':disabled, .ui-reset') && one.tabIndex >= 0,
    );
    control?.focus();
    if (control?.matches('.ui-toggle, [type=checkbox]')) control.click();
  };
  page.addEventListener('click', press);
  return () => page.removeEventListener('click', press);
}
