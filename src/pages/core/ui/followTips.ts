// Shows the `title` of what the pointer or the focus rests on, in the look of the windows. It waits half a second, but
// comes at once when the pointer moves on to a neighbour. Without this the browser's own tips would show.
import { computePosition, flip, offset, shift } from '@floating-ui/dom';
import { isTyped } from './isTyped.ts';

const waitMs = 500;
/** How long after one tip the next comes at once. */
const warmMs = 400;
/** How long a tip can tell something that isn't so any more. */
const checkMs = 300;

export function followTips(page: Document): () => void {
  const box = page.createElement('div');
  box.className = 'ui-tip';
  box.popover = 'manual';
  box.role = 'tooltip';

  let owner: HTMLElement | null = null;
  let text = '';
  let timer = 0;
  let hiddenAt = Number.NEGATIVE_INFINITY;

  function leave() {
    clearTimeout(timer);
    if (box.isConnected) {
      box.remove();
      hiddenAt = performance.now();
    }
    // Drawing may have set a new one in the meantime.
    if (owner && !owner.hasAttribute('title')) owner.title = text;
    owner = null;
  }

  function enter(target: EventTarget | null) {
    const next =
      target instanceof Element ? target.closest<HTMLElement>('[title]:not([title=""], iframe)') : null;
    if (next === owner || (target instanceof Node && owner?.contains(target) && !next)) return;
    leave();
    if (!next) return;
    owner = next;
    text = next.title;
    const isWarm = performance.now() - hiddenAt < warmMs;
    timer = window.setTimeout(() => void show(next), isWarm ? 0 : waitMs);
  }

  async function show(target: HTMLElement) {
    if (!target.isConnected || owner !== target || isListOpen(target)) return leave();
    text = target.title || text;
    // Its name would be gone with the title.
    if (!target.ariaLabel && !target.textContent?.trim()) target.ariaLabel = text;
    target.removeAttribute('title');
    timer = window.setTimeout(() => check(target), checkMs);
    // It would only cover what stands below.
    if (isReadable(target, text)) return box.remove();
    box.textContent = text;
    if (!box.isConnected) {
      page.body.append(box);
      box.showPopover();
    }
    const menu = target.matches('.ui-row') && target.closest('[popover], [role=dialog], [role=menu]');
    const { x, y } = await computePosition(menu ? besideMenu(menu, target) : target, box, {
      strategy: 'fixed',
      placement: menu ? 'right' : 'bottom',
      middleware: [
        offset(6),
        // In a narrow window neither side of the menu has room.
        flip({
          padding: 8,
          ...(menu && { crossAxis: false, fallbackPlacements: ['left', 'bottom', 'top'] }),
        }),
        shift({ padding: 8 }),
      ],
    });
    box.style.transform = `translate(${Math.round(x)}px, ${Math.round(y)}px)`;
  }

  /** Whether what it belongs to is still there, and says the same. */
  function check(target: HTMLElement) {
    if (!target.isConnected || target.title) void show(target);
    else timer = window.setTimeout(() => check(target), checkMs);
  }

  const onPointer = (event: PointerEvent) => event.pointerType !== 'touch' && enter(event.target);
  // Whoever has come to type needs what stands below the field.
  const onFocus = ({ target }: FocusEvent) =>
    target instanceof Element && target.matches(':focus-visible') && !isTyped(target) && enter(target);
  const stop = new AbortController();
  const options = { signal: stop.signal, capture: true };
  page.addEventListener('pointerover', onPointer, options);
  page.addEventListener('focusin', onFocus, options);
  for (const end of ['pointerdown', 'keydown', 'focusout', 'scroll'] as const) {
    page.addEventListener(end, leave, options);
  }
  page.documentElement.addEventListener('pointerleave', leave, { signal: stop.signal });
  return () => {
    leave();
    stop.abort();
  };
}

/** Below an entry the tip would cover the next one. */
const besideMenu = (menu: Element, entry: Element) => ({
  getBoundingClientRect() {
    const { x, width } = menu.getBoundingClientRect();
    const { y, height } = entry.getBoundingClientRect();
    return new DOMRect(x, y, width, height);
  },
});

/** Beside an open menu a tip would only be in the way. */
function isListOpen(target: HTMLElement): boolean {
  const isChoosing = target instanceof HTMLSelectElement && CSS.supports('selector(:open)');
  return target.matches(isChoosing ? ':open' : '[aria-haspopup][aria-expanded="true"]');
}

/** Whether the text stands there already, and whole: in a table's row the driver's name is one cell of many. */
function isReadable(target: HTMLElement, text: string): boolean {
  // All that can be chosen is in it, too.
  const place = (target instanceof HTMLSelectElement && target.querySelector('.ui-words')) || target;
  const words = [place, ...place.querySelectorAll('*')].find((part) => part.textContent.trim() === text);
  const isWhole = (part: Element) => part.checkVisibility() && part.scrollWidth <= part.clientWidth;
  // Names have a short form beside them, for where they don't fit.
  return words !== undefined && [words, ...words.querySelectorAll(':not([aria-hidden])')].every(isWhole);
}
