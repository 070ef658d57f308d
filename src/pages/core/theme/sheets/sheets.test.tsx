/*
 * Draws sample timing rows under the real theme sheets and measures what the browser makes of
 * them: widths of names and figures, contrast of letters, and the ground of marked rows. Sheets
 * must be loaded before the rows are drawn, and fonts must be ready before a width is read.
 * Colours are judged by painting their layers onto a canvas pixel, because grounds and letters may
 * be translucent. Most checks gather their faults in a list first, so one run names every theme
 * that fails.
 */
import type { CSSProperties } from 'react';
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { colourPresets } from '../../../editor/brand/colourPresets.ts';
import { lettersWide } from '../../../overlays/kit/lettersWide.ts';
import { contrastRatio } from '../colour.ts';
import { loadFont } from '../loadFont.ts';
import { loadThemeSheet } from '../loadThemeSheet.ts';
import { graphicVariables, surroundingVariables } from '../themeVariables.ts';

const name = 'M. von Müller-Westernhagen';
/**
 * Goes into the row as `--room` and is also the limit that the drawn name is measured against.
 */
const nameRoom = 206;
/** The narrowest columns of the timing tower are 56 and 64 px. A lap time keeps off the gap before it. */
const figures = { '+1:02.3': 56, '1:06.048': 59 };

/**
 * `--len` is at least the 26 characters of the name, and more where `lettersWide` counts more.
 * Each key of `figures` becomes a cell, so a row has two numbers. `cls` also fills `--tyre`;
 * passing `transparent` keeps both from adding a ground of their own.
 */
function Row({ state, cls = '#ff5888' }: { state: string; cls?: string }) {
  const style = {
    '--len': Math.max(name.length, lettersWide(name)),
    '--room': nameRoom,
    '--cls': cls,
    '--tyre': cls,
  } as CSSProperties;
  return (
    <div className={`air-row ${state}`} style={style}>
      <span className="air-pos">1</span>
      <span className="air-plate">246</span>
      <span className="air-name">
        <span>{name}</span>
      </span>
      {Object.keys(figures).map((text) => (
        <span key={text} className="air-num">
          <span>{text}</span>
        </span>
      ))}
    </div>
  );
}

test('every theme shows long names and lap times whole, and its followed car readably', async () => {
  await Promise.all(themeList.map(({ id }) => loadThemeSheet(id)));
  const { host } = show(
    themeList.map(({ id }) => (
      <div key={id} id={id} className="lay-themed" data-theme={themeFamily(id)} data-theme-id={id}>
        <Row state="" />
        <Row state="is-followed" />
      </div>
    )),
  );
  // The first drawing asks for the fonts.
  host.getBoundingClientRect();
  // Before this the widths could be those of a fallback font.
  await document.fonts.ready;

  const faults = themeList.flatMap(({ id }) => {
    const theme = host.querySelector(`#${id}`) as HTMLElement;
    const found: string[] = [];
    for (const row of theme.querySelectorAll('.air-row')) {
      // Rounded, so that fractions of a pixel don't count: 206.4 still fits the name's room, 206.5
      // becomes 207 and is a fault.
      const width = (text: Element) => Math.round(text.getBoundingClientRect().width);
      const [label, ...numbers] = row.querySelectorAll(':is(.air-name, .air-num) > span');
      if (label && width(label) > nameRoom) found.push(`name ${width(label)} px`);
      for (const number of numbers) {
        // The text of the cell is the key of its limit: `+1:02.3` may take 56 px, and 57 is
        // reported.
        const room = figures[number.textContent as keyof typeof figures];
        if (width(number) > room) found.push(`${number.textContent} ${width(number)} px`);
      }
      const panel = getComputedStyle(theme).getPropertyValue('--panel');
      // A row without an opaque colour of its own lets the panel through, so the panel is painted
      // first. Gradients are not looked at here.
      const ground = paint(panel, getComputedStyle(row).backgroundColor);
      // A ratio that can't be worked out counts as 0 and is reported.
      const ratio = contrastRatio(paint(getComputedStyle(row).color), ground) ?? 0;
      if (ratio < 4.5) found.push(`${row.className} ${ratio.toFixed(1)} : 1`);
    }
    return found.map((fault) => `${id}: ${fault}`);
  });
  expect(faults).toEqual([]);
});

test.each(['chalk', 'ember'])('rows of every theme can be read in the palette %s', async (preset) => {
  await Promise.all(themeList.map(({ id }) => loadThemeSheet(id)));
  const colors = colourPresets.find(({ id }) => id === preset)?.colors ?? {};
  // Worked out once and set inline on each theme, where it outweighs the theme's own sheet.
  // Variables that are null are left out below, so the sheet still decides those.
  const own = Object.entries(graphicVariables({ ...defaultThemeState, colors }));
  const { host } = show(
    themeList.map(({ id }) => (
      <div
        key={id}
        id={id}
        className="lay-themed"
        data-theme={themeFamily(id)}
        data-theme-id={id}
        style={Object.fromEntries(own.filter(([, value]) => value !== null))}
      >
        <div className="air-card">
          <div className="air-rows">
            {['', '', 'is-pit', 'is-followed'].map((state, index) => (
              <Row key={index} state={state} cls="transparent" />
            ))}
          </div>
        </div>
      </div>
    )),
  );
  const faults = themeList.flatMap(({ id }) =>
    [...host.querySelectorAll<HTMLElement>(`#${id} .air-row > *`)].flatMap((cell) => {
      const ink = getComputedStyle(cell).color;
      // The ink is laid over each ground before comparing, as it may be translucent, and the worse
      // of the two ratios counts. An unknown ratio becomes 1, the lowest there is, and so a fault.
      const ratio = Math.min(
        ...groundsOf(cell).map((ground) => contrastRatio(paint(ground, ink), ground) ?? 1),
      );
      const { className } = cell.parentElement ?? cell;
      return ratio < 3 ? `${id}: ${className} ${cell.className} ${ratio.toFixed(1)} : 1` : [];
    }),
  );
  expect(faults).toEqual([]);
});

