/*
 * Checks that an overlay and the graphic made from its built-in design stand at the same place.
 * Each overlay is rendered twice in one stage, first plain and then with the graphic, and the
 * measured corners are compared in pairs.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { builtinDesign } from '../../doc/builtinDesign.ts';
import type { CustomTheme } from '../../state/look.ts';
import { LookPicture } from './LookPicture.tsx';
import { LookStage } from './LookStage.tsx';

const look: CustomTheme = { id: 'look', name: 'Look', base: 'qor-broadcast', fontId: 'saira' };

/**
 * Out of the flow and at scale 1, so that measured positions can be compared pixel by pixel.
 */
const picture = { position: 'absolute', width: 1920, height: 1080, transform: 'scale(1)' } as const;

/** They take their places from different edges of the picture. */
const overlays = ['leaderboard', 'relative', 'flag-banner', 'fastest-lap', 'battle', 'race-recap'] as const;

test('an overlay that became a graphic stands where it stood', async () => {
  const wholes = overlays.map((key) => {
    const design = builtinDesign('qor-broadcast', key);
    return design && { schemaVersion: 1, id: key, name: key, slug: key, ...design };
  });
  const { host } = show(
    <LookStage look={look}>
      {overlays.flatMap((key, index) =>
        [undefined, wholes[index] ?? undefined].map((graphic) => (
          <div key={`${key} ${graphic?.id}`} style={picture}>
            <LookPicture overlayKey={key} graphic={graphic} />
          </div>
        )),
      )}
    </LookStage>,
  );
  const pictures = () =>
    [...host.querySelectorAll('.picture-overlay')].map((picture) => measureOverlay(picture));
  const moved = () =>
    overlays.filter((_, index) => {
      // Pictures come in pairs in document order: flag-banner has index 2, so its two are at 4 and
      // 5. One that can't be measured yet counts as moved.
      const [overlay, whole] = pictures().slice(2 * index);
      return !overlay || !whole || Math.hypot(overlay.x - whole.x, overlay.y - whole.y) > 1;
    });
  // Polls until no overlay is off by more than one pixel; a failure lists those that are. The poll
  // ends before the test's own limit of 25 seconds.
  await expect.poll(moved, { timeout: 20_000, interval: 250 }).toEqual([]);
}, 25_000);
