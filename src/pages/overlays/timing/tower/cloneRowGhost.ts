/** A copy of a drawn row that stands where the row stands, for the eye alone. `top`: where it stood, if it is gone. */
export function cloneRowGhost(row: HTMLElement, top = row.offsetTop): HTMLElement {
  const ghost = row.cloneNode(true) as HTMLElement;
  ghost.classList.add('lb-ghost');
  ghost.removeAttribute('id');
  ghost.removeAttribute('data-row');
  ghost.setAttribute('aria-hidden', 'true');
  Object.assign(ghost.style, {
    position: 'absolute',
    inset: 'auto',
    top: `${top}px`,
    left: `${row.offsetLeft}px`,
    width: `${row.offsetWidth}px`,
    height: `${row.offsetHeight}px`,
    margin: '0',
    boxSizing: 'border-box',
    pointerEvents: 'none',
  });
  return ghost;
}
