interface Options {
  readonly pixelRatio: number;
  readonly width?: number;
  readonly height?: number;
  readonly backgroundColor?: string;
  /** For the picture alone. */
  readonly style?: Partial<CSSStyleDeclaration>;
}

/** What the element shows; null when the browser can't draw it. What is empty in it stays transparent. */
export async function drawPicture(element: HTMLElement, options: Options): Promise<Blob | null> {
  await document.fonts.ready;
  return import('html-to-image')
    .then(({ toBlob }) => toBlob(element, { ...options, includeStyleProperties: styleProperties() }))
    .catch((error: unknown) => {
      console.error('[picture] not drawn:', error);
      return null;
    });
}

/**
 * What a still picture doesn't need of each element: custom properties, whose values stand in the others by then (the
 * league's logo is one of them, with its whole file), what moves, and sides that are named a second time.
 */
const NEEDLESS =
  /^(--|animation|transition|timeline|trigger|scroll(?!bar)|overscroll|view-t|interest|touch|pointer|cursor|(.*-)?(block|inline)(-|$))/;

/**
 * It makes letters smaller by up to a pixel, though their boxes keep their widths: words would stand beside their place.
 * It knows the property by this spelling alone, the browser by any.
 */
function styleProperties(): string[] {
  return [...getComputedStyle(document.documentElement)]
    .filter((name) => !NEEDLESS.test(name))
    .map((name) => (name === 'font-size' ? name.toUpperCase() : name));
}
