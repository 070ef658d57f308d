/*
 * Holds the ruler against the browser: a graphic is drawn with texts of many kinds, and what
 * `textRulerOf` says of size, lines and place of the letters must equal what the DOM shows. The
 * same mounted graphic goes through several looks, which arrive as `session` payloads like those
 * on air. A second test mounts and removes a bare canvas to see which look `pageRuler` measures
 * in.
 */
import { flushSync } from 'react-dom';
import { beforeAll, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { preparePage } from '../../core/page/lazyPage.ts';
import { loadFont } from '../../core/theme/loadFont.ts';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { elementLoaders } from '../../overlays/custom/elements/registry.ts';
import type { AnyText } from '../doc/place/textRoles.ts';
import { pageRuler, textRulerOf, useAsPageRuler } from './textRuler.ts';

const frame = { x: 100, y: 100, w: 300, h: 60 };
/**
 * `more` goes last, so it can replace the words and even the type, as the number among the texts
 * does.
 */
const text = (id: string, more: object = {}) =>
  ({ id, type: 'text', text: 'Championship standings', frame, ...more }) as AnyText;
const long = 'Leonardo Castellanos-Hohenlohe';
/**
 * An id that begins with `cut` marks a text that is expected to lose some of its words:
 * `drawnText` takes that from the id and not from the page. The id is also the `data-el` by which
 * the drawn box is found, so no two may be alike.
 */
const texts: readonly AnyText[] = [
  text('plain'),
  text('capitals', { style: { uppercase: true, letterSpacing: 3, fontWeight: 800, align: 'right' } }),
  text('several lines', { style: { fontSize: 40, align: 'center', padding: 12 } }),
  text('breaks', { text: 'Race\nday' }),
  text('bordered', {
    text: long,
    fit: 'shrink',
    style: { fontSize: 48, borderWidth: 20, borderColor: 'accent' },
  }),
  text('own font', { style: { fontId: 'saira', fontSize: 28 } }),
  text('style of the look', { style: { textStyleId: 'head' } }),
  text('shrinks', { text: long, fit: 'shrink', style: { fontSize: 48, italic: true } }),
  text('gets narrower', { text: long, fit: 'shrink', minFontPx: 36, style: { fontSize: 48 } }),
  text('cut: ends in dots', { text: long, fit: 'ellipsis', style: { fontSize: 48 } }),
  text('shrinks in two lines', { text: long, fit: 'shrink', maxLines: 2, style: { fontSize: 60 } }),
  text('cut: loses a line', {
    text: `${long} ${long}`,
    fit: 'ellipsis',
    maxLines: 2,
    style: { fontSize: 30 },
  }),
  text('number', {
    type: 'dataText',
    format: 'lapTime',
    binding: { scope: 'car', selector: { type: 'byPosition', position: 1 }, field: 'lastLapTimeSec' },
    style: { fontSize: 32 },
  }),
];
const doc: GraphicDoc = {
  id: 'g',
  slug: 'g',
  name: 'g',
  box: { w: 900, h: 400 },
  elements: texts as readonly GraphicElement[],
};

/**
 * Each is laid over the default look together with `textStyles`. The name is what a failure shows.
 */
const looks: readonly [string, Partial<ThemeState>][] = [
  ['the usual one', {}],
  ['one with a font for everything', { fontId: 'bebas-neue', fontOverride: true }],
  ['one with a font for numbers', { numberFontId: 'orbitron' }],
  ['another theme', { themeId: 'kelp-road' }],
];

function Themed() {
  useTheme();
  return <Graphic def={doc} />;
}

beforeAll(async () => {
  for (const load of [elementLoaders.text, elementLoaders.dataText]) await preparePage(load);
  for (const id of ['bebas-neue', 'orbitron']) await loadFont(id);
});

test('texts are as wide, as high and as whole as they are drawn, also right after a change of the look on air', async () => {
  const client = getOverlayHubClient();
  client.injectPayload('standings', demoTopicPayload.standings);
  const { host } = show(<Themed />);
  for (const [name, look] of looks) {
    const theme: ThemeState = { ...defaultThemeState, textStyles, ...look };
    // Rendered at once, so that the first comparison already meets the new look.
    flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, theme }));
    const ruler = textRulerOf(theme);
    const drawn = () =>
      texts.map((text) => drawnText(host.querySelector<HTMLElement>(`[data-el="${text.id}"]`), text.id));
    const ruled = () =>
      texts.map((text) => {
        // The ruler gets the words that are on the page, so a number is compared by what it says
        // there and not by its longest sample.
        const words = host.querySelector(`[data-el="${text.id}"]`)?.textContent ?? '';
        const { size, lines, isCut, letters } = ruler.set(text, words);
        const { x, y, w, h } = letters;
        return { id: text.id, size, lines, isCut, letters: [x, x + w, y + h / 2] };
      });
    // Both sides are measured afresh on every try, as a font may arrive in between and change
    // them.
    await vi.waitFor(() => expect(ruled(), name).toEqual(drawn()));
  }
});

const textStyles = [{ id: 'head', name: 'Head', role: 'display', fontSize: 34, fontWeight: 700 }] as const;

/**
 * Null while the box or its first child isn't there: the comparison then fails and is tried again.
 */
function drawnText(box: HTMLElement | null, id: string) {
  const span = box?.firstElementChild;
  if (!box || !span) return null;
  const range = document.createRange();
  range.selectNodeContents(span);
  const lines = [...range.getClientRects()].filter(({ width }) => width > 0);
  const end = span.getBoundingClientRect().bottom;
  // A line is seen when its middle lies above the lower edge of the span. With that edge at 72, a
  // line from 36 to 72 has its middle at 54 and counts; one from 72 to 108 has it at 90 and
  // doesn't.
  const seen = lines.filter((line) => line.top + line.height / 2 < end);
  const left = Math.min(...seen.map((line) => line.left));
  const right = Math.max(...seen.map((line) => line.right));
  const top = Math.min(...seen.map((line) => line.top));
  const bottom = Math.max(...seen.map((line) => line.bottom));
  // Within 1.5 px: browsers place lines on whole ones.
  const near = (px: number) => expect.closeTo(px, -0.5);
  // `lines` counts the hidden ones too, by their rounded tops, so that several rectangles in one
  // line count once; `letters` spans only what is seen. The precision of -0.5 lets differences
  // below 10^0.5 / 2, about 1.58 px, pass, while the size and the number of lines must match
  // exactly.
  return {
    id,
    size: Number.parseFloat(getComputedStyle(box).fontSize),
    lines: new Set(lines.map((line) => Math.round(line.top))).size,
    isCut: id.startsWith('cut'),
    letters: [near(left), near(right), near((top + bottom) / 2)],
  };
}

test('changes of a graphic measure in the look in which its canvas draws it', async () => {
  function Canvas() {
    useAsPageRuler();
    return null;
  }
  const head = { id: 'head', name: 'Head', role: 'display', fontSize: 90 } as const;
  const sizes = () => pageRuler().styleOf(text('title', { style: { textStyleId: 'head' } })).fontSize;
  // Taken before a canvas is mounted, so it is the size in the look on air, to which the end of
  // the test must come back.
  const usual = sizes();
  const { update } = show(
    <ThemeStateContext value={{ ...defaultThemeState, textStyles: [head] }}>
      <Canvas />
    </ThemeStateContext>,
  );
  await vi.waitFor(() => expect(sizes()).toBe(90));
  // Takes the canvas away: the cleanup of its effect drops the ruler, and `pageRuler` falls back
  // to the look on air.
  update(null);
  await vi.waitFor(() => expect(sizes()).toBe(usual));
});
