/*
 * Feeds small hand-made SVG texts to `sanitizeSvg` and compares the fault of each with the
 * expected one. The last test follows a drawing further, through `logoToPng` to the pixels of the
 * finished PNG. It uses `DOMParser`, image decoding and canvases, so it has to run in a real
 * browser environment.
 */
import { expect, test } from 'vitest';
import { logoToPng } from './logoToPng.ts';
import { type SvgFault, SvgRefused, sanitizeSvg } from './sanitizeSvg.ts';

/**
 * Attributes passed in replace the default viewBox, so the rows about sizes start without one
 * unless they write it themselves.
 */
const svg = (content: string, attributes = 'viewBox="0 0 300 150"') =>
  `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>${content}</svg>`;
const gradient = (id: string, attributes = '') => `<linearGradient id="${id}" ${attributes}/>`;

/**
 * Null means the drawing was taken. Errors of another kind are thrown on, so that a crash in the
 * check fails the test and doesn't pass for a refusal.
 */
function faultOf(markup: string): SvgFault | null {
  try {
    sanitizeSvg(markup);
    return null;
  } catch (error) {
    if (error instanceof SvgRefused) return error.fault;
    throw error;
  }
}

// Several rows sit right at a limit: 2000 groups and the root make 2001 elements, one too many,
// and a ratio of 101 is refused while 100 still passes.
test.each<[string, SvgFault | null, string]>([
  ['an XML declaration', null, `\n<?xml version="1.0"?>${svg('<path d="M0 0h9v9z"/>')}`],
  ['a document type after it', 'content', `<?xml version="1.0"?><!doctype svg>${svg('')}`],
  ['an entity', 'content', `<!ENTITY a "b">${svg('')}`],
  ['a script', 'content', svg('<script>alert(1)</script>')],
  ['a handler', 'content', svg('<rect onclick="alert(1)"/>')],
  ['a page inside', 'content', svg('<foreignObject/>')],
  ['an element of another kind', 'content', svg('<rect xmlns="http://www.w3.org/1999/xhtml"/>')],
  ['a prefixed attribute', 'content', svg('<g xml:space="preserve"/>')],
  ['a prefix that nothing uses', null, svg('', 'width="9" height="9" xmlns:xlink="http://a.b/xlink"')],
  ['a prefix and its use', 'content', svg('<g a:b="c"/>', 'width="9" height="9" xmlns:a="http://a.b"')],
  ['a picture from elsewhere', 'outside', svg('<rect fill="url(https://example.org/a.svg#b)"/>')],
  ['a picture beside it', 'outside', svg('<rect fill="url(b.svg#a)"/>')],
  ['an escaped address', 'outside', svg('<rect fill="u\\72l(b)"/>')],
  ['a script in a style', 'outside', svg('<rect style="fill: javascript:alert(1)"/>')],
  ['a style of the page', 'content', svg('<rect style="position:fixed"/>')],
  ['a gradient of its own', null, svg(`${gradient('a')}<rect fill="url( '#a' )"/>`)],
  ['a gradient that is missing', 'outside', svg('<rect fill="url(#a)"/>')],
  ['two of one name', 'content', svg(gradient('a') + gradient('a'))],
  ['shapes made of each other', 'content', svg('<g id="a" mask="url(#b)"/><mask id="b" mask="url(#a)"/>')],
  ['a shape inside its own mask', 'content', svg('<mask id="a"><g mask="url(#a)"/></mask>')],
  ['too many shapes', 'size', svg('<g/>'.repeat(2000))],
  ['a size in millimetres', 'measures', svg('', 'width="20mm" height="10mm"')],
  ['a strip', 'measures', svg('', 'width="1" height="101"')],
  ['a narrow one', null, svg('', 'width="1" height="100"')],
  ['half a box', 'measures', svg('', 'width="9" height="9" viewBox="0 0 9"')],
  ['no drawing', 'broken', '<html xmlns="http://www.w3.org/1999/xhtml"/>'],
  ['a torn file', 'broken', '<svg xmlns="http://www.w3.org/2000/svg"><g>'],
])('an SVG with %s: %s', (_, fault, markup) => expect(faultOf(markup)).toBe(fault));

test('a drawing keeps its proportions and its styles, and becomes a picture', async () => {
  // Millimetres aren't read and the height is missing, so both sides come from the viewBox: 300 by
  // 150.
  const millimetres = svg(
    '<rect width="300" height="150" style="fill: red;"/>',
    'width="20mm" viewBox="0 0 300 150"',
  );
  expect(sanitizeSvg(millimetres)).toMatchObject({ width: 300, height: 150 });
  // The longer side is halved from 4096 to 2048, and the other follows from 1024 to 512.
  expect(sanitizeSvg(svg('', 'width="4096px" height="1024"'))).toMatchObject({ width: 2048, height: 512 });

  const file = new File([millimetres], 'logo.svg', { type: 'image/svg+xml' });
  const picture = new Image();
  picture.src = await logoToPng(file, { maxW: 100, maxH: 100, maxBytes: 50_000 });
  await picture.decode();
  // The width decides: 100 / 300 is less than 100 / 150, so the height becomes 150 / 3 = 50.
  expect([picture.naturalWidth, picture.naturalHeight]).toEqual([100, 50]);
  const context = new OffscreenCanvas(100, 50).getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.drawImage(picture, 0, 0);
  // Opaque red in the middle shows that the fill outlived the move from `style` to an attribute.
  expect([...context.getImageData(50, 25, 1, 1).data]).toEqual([255, 0, 0, 255]);
});
