/*
 * Runs the stress test on small graphics and checks which breaks it reports, which it lets pass
 * and when it refuses to answer. `at`, `words` and `live` build the frames and elements; each test
 * then awaits `runStressTest`, and the first also turns its hits into findings. What is compared
 * are measured positions and widths, so the tests need a browser that really lays out text.
 */
import { expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { pageRuler, textRulerOf } from '../../graphic/textRuler.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import { stressCases, usualCases } from './cases.ts';
import { runStressTest } from './runStressTest.ts';
import { stressFindings } from './stressFindings.ts';

const at = (x: number, y: number, w = 200, h = 40) => ({ x, y, w, h });
const words = (id: string, frame: object, style = {}) =>
  ({ id, type: 'text', text: 'Race leader', frame, style: { fontSize: 24, ...style } }) as GraphicElement;
/**
 * `more` comes last and can replace what is set here: the flag test swaps the binding, which
 * leaves its empty `field` without effect.
 */
const live = (id: string, field: string, more: object) =>
  ({
    id,
    type: 'dataText',
    fallback: '—',
    style: { fontSize: 30 },
    binding: { scope: 'car', selector: { type: 'focused' }, field },
    ...more,
  }) as GraphicElement;

test('what breaks in a difficult race is found, and forgotten once it has changed', async () => {
  // `one` and `two` share most of their frames, `lid` spans y 90 to 150 over `under` at 100 to
  // 140, and `best` and `tiny` have 40 and 60 px for type of 30 px. `name` and `fine` must pass.
  const graphic: GraphicDoc = {
    id: 'g',
    slug: 'g',
    name: 'G',
    box: { w: 800, h: 600 },
    elements: [
      words('one', at(0, 0)),
      words('two', at(10, 5)),
      words('under', at(0, 100)),
      { id: 'lid', type: 'panel', frame: at(0, 90, 300, 60), style: { backgroundRaw: '#ff0000' } },
      live('name', 'driverName', { frame: at(0, 200, 300), fit: 'ellipsis' }),
      live('best', 'bestLapTimeSec', { frame: at(0, 300, 40), format: 'lapTime', fit: 'ellipsis' }),
      live('tiny', 'driverName', { frame: at(0, 400, 60), fit: 'shrink' }),
      words('fine', at(400, 0)),
    ],
  };
  const hits = await runStressTest(graphic, inventedRace(), stressCases, { look: null, texts: pageRuler() });
  const findings = stressFindings({ graphic, hits }, graphic, (key) => key);
  // A name that ends in dots still tells who it is; a lap time doesn't.
  expect(findings.map(({ id }) => id).sort()).toEqual([
    'stress-covered-under|lid',
    'stress-cut-best',
    'stress-overlap-one|two',
    'stress-small-tiny',
  ]);
  const [mend] = findings.find(({ id }) => id === 'stress-cut-best')?.mends ?? [];
  expect(mend?.apply(graphic).elements[5]).toMatchObject({ id: 'best', fit: 'shrink' });
  // A copy with equal contents is another object, and that counts as changed: the overlap of `one`
  // and `two` goes, and three of the four findings stay.
  const elements = graphic.elements.map((element) => (element.id === 'two' ? { ...element } : element));
  const later = stressFindings({ graphic, hits }, { ...graphic, elements }, (key) => key);
  expect(later).toHaveLength(findings.length - 1);
  expect(document.querySelector('.custom-overlay')).toBeNull();
});

test('the name of a flag is read to its end, at the finish too', async () => {
  const binding = { scope: 'session', field: 'statusFlagLabel' };
  const flag = (id: string, w: number) =>
    live(id, '', { frame: at(0, 0, w), fit: 'ellipsis', binding }) as GraphicElement;
  const race = inventedRace();
  const graphic = (w: number): GraphicDoc => ({
    id: 'flag',
    slug: 'flag',
    name: 'F',
    box: { w: 800, h: 600 },
    elements: [flag('flag', w)],
  });
  // Measured at the 30 px that `live` sets: with 4 px more the label must fit in every situation,
  // with 20 px less it must be cut in `results` alone.
  const room = pageRuler().measure('Chequered flag', { fontSize: 30 });
  const cutWith = async (w: number) =>
    (await runStressTest(graphic(w), race, stressCases, { look: null, texts: pageRuler() })).flatMap(
      ({ scenarios }) => scenarios,
    );
  expect(await cutWith(room + 4)).toEqual([]);
  expect(await cutWith(room - 20)).toEqual(['results']);
});

test('a name that lacks little room ends in dots, and is not called cut', async () => {
  const race = inventedRace();
  const { driverName = '' } =
    race.standings?.cars.find(({ carIdx }) => carIdx === race.director?.focusedCarIdx) ?? {};
  const wide = pageRuler().measure(driverName, { fontSize: 30 });
  // Each lack is over the 1 px that the measuring lets pass, so these names count as shortened,
  // which a driver's name may be. Steps of 50 px keep the frames, 40 px high, from overlapping.
  const elements = [1.1, 1.2, 1.3, 1.4, 1.5, 2].map((lacks, index) =>
    live(`lacks-${lacks}`, 'driverName', { frame: at(0, 50 * index, wide - lacks), fit: 'ellipsis' }),
  );
  const graphic: GraphicDoc = { id: 'names', slug: 'names', name: 'N', box: { w: 800, h: 600 }, elements };
  const hits = await runStressTest(graphic, race, usualCases, { look: null, texts: pageRuler() });
  expect(hits).toEqual([]);
});

test('a graphic that is edited within a look is drawn in that, not in the one on air, once its font is there', async () => {
  const graphic: GraphicDoc = {
    id: 'in-look',
    slug: 'g',
    name: 'G',
    box: { w: 800, h: 600 },
    elements: [{ ...words('title', at(0, 0, 150)), fit: 'ellipsis' } as GraphicElement],
  };
  const wide: ThemeState = { ...defaultThemeState, fontId: 'orbitron', fontOverride: true };
  // The ruler has to belong to the look that is drawn; for null, the default theme is taken for
  // the one on air.
  const cutIn = async (look: ThemeState | null) => {
    const texts = textRulerOf(look ?? defaultThemeState);
    return (await runStressTest(graphic, inventedRace(), usualCases, { look, texts })).map(
      ({ kind }) => kind,
    );
  };
  expect(await cutIn(null)).toEqual([]);
  expect(await cutIn(wide)).toEqual(['cut']);
});

test('what is drawn with a font that never comes is not called fine', async () => {
  let now = 0;
  // Each call moves the clock on by 60,001 ms: a deadline set at a reading of 60,001 falls at
  // 120,001, and the next reading, 120,002 or later, is past it. So the test needn't wait a real
  // minute.
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 60_001));
  vi.spyOn(document.fonts, 'status', 'get').mockReturnValue('loading');
  // Without elements nothing can break, so a run that didn't reject would look like a good result.
  const graphic: GraphicDoc = { id: 'g', slug: 'g', name: 'G', box: { w: 800, h: 600 }, elements: [] };
  const run = runStressTest(graphic, inventedRace(), usualCases, { look: null, texts: pageRuler() });
  await expect(run)
    .rejects.toThrow('font')
    .finally(() => vi.restoreAllMocks());
});
