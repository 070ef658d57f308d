// What the control window says of each graphic, in its panel with all of them. Runs in the page.

export interface SaidOfGraphic {
  readonly key: string;
  readonly label: string;
  /** "air", "off", "ready" … */
  readonly lamp: string;
  readonly words: string;
  readonly tip: string;
}

/** Nothing is in its way, and it names no moment that it waits for. */
export function isReady({ lamp, words, tip }: SaidOfGraphic): boolean {
  return lamp === 'ready' && words.startsWith('Ready') && !tip.startsWith('Waits');
}

export function saidOfGraphics(): SaidOfGraphic[] {
  return [...document.querySelectorAll<HTMLElement>('.ob-cell')].map((cell) => {
    const toggle = cell.querySelector('.ob-toggle');
    const [, , lamp = ''] = toggle?.className.split(' ') ?? [];
    const words = [...(toggle?.querySelectorAll('small > span') ?? [])].map((word) => word.textContent);
    const label = toggle?.querySelector('b')?.textContent ?? '';
    const tip = toggle?.getAttribute('title') ?? '';
    return { key: cell.dataset.overlayKey ?? '', label, lamp, words: words.join(' · '), tip };
  });
}
