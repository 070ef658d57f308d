/*
 * Looks through a rendered page for faults of layout and returns them as sentences, an empty list
 * when there are none. It first walks the text nodes, works out which part of each line can be
 * seen, and checks that against the element it stands in. The lines gathered on the way are then
 * compared in pairs for overlaps, and last the elements are checked for sideways scrolling. It
 * measures the page as it stands at that moment and within the window's size, so the page must
 * have settled before.
 */
import type { Page } from 'playwright-core';

/**
 * Words in a page that run out of what they stand in, lie over others or end without dots, keys whose words are cut, and
 * parts of the page that scroll sideways. Pictures of graphics are left out.
 */
export const textsOutOfPlace = (page: Page): Promise<string[]> => page.evaluate(findTexts);

/** Runs in the page, so it uses only what it declares itself. */
function findTexts(): string[] {
  type Box = Record<'left' | 'top' | 'right' | 'bottom', number>;
  interface Line {
    readonly element: Element;
    readonly words: string;
    readonly box: Box;
  }
  /** Rounding, and the space around letters; px. */
  const slack = 2;
  const pictures =
    '[inert], [aria-hidden=true]:not(select *), svg, .ui-unseen, option, style, script, canvas';
  const places = 'button, select, a, td, th, .ui-btn, .ui-chip, .ui-badge, .ui-well, .ui-row, [role=dialog]';
  // A set, because a text of several lines or a repeated label would give the same sentence again.
  const found = new Set<string>();
  const nameOf = ({ tagName, classList }: Element) => [tagName.toLowerCase(), ...classList].join('.');
  // Boxes that lie apart give a negative size: 0 to 10 and 20 to 30 share a left of 20 and a right
  // of 10. `isSeen` then says no.
  const shared = (a: Box, b: Box): Box => ({
    left: Math.max(a.left, b.left),
    top: Math.max(a.top, b.top),
    right: Math.min(a.right, b.right),
    bottom: Math.min(a.bottom, b.bottom),
  });
  const isSeen = ({ left, top, right, bottom }: Box) => right - left > slack && bottom - top > slack;

  /** What its surroundings leave of the text, and whether they cut it where nothing says so. */
  function roomOf(element: Element, text: Box): { room: Box; isCut: boolean } {
    // The room starts as the window and shrinks with each ancestor that clips. Dots found on the
    // way up count for the outer ancestors too.
    let room: Box = { left: 0, top: 0, right: innerWidth, bottom: innerHeight };
    let isCut = false;
    let hasDots = false;
    for (
      let around: Element | null = element;
      around && around !== document.body;
      around = around.parentElement
    ) {
      const { display, position, textOverflow, webkitLineClamp, maskImage, overflowX } =
        getComputedStyle(around);
      // Such an element has no box of its own; its empty rectangle would shrink the room to
      // nothing.
      if (display === 'contents') continue;
      // A mask counts like dots, as it can fade the words out.
      hasDots ||= textOverflow === 'ellipsis' || webkitLineClamp !== 'none' || maskImage !== 'none';
      if (overflowX !== 'visible') {
        const frame = textOverflow === 'ellipsis' ? contentOf(around) : around.getBoundingClientRect();
        const runsOut = text.right > frame.right + slack || text.left < frame.left - slack;
        const isHidden = overflowX === 'hidden' || overflowX === 'clip';
        // Text that is wholly out of sight isn't cut, and neither is text that can be scrolled to.
        // Only words that are partly seen count.
        if (runsOut && isHidden && !hasDots && isSeen(shared(text, shared(room, frame)))) isCut = true;
        room = shared(room, frame);
      }
      // The window holds a fixed element, so what clips further up doesn't touch it.
      if (position === 'fixed') break;
    }
    return { room, isCut };
  }

  /** The dots stand before the space at its side. */
  function contentOf(place: Element): Box {
    const { left, top, right, bottom } = place.getBoundingClientRect();
    const { paddingLeft, paddingRight } = getComputedStyle(place);
    const [before, after] = [paddingLeft, paddingRight].map(Number.parseFloat) as [number, number];
    return { left: left + before, top, right: right - after, bottom };
  }

  // A place without width, such as one that is folded away, has nothing to run out of.
  function runsOutOf(place: Element, { left, top, right, bottom }: Box): boolean {
    const frame = contentOf(place);
    return (
      place.getBoundingClientRect().width > 0 &&
      (top < frame.top - slack ||
        bottom > frame.bottom + slack ||
        right > frame.right + slack ||
        left < frame.left - slack)
    );
  }

  const lines: Line[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const element = text.parentElement;
    const words = text.textContent?.trim() ?? '';
    if (!element || words === '' || element.closest(pictures)) continue;
    if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
    const range = document.createRange();
    range.selectNodeContents(text);
    const { room, isCut } = roomOf(element, range.getBoundingClientRect());
    // The room comes from the text as a whole, but each of its lines gets a box, so that a short
    // last line isn't taken to be as wide as the others.
    const boxes = [...range.getClientRects()].map((line) => shared(line, room)).filter(isSeen);
    if (boxes.length === 0) continue;
    if (isCut) found.add(`cut without dots: "${words}" in ${nameOf(element)}`);
    // The words of a key may end in dots, but they are reported all the same: the text's full
    // width is compared with that of its box.
    const key = element.closest('.ui-btn:not(select) > .ui-words');
    // Less than a pixel too little is enough for the dots.
    const lacking = key && range.getBoundingClientRect().width - key.getBoundingClientRect().width;
    if (lacking && lacking > 0.1) found.add(`cut on a key: "${words}"`);
    const place = element.closest(places);
    // A room that reaches the window's right edge means that no scrolling or clipping ancestor
    // ends before it, so nothing else accounts for the overhang.
    if (place && room.right >= innerWidth && place.getBoundingClientRect().right > innerWidth + slack)
      found.add(`runs out: ${nameOf(place)} with "${words}" of the window`);
    if (place && boxes.some((box) => runsOutOf(place, box)))
      found.add(`runs out: "${words}" of ${nameOf(place)}`);
    for (const box of boxes) lines.push({ element, words, box });
  }

  // Only a background with an alpha of 0 is clear; a half transparent one counts as a cover.
  const isOpaque = (element: Element) =>
    !/^(?:rgba\(.*, 0\)|transparent)$/.test(getComputedStyle(element).backgroundColor);
  for (const [at, one] of lines.entries()) {
    // Only the lines after this one, so each pair is compared once.
    for (const other of lines.slice(at + 1)) {
      const { left, top, right, bottom } = shared(one.box, other.box);
      // Lines of letters may touch.
      if (one.element === other.element || right - left <= slack || bottom - top < 5) continue;
      // What lies at the middle of the overlap, from the topmost element down.
      const stack = document.elementsFromPoint((left + right) / 2, (top + bottom) / 2);
      const isOneOf = (element: Element) => element === one.element || element === other.element;
      // With the one text at 0 and the other at 2, the elements 0 and 1 are asked for a background
      // that covers the lower text. If only one of the two is found, or neither, both indexes are
      // the same and there is nothing to report.
      const [upper, lower] = [stack.findIndex(isOneOf), stack.findLastIndex(isOneOf)];
      if (upper !== lower && !stack.slice(upper, lower).some(isOpaque))
        found.add(`"${one.words}" lies on "${other.words}"`);
    }
  }

  for (const element of document.querySelectorAll('body *')) {
    // Content 1000 px wide in a box of 900 px gives 100. Content that is clipped counts here too,
    // so the style below decides whether it scrolls.
    const hidden = element.scrollWidth - element.clientWidth;
    if (hidden <= slack || element.closest(pictures) || !element.checkVisibility()) continue;
    const { overflowX, scrollbarWidth } = getComputedStyle(element);
    // Strips of tabs, and sheets with a column more for each number of one's own.
    const isMeant = element.matches(
      '[role=application], :has(> [role=tablist]:only-child), input, textarea, .mydata-grid',
    );
    // A strip that hides its scrollbar is left out.
    if (/auto|scroll/.test(overflowX) && scrollbarWidth !== 'none' && !isMeant)
      found.add(`scrolls sideways: ${nameOf(element)} by ${hidden}`);
  }
  return [...found];
}
