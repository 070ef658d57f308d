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
 * It makes letters smaller by up to a pixel, though their boxes keep their widths: words would stand beside their place.
 * It knows the property by this spelling alone, the browser by any.
 */
function styleProperties(): string[] {
  return [...getComputedStyle(document.documentElement)].map((name) =>
    name === 'font-size' ? name.toUpperCase() : name,
  );
}
