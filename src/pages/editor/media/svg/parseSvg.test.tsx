/*
 * Checks parseSvg from the text of a drawing to the paths, looks and refusals that come out. Most
 * cases go through svg, which wraps a snippet in a root element, and first, which reduces the
 * answer to its first path and whether something was lost. The tables cover outlines, paint, what
 * is left out and what is refused; the last two tests cover fitting a large drawing and the
 * service's own validation.
 */
import { expect, test } from 'vitest';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { parseSvg } from './parseSvg.ts';

/**
 * The usual box of 100 by 100 at 0 0 is neither moved nor shrunk, so the coordinates in a case
 * come out as they were written.
 */
const svg = (content: string, root = 'viewBox="0 0 100 100"') =>
  `<svg xmlns="http://www.w3.org/2000/svg" ${root}>${content}</svg>`;

/** The first path of the drawing, with what else is worth knowing. */
function first(content: string, root?: string) {
  const parsed = parseSvg(svg(content, root));
  // A refusal comes back as its error text, which then shows up in the failed comparison.
  if (!parsed.ok) return parsed.error;
  const [{ d, ...look } = { d: '' }] = parsed.element.paths;
  return { d, look, simplified: parsed.simplified };
}

/**
 * Already in the form that parseSvg writes, so it can stand both in a drawing and in what is
 * expected.
 */
const shape = 'M0 0L10 0 10 10Z';

// Curves stand for arcs: in the quarter circle of radius 10 the handles lie about 5.52 from the
// ends, hence 4.48. With nested transforms the innermost comes first: 0 0 turned about 1 1 is 2 0,
// doubled 4 0, moved 14 20. A radius of 50 is cut to 10 across and 5 down on a rectangle of 20 by
// 10.
test.each<[string, string, string]>([
  ['lines in all short forms', '<path d="m1 1h5v5H1z"/>', 'M1 1L6 1 6 6 1 6Z'],
  ['numbers that touch', '<path d="M0 0 1.5.5-3-4"/>', 'M0 0L1.5 0.5-3-4'],
  ['a reflected curve', '<path d="M0 0Q3 3 6 0T12 0"/>', 'M0 0C2 2 4 2 6 0 8-2 10-2 12 0'],
  ['flags without a space', '<path d="M0 0a1 0 0 01 5 5"/>', 'M0 0L5 5'],
  ['an arc that goes nowhere', '<path d="M0 0L5 5A3 3 0 0 1 5 5L9 9"/>', 'M0 0L5 5 9 9'],
  ['a quarter of a circle', '<path d="M0 10A10 10 0 0 1 10 0"/>', 'M0 10C0 4.48 4.48 0 10 0'],
  ['a rectangle', '<rect x="1" y="2" width="3" height="4"/>', 'M1 2L4 2 4 6 1 6Z'],
  [
    'corners no larger than half a side',
    '<rect width="20" height="10" rx="50"/>',
    'M10 0L10 0C15.52 0 20 2.24 20 5L20 5C20 7.76 15.52 10 10 10L10 10C4.48 10 0 7.76 0 5L0 5C0 2.24 4.48 0 10 0Z',
  ],
  ['a polygon', '<polygon points="0,0 5,0,5 5 7"/>', 'M0 0L5 0 5 5Z'],
  [
    'transforms from the outside in',
    '<g transform="translate(10 20)"><path transform="scale(2),rotate(90 1 1)" d="M0 0L1 0"/></g>',
    'M14 20L14 22',
  ],
])('%s', (_, content, d) => expect(first(content)).toMatchObject({ d }));

// Worked values: the last digit of #0f08 is 88 in full, and 136 / 255 is 0.533; two opacities of
// .5, one on the group and one on the path, give 0.25; under scale(3) a line of 2 becomes 6 and
// dashes of 1 2 become 3 6. toMatchObject compares the keys that are named here, so other parts of
// a look may be there too.
test.each<[string, string, object]>([
  ['nothing said is black', `<path d="${shape}"/>`, { fill: { kind: 'solid', color: { raw: '#000000' } } }],
  [
    'a style counts more than an attribute, and groups hand theirs down',
    `<g fill="red" opacity=".5"><path style="fill:#0f08; opacity:.5" d="${shape}"/></g>`,
    { fill: { kind: 'solid', color: { raw: '#00ff00', alpha: 0.533 } }, opacity: 0.25 },
  ],
  [
    'a style sheet counts more than attributes, and less than a style',
    `<style>.st0{fill:#E30613;opacity:.5;} path{fill:blue}</style><path class="st0" fill="green" style="opacity:1" d="${shape}"/>`,
    { fill: { kind: 'solid', color: { raw: '#e30613' } } },
  ],
  [
    'lines grow with the drawing',
    `<g transform="scale(3)" color="blue"><path fill="none" stroke="currentColor" stroke-width="2" stroke-dasharray="1 2" d="${shape}"/></g>`,
    { fill: { kind: 'none' }, stroke: { color: { raw: '#0000ff' }, width: 6, dash: [3, 6] } },
  ],
  [
    'a gradient',
    `<linearGradient id="a" x2="0" y2="100%"><stop stop-color="#fff"/><stop offset="50%" style="stop-color:red;stop-opacity:.5"/></linearGradient><path fill="url('#a')" d="${shape}"/>`,
    {
      fill: {
        kind: 'linear',
        angle: 180,
        stops: [
          { at: 0, color: { raw: '#ffffff' } },
          { at: 0.5, color: { raw: '#ff0000', alpha: 0.5 } },
        ],
      },
    },
  ],
])('%s', (_, content, look) => expect(first(content)).toMatchObject({ look, simplified: false }));

