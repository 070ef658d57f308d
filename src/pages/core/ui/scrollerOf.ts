/** What scrolls the element: the nearest one around it, or the page. */
export function scrollerOf(element: Element): Element {
  for (let place = element.parentElement; place; place = place.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(place).overflowY)) return place;
  }
  return document.documentElement;
}
