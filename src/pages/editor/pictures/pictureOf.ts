import { drawPicture } from '../../core/storage/drawPicture.ts';

/** What the element shows, in its own size; null when the browser can't draw it. */
export function pictureOf(element: HTMLElement): Promise<Blob | null> {
  const { offsetWidth: width, offsetHeight: height } = element;
  return drawPicture(element, { pixelRatio: 1, width, height });
}

/** So long nothing changes any more once all is drawn, in ms. */
const QUIET_MS = 300;
/** Values that change all the time don't hold it up for longer. */
const LONGEST_MS = 6000;

/** Answers when code, fonts and pictures of what stands in the element are there. */
export async function whenDrawn(element: HTMLElement): Promise<void> {
  await new Promise<void>((resolve) => {
    const end = () => {
      observer.disconnect();
      clearTimeout(quiet);
      clearTimeout(latest);
      resolve();
    };
    // Code that still loads draws nothing at first.
    const waitForQuiet = () => (element.firstElementChild ? setTimeout(end, QUIET_MS) : undefined);
    let quiet = waitForQuiet();
    const latest = setTimeout(end, LONGEST_MS);
    const observer = new MutationObserver(() => {
      clearTimeout(quiet);
      quiet = waitForQuiet();
    });
    observer.observe(element, { subtree: true, childList: true, characterData: true, attributes: true });
  });
  await document.fonts.ready;
  await Promise.allSettled([...element.querySelectorAll('img')].map((image) => image.decode()));
}
