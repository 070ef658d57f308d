/*
 * Draws a small graphic inside InEditedLeague and reads the league's name and accent colour off
 * the result. Two made-up leagues are on hand, and only 'cup' is on air. One test switches the
 * edited league back and forth and expects thumbnail and export stage to follow. The other asks
 * for two pictures and takes the page down at once, to see that they still come in its look.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { brand } from '#common/templates/kit/data.ts';
import { panel, value } from '#common/templates/kit/elements.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { chooseEditedLeague } from '../../settings/setups/useLeagues.ts';
import { InEditedLeague } from '../look/InEditedLeague.tsx';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { ExportStage } from './ExportStage.tsx';
import { type ImageExport, useImageExport } from './useImageExport.tsx';

/**
 * Name and colour both differ from league to league, so a drawing that mixes two themes is
 * noticed.
 */
const themeOf = (leagueName: string, accent: string): ThemeState => ({
  ...defaultThemeState,
  colors: { accent },
  brand: { focusTeam: null, leagueName },
});
/**
 * The id serves as name and data scope as well: the bridge below finds a setup by its name and
 * gives 'cup' as the active scope.
 */
const setupOf = (id: string, theme: ThemeState): SeriesProfile => ({
  name: id,
  savedAt: '',
  localStorage: {},
  sceneConfig: newProfileScene,
  league: { id, name: id, dataScope: id },
  theme,
});
const onAir = themeOf('Harbour Cup', 'rgb(1, 2, 3)');
const setups = [setupOf('cup', onAir), setupOf('gt', themeOf('Night GT', 'rgb(4, 5, 6)'))];

beforeEach(() => {
  localStorage.clear();
  // The session carries the theme of Harbour Cup in both tests. Night GT can thus come only from
  // the league that is being edited.
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, theme: onAir });
  const calls = {
    listSeriesProfiles: async () => setups.map(({ name, savedAt }) => ({ name, savedAt })),
    getSeriesProfile: async (name: string) => setups.find((setup) => setup.name === name) ?? null,
    activeDataScope: async () => 'cup',
  };
  replaceBridges({ ...buildBridges([], null), qor: calls });
});
afterEach(() => replaceBridges(null));

/**
 * Shows just the two things that differ between the themes: a panel in the accent colour and the
 * league's name as text.
 */
const graphic: GraphicDoc = {
  id: 'card',
  slug: 'card',
  name: 'Card',
  schemaVersion: 1,
  box: { w: 400, h: 100 },
  elements: [
    panel('ground', [0, 0, 400, 100], { background: 'accent' }),
    value('name', [0, 0, 400, 100], brand('leagueName'), { ink: 'text', font: [30, 700] }),
  ],
};

test('drawings and saved pictures show the league that is designed for, whatever is on air', async () => {
  const { host } = show(
    <InEditedLeague>
      <GraphicThumbnail graphic={graphic} label="" />
      <ExportStage doc={graphic} onReady={() => {}} onFailed={() => {}} />
    </InEditedLeague>,
  );
  // The thumbnail is in the host, but the stage is in a portal on the body and has to be looked up
  // in the document.
  const seen = () =>
    [host, document.querySelector('.pic-stage')].map((picture) => {
      const ground = picture?.querySelector('.lay-themed *');
      return [picture?.textContent, ground && getComputedStyle(ground).getPropertyValue('--bc-accent')];
    });
  await vi.waitFor(() => expect(seen()).toEqual(Array(2).fill(['Harbour Cup', 'rgb(1, 2, 3)'])));
  chooseEditedLeague('gt');
  await vi.waitFor(() => expect(seen()).toEqual(Array(2).fill(['Night GT', 'rgb(4, 5, 6)'])));
  // Going back counts, too: a look that was kept from the switch before would show here.
  chooseEditedLeague('cup');
  await vi.waitFor(() => expect(seen()).toEqual(Array(2).fill(['Harbour Cup', 'rgb(1, 2, 3)'])));
});

test('all pictures are saved in the look of their page, also once that is left', async () => {
  const saved: string[] = [];
  // The file is saved by a click on a link. The mock keeps the name of the file and stops the
  // download.
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function click(
    this: HTMLAnchorElement,
  ) {
    saved.push(this.download);
  });
  const seen = new Set<string | undefined>();
  // Kept outside the page, so that the result can still be awaited when the page is gone.
  let ended: ReturnType<ImageExport['exportImages']> | undefined;
  function Page() {
    const { exportImages } = useImageExport();
    const save = () => {
      ended = exportImages([graphic, { ...graphic, id: 'other', name: 'Other' }]);
    };
    return <button type="button" onClick={save} />;
  }
  chooseEditedLeague('gt');
  const { host, update } = show(
    <InEditedLeague>
      <GraphicThumbnail graphic={graphic} label="" />
      <Page />
    </InEditedLeague>,
  );
  // The export takes the theme that the page was last rendered with. Clicking before Night GT is
  // there could save the wrong look.
  await vi.waitFor(() => expect(host.textContent).toBe('Night GT'));
  host.querySelector('button')?.click();
  // Removes the page before the first stage is mounted, since the export begins only in a later
  // microtask.
  update(null);
  // A stage is there only until its picture is saved, so its text is collected at each try. The
  // file names also prove the order of the two.
  await vi.waitFor(() => {
    seen.add(document.querySelector('.pic-stage')?.textContent);
    expect(saved).toEqual(['card.png', 'other.png']);
  }, 20_000);
  expect(await ended).toEqual({ exported: 2, failed: 0 });
  expect(seen).toContain('Night GT');
  click.mockRestore();
});
