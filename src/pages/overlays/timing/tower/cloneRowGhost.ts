/** Where a row stands in its list, px. */
export interface RowBox {
  readonly top: number;
  readonly left: number;
  readonly width: number;
  readonly height: number;
}

export function boxOf(row: HTMLElement): RowBox {
  return { top: row.offsetTop, left: row.offsetLeft, width: row.offsetWidth, height: row.offsetHeight };
}

/** A copy of a drawn row that stands where the row stands, for the eye alone. `box`: where it stood, if it is gone. */
export function cloneRowGhost(row: HTMLElement, box = boxOf(row)): HTMLElement {
  const ghost = row.cloneNode(true) as HTMLElement;
  ghost.classList.add('lb-ghost');
  ghost.removeAttribute('id');
  ghost.removeAttribute('data-row');
  ghost.setAttribute('aria-hidden', 'true');
  Object.assign(ghost.style, {
    position: 'absolute',
    inset: 'auto',
    top: `${box.top}px`,
    left: `${box.left}px`,
    width: `${box.width}px`,
    height: `${box.height}px`,
    margin: '0',
    boxSizing: 'border-box',
    pointerEvents: 'none',
  });
  return ghost;
}