// Each part stands behind a good path, which must come through unchanged whatever happens to its
// neighbour.
test('what a graphic can not show is left out, and said', () => {
  const rest = `<path d="${shape}"/>`;
  const lost = [
    '<text>A</text>',
    '<script>alert(1)</script>',
    '<image href="https://example.org/a.png"/>',
    '<style>@media print { path { fill: red } }</style>',
    '<path d="M0 0Z 5 5"/>',
    '<path d="M0 0" transform="turn(4)"/>',
    `<path fill="url(#none)" d="${shape}"/>`,
    `<path fill="red" stroke="url(#none)" d="${shape}"/>`,
    `<path mask="url(#none)" d="${shape}"/>`,
    `<path marker-end="url(#none)" d="${shape}"/>`,
  ];
  for (const part of lost) expect(first(rest + part), part).toMatchObject({ d: shape, simplified: true });
  // These lose nothing that could be seen: a title, a group that isn't displayed, whose text is
  // never reached, and an element of another namespace.
  const kept = ['<title>A</title>', '<g display="none"><text>A</text></g>', '<a:b xmlns:a="other"/>'];
  for (const part of kept) expect(first(rest + part), part).toMatchObject({ d: shape, simplified: false });
});

// Each text breaks one rule. 5001 elements are one more than may be there, while 4900 nested
// groups stay below that number and fail by their depth. The 65 colours differ so that no
// neighbours can be merged.
test.each<[string, string, string]>([
  ['no drawing', 'unsupported', '<html/>'],
  ['entities', 'unsupported', `<!DOCTYPE svg>${svg(`<path d="${shape}"/>`)}`],
  ['no size', 'unsupported', svg('', 'viewBox="0 0 0 10" width="100%" height="5"')],
  ['nothing to see', 'empty', svg('<text>A</text>')],
  [
    'shapes that all look different',
    'tooManyShapes',
    svg(Array.from({ length: 65 }, (_, i) => `<path fill="rgb(${i},0,0)" d="${shape}"/>`).join('')),
  ],
  ['elements without end', 'tooDetailed', svg('<g/>'.repeat(5001))],
  ['groups without end', 'tooDetailed', svg(`${'<g>'.repeat(4900)}${'</g>'.repeat(4900)}`)],
])('refused: %s', (_, error, text) => expect(parseSvg(text)).toEqual({ ok: false, error }));

test('a large drawing is made to fit: in size, in shapes and in digits', () => {
  // A hundred lines of one look: more than the shapes allowed, so they must be merged into a
  // single path.
  const parts = Array.from({ length: 100 }, (_, i) => `<path d="M${i * 80}.123 0L5.678 8192"/>`).join('');
  const text = `<?xml version="1.0"?>${svg(parts, 'viewBox="0 0 8192 4096"')}`;
  const exact = parseSvg(text);
  const tight = parseSvg(text, 1500);
  if (!exact.ok || !tight.ok) throw new Error('refused');
  // 8192 by 4096 is halved to 4096 by 2048, and the one empty object demands exactly one path.
  expect(exact.element).toMatchObject({ viewBox: { w: 4096, h: 2048 }, paths: [{}] });
  // Halved and rounded to two decimals: 0.123 gives 0.06, 5.678 gives 2.84 and 80.123 gives 40.06.
  expect(exact.element.paths[0]?.d).toMatch(/^M0\.06 0L2\.84 4096M40\.06 0L/);
  // With 1500 letters for everything the digits after the point are given up.
  expect(tight.element.paths[0]?.d).toMatch(/^M0 0L3 4096M40 0L/);
  // Even whole numbers take about 14 letters a line here, far more than 500 for a hundred lines.
  expect(parseSvg(text, 500)).toEqual({ ok: false, error: 'tooDetailed' });
});

// Width and dash are far too large on purpose: strokeOf has to bring them within the limits before
// the document is validated.
test('the service takes what was read', () => {
  const parsed = parseSvg(
    svg(`<circle cx="50" cy="50" r="40" stroke="red" stroke-width="900" stroke-dasharray="5000"/>`),
  );
  if (!parsed.ok) throw new Error(parsed.error);
  // id and frame are what parseSvg leaves to its caller.
  const element = { ...parsed.element, id: 'drawing', frame: { x: 0, y: 0, w: 100, h: 100 } };
  const doc = { id: 'a', slug: 'a', name: 'A', box: { w: 100, h: 100 }, elements: [element] };
  expect(validateGraphicDoc(doc)).toMatchObject({ ok: true });
});
