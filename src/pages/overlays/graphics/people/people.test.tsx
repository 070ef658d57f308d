/*
 * Checks the people graphics by what ends up in the DOM: turns and plates of the sponsor strap,
 * the entries of the crew card, and the order of the booth cameras. The rendering tests put a
 * graphic under onAir, which lays a few settings over the default scene. Logos are SVG data URLs,
 * so no server has to deliver them. The choice of the booth logo is tested as a plain function.
 */
import type { ReactNode } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { BoothCams } from './BoothCams.tsx';
import { BroadcastTeam } from './BroadcastTeam.tsx';
import { resolveBoothLogo } from './boothLogo.ts';
import { SponsorStrap } from './SponsorStrap.tsx';

/**
 * The merge is shallow: a given section replaces the default one whole, which is why the tests
 * spread sponsors, broadcastTeam or boothCams into theirs.
 */
const onAir = (graphic: ReactNode, config: Partial<SceneConfig>) => (
  <SceneConfigOverrideContext value={{ ...defaultSceneConfig, ...config }}>
    {graphic}
  </SceneConfigOverrideContext>
);
const { broadcastTeam, boothCams, sponsors } = defaultSceneConfig;
/**
 * The name goes in as the id of the SVG, so a test can read from the src which logo is shown.
 */
const logo = (name: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" id="${name}"/>`)}`;

test('logos take turns, never faster than can be seen, and begin anew when the list gets short', async () => {
  // Only the interval functions are faked, since expect.poll needs real timeouts to wait with.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const strap = (names: readonly string[]) =>
    onAir(<SponsorStrap />, {
      sponsors: { ...sponsors, enabled: true, transition: 'cut', intervalMs: 500, images: names.map(logo) },
    });
  const { host, update } = show(strap(['a', 'b', 'c']));
  // Joins the names of all pictures present, so a single letter also proves that the logo before
  // has left.
  const shown = () =>
    [...host.querySelectorAll('img')]
      .map(({ src }) => decodeURIComponent(src).match(/id="(\w)"/)?.[1])
      .join('');
  try {
    // The 500 ms asked for become 2000. After 1900 ms the first logo still stands, after 2100 the
    // second, and after 4100 the third.
    for (const [ms, name] of [
      [1900, 'a'],
      [200, 'b'],
      [2000, 'c'],
    ] as const) {
      vi.advanceTimersByTime(ms);
      await expect.poll(shown).toBe(name);
    }
    // The third logo was on, so its index 2 no longer exists in a list of two and the turn goes
    // back to the first.
    update(strap(['a', 'b']));
    await expect.poll(shown).toBe('a');
  } finally {
    vi.useRealTimers();
  }
});

// The plate is the expected result. White in qor needs none, but a bay set on the partner outranks
// what the picture looks like. A bare strap gets no plate even for black in qor.
test.each([
  { theme: 'qor', colour: 'black', plate: 'light' },
  { theme: 'qor', colour: 'white', plate: undefined },
  { theme: 'qor', colour: 'white', bay: 'light', plate: 'light' },
  { theme: 'qor-daylight', colour: 'white', plate: 'dark' },
  { theme: 'qor-daylight', colour: 'black', plate: undefined },
  { theme: 'qor', colour: 'black', bare: true, plate: undefined },
  { theme: 'qor-daylight', colour: 'navy', isForeign: true, plate: undefined },
] as const)(
  'a logo brings the ground that the panel lacks: $colour in $theme',
  async ({ plate, ...given }) => {
    // Browsers let nobody look at the pictures of most other servers.
    const look = vi.spyOn(CanvasRenderingContext2D.prototype, 'getImageData');
    onTestFinished(() => look.mockRestore());
    // A plain spy lets calls through to the real method. Only the foreign case throws what a
    // browser throws for a tainted canvas.
    if ('isForeign' in given) look.mockThrow(new DOMException('tainted', 'SecurityError'));
    const paper = `<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><path d="M0 0h8v8H0z" fill="${given.colour}"/></svg>`;
    const partner = {
      id: 'a',
      name: 'A',
      knockout: false,
      logo: `data:image/svg+xml,${encodeURIComponent(paper)}`,
      ...('bay' in given && { bay: given.bay }),
    };
    const { host } = show(
      onAir(
        <OverlayKeyContext value="sponsors">
          <SponsorStrap />
        </OverlayKeyContext>,
        {
          overlayThemes: { sponsors: given.theme },
          sponsors: { ...sponsors, enabled: true, bare: 'bare' in given },
          partners: [partner],
        },
      ),
    );
    // The plate can read 'unknown' at first, so the test waits for the final value.
    await expect.poll(() => host.querySelector('img')?.dataset.plate).toBe(plate);
  },
);

test('the crew card shows whoever has a name or a role, and handles with one at sign', () => {
  // The first has only a role and stays, the second has only a handle and goes, and the third has
  // blanks and a doubled sign round its handle.
  const members = [
    { role: 'Pit lane', name: ' ' },
    { role: '', name: '', handle: 'nobody' },
    { role: 'Analyst', name: 'Tomas Reyk', handle: ' @@reyk ' },
  ];
  const { host } = show(
    onAir(<BroadcastTeam />, {
      broadcastTeam: { ...broadcastTeam, variant: 'booth', heading: 'On air', members },
    }),
  );
  // textContent runs name, role and handle together without spaces, in the order they are drawn.
  expect([...host.querySelectorAll('li')].map(({ textContent }) => textContent)).toEqual([
    'Pit lane',
    'Tomas ReykAnalyst@reyk',
  ]);
  expect(host.querySelector('header')?.textContent).toBe('On air');
});

test('the logo of a partner who has gone leaves no gap', () => {
  const partner = { source: 'partner', partnerId: 'gone' } as const;
  expect(resolveBoothLogo({ variant: 'booth', logo: partner }, [])).toBeNull();
  // Here the logo itself would be available, and it is the variant that rules it out.
  expect(resolveBoothLogo({ variant: 'row', logo: { source: 'league', partnerId: null } }, [])).toBeNull();
});

test('booth cameras show those asked for, in that order', async () => {
  const member = (id: string, streamId?: string) => ({
    id,
    name: id,
    role: '',
    ...(streamId && { cam: { streamId } }),
  });
  // The ids are asked for in the reverse of the crew's order. Tomas is among them but has no
  // camera, so he must be missing.
  const { host } = show(
    onAir(<BoothCams />, {
      broadcastTeam: {
        ...broadcastTeam,
        members: [member('Edda', 'mock'), member('Tomas'), member('Lina', 'mock')],
      },
      boothCams: { ...boothCams, memberIds: ['Lina', 'Tomas', 'Edda'] },
    }),
  );
  expect([...host.querySelectorAll('[data-slot="strap"]')].map(({ textContent }) => textContent)).toEqual([
    'Lina',
    'Edda',
  ]);
});