test('where only its number marks the followed car, its row keeps the ground of its place', async () => {
  const themes = ['qor-daylight', 'qor-open-wheel', 'qor-dirt'];
  await Promise.all(themes.map(loadThemeSheet));
  const { host } = show(
    themes.map((id) => (
      <div key={id} id={id} className="lay-themed" data-theme={themeFamily(id)} data-theme-id={id}>
        {[undefined, undefined, 'number', 'number'].map((mark, index) => (
          <div key={index} className={mark ? 'air-row is-followed' : 'air-row'} data-fhl={mark} />
        ))}
      </div>
    )),
  );
  for (const id of themes) {
    const grounds = [...host.querySelectorAll(`#${id} > *`)].map(
      (row) => getComputedStyle(row).backgroundImage,
    );
    // The third and fourth rows stand at odd and even places like the first and second, so stripes
    // must match in pairs.
    expect(grounds.slice(2), id).toEqual(grounds.slice(0, 2));
    // Shows that the comparison above means something: in the other two themes neighbouring rows
    // do differ, while in this one their images are equal.
    expect(grounds[0] === grounds[1], id).toBe(id === 'qor-dirt');
  }
});

// In some of them each figure has a width of its own.
test.each(['michroma', 'b612-mono', 'orbitron', 'audiowide', 'space-mono', 'poppins', 'kanit', 'teko'])(
  'figures in columns keep apart in %s, as the font of all or of numbers alone',
  async (fontId) => {
    await Promise.all([loadThemeSheet('qor-broadcast'), loadThemeSheet('road'), loadFont(fontId)]);
    // The font for everything in the default theme, the same in `road`, and then for the numbers
    // of `road` alone.
    const looks: Partial<ThemeState>[] = [
      { fontId, fontOverride: true },
      { themeId: 'road', fontId, fontOverride: true },
      { themeId: 'road', numberFontId: fontId },
    ];
    const { host } = show(
      looks.map((look, index) => {
        const theme = { ...defaultThemeState, ...look };
        const variables = { ...surroundingVariables(theme), ...graphicVariables(theme) };
        return (
          <div
            key={index}
            className="lay-themed"
            data-theme={theme.themeId}
            style={Object.fromEntries(Object.entries(variables).filter(([, value]) => value !== null))}
          >
            <Row state="" />
          </div>
        );
      }),
    );
    host.getBoundingClientRect();
    await document.fonts.ready;
    const widths = [...host.querySelectorAll('.air-num > span')].map((text) => [
      text.textContent,
      Math.round(text.getBoundingClientRect().width),
    ]);
    const tooWide = widths.filter(([text, width]) => Number(width) > figures[text as keyof typeof figures]);
    // Three looks with two numbers each make six. Without this, a selector that finds nothing
    // would pass the next check.
    expect(widths).toHaveLength(2 * looks.length);
    expect(tooWide).toEqual([]);
  },
);

/** The darkest and the lightest that lies behind the element. */
function groundsOf(node: HTMLElement): readonly string[] {
  // Climbs until the themed element, beneath which a middle grey stands for the picture. The node
  // must therefore be inside a `.lay-themed`, or the climb has no end.
  const around = node.classList.contains('lay-themed') ? ['#808890'] : groundsOf(node.parentElement ?? node);
  const { backgroundColor, backgroundImage } = getComputedStyle(node);
  // Rivets and hairlines take no letter its ground.
  const inImage = backgroundImage
    .replace(/radial-gradient\((?:[^()]|\([^()]*\))*\)/g, '')
    .match(/(?:rgba?|color)\([^)]*\)(?! 0px)/g) ?? ['transparent'];
  // Every ground from outside is combined with every colour of the image, the element's plain
  // colour in between: two grounds and three gradient colours give six results.
  const grounds = around.flatMap((ground) => inImage.map((colour) => paint(ground, backgroundColor, colour)));
  // Contrast with black grows with lightness, so it serves as the sorting key.
  const byLight = grounds.toSorted(
    (a, b) => (contrastRatio(a, '#000000') ?? 1) - (contrastRatio(b, '#000000') ?? 1),
  );
  // Passing on only the two extremes keeps the number of combinations from multiplying with each
  // level.
  return [byLight[0] ?? '', byLight.at(-1) ?? ''];
}

/** The colour that results when the colours are laid over each other. */
function paint(...colours: string[]): string {
  const context = new OffscreenCanvas(1, 1).getContext('2d') as OffscreenCanvasRenderingContext2D;
  for (const colour of colours) {
    // The canvas ignores a string that it can't read as a colour and paints with the previous one
    // again.
    context.fillStyle = colour;
    context.fillRect(0, 0, 1, 1);
  }
  // Half-transparent white over black comes out near `rgb(128 128 128)`. The alpha is dropped, so
  // the lowest colour should be opaque.
  const [r, g, b] = context.getImageData(0, 0, 1, 1).data;
  return `rgb(${r} ${g} ${b})`;
}
