/*
 * Holds the editor's "Check" against what a rendered page really shows. A graphic with both
 * readable and unreadable texts is stored as a draft and opened by itself, where `seenTexts` and
 * `faultOf` pick out the faulty ones. The same graphic is then checked in the studio, and both
 * lists must name the same texts.
 */
import { expect, onTestFinished, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { faultOf, seenTexts } from '../../tools/checks/seenTexts.ts';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';
import { openEditors } from './openStudio.ts';

const at = (x: number, y: number, w = 300, h = 40): Frame => ({ x, y, w, h });
const panel = (id: string, frame: Frame, style: GraphicElement['style']): GraphicElement => ({
  id,
  type: 'panel',
  frame,
  style,
});
/**
 * The id comes from the words, so "Race leader" becomes `Race-leader`, and no two texts may have
 * the same words. What is left in `more` is spread last and can override the defaults.
 */
const text = (words: string, frame: Frame, { style = {}, ...more }: Partial<GraphicElement> = {}) =>
  ({
    id: words.replaceAll(' ', '-'),
    type: 'text',
    text: words,
    frame,
    style: { fontSize: 24, color: 'text', ...style },
    ...more,
  }) as GraphicElement;

/**
 * The positions make the cases. "Track limits" begins at 700, beyond the board's edge at 60 + 560
 * = 620. "Safety car" lies wholly within the frame of the lid, which comes later in the list. The
 * two white texts stand near opposite ends of one gradient.
 */
const graphic: GraphicDoc = {
  id: 'faulty',
  slug: 'faulty',
  name: 'Faulty board',
  box: { w: 1000, h: 500 },
  anchor: { x: 400, y: 300 },
  elements: [
    panel('board', at(60, 60, 560, 380), { background: 'panel' }),
    text('Race leader', at(80, 80)),
    text('Last winner', at(80, 120), { style: { colorRaw: '#1c2026' } }),
    text('Standings after the ninth round', at(80, 160, 200, 34), { fit: 'clip' } as Partial<GraphicElement>),
    panel('shine', at(80, 210, 500, 50), {
      fill: {
        kind: 'linear',
        angle: 90,
        stops: ['#ffffff', '#000000'].map((raw, index) => ({ at: index, color: { raw } })),
      },
    }),
    text('Pole sitter', at(90, 215, 200), { style: { colorRaw: '#ffffff' } }),
    text('Grid order', at(400, 215, 160), { style: { colorRaw: '#ffffff' } }),
    text('Safety car', at(80, 280)),
    panel('lid', at(70, 270, 320, 60), { backgroundRaw: '#334455' }),
    text('Track limits', at(700, 80, 240)),
  ],
};

test('"Check" names the texts that viewers cannot read, and no others', async () => {
  const system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  await context.request.post(`${system.url}api/editor/overlay`, { data: graphic });

  const air = await browser.newPage({ viewport: { width: graphic.box.w, height: graphic.box.h } });
  await air.goto(`${system.url}#/overlay/custom/${graphic.id}?draft=1`);
  await air.getByText('Race leader').waitFor();
  const place = { x: 0, y: 0, ...graphic.box };
  const unread = async () =>
    (await seenTexts(air, [air.mainFrame()], [place]))
      .flat()
      .flatMap((one) => (faultOf(one) ? one.text : []));
  // The fixed number waits for the page to settle, and keeps the comparison below from passing
  // with two empty lists.
  await expect.poll(async () => (await unread()).length).toBe(5);

  const studio = await openEditors(context, system);
  await studio.getByRole('button', { name: graphic.name }).first().click();
  await studio.getByRole('button', { name: /^Check/ }).click();
  const sheet = studio.getByRole('region', { name: 'Check' });
  // Until this note has gone the list may be incomplete, and reading it would miss texts.
  await sheet.getByText('Still checking').waitFor({ state: 'hidden' });
  const said = (await sheet.getByText('Affects').allInnerTexts()).join();
  const named = graphic.elements.flatMap((element) =>
    element.type === 'text' && said.includes(element.text) ? element.text : [],
  );
  // The one list follows the elements, the other what was found on the page, so both are sorted
  // first.
  expect(named.sort()).toEqual((await unread()).sort());
});
