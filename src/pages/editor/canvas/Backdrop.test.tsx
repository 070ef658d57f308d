/*
 * Renders a ground in a box of 384 by 216 pixels and checks what it draws for a kind of design and
 * the key of what stands on it. The choice made for one kind goes through the shared backdrop
 * store, so the later renders also show that it leaves the other kinds alone.
 */
import { expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { type BackdropKind, chooseBackdrop } from '../graphic/backdrops.ts';
import { Ground } from './Backdrop.tsx';

const scene = { ...defaultSceneConfig, features: { status: true, leaderboard: true } };

function behind(kind: BackdropKind, own: string | null): HTMLElement {
  const { host } = show(
    <SceneConfigOverrideContext value={scene}>
      <div style={{ position: 'relative', width: 384, height: 216 }}>
        <Ground kind={kind} own={own} />
      </div>
    </SceneConfigOverrideContext>,
  );
  return host;
}

test('the programme behind a design stays in its picture, whole; each kind of design keeps its own backdrop', async () => {
  chooseBackdrop('look', { id: 'program' });
  const host = behind('look', 'leaderboard');
  // The programme is loaded lazily, so nothing is there at first; the rejection makes waitFor ask
  // again.
  const layers = await vi.waitFor(() => {
    const found = [...host.querySelectorAll('.ovl-anim')];
    return found.length > 0 ? found : Promise.reject();
  });
  expect(layers).toHaveLength(1);
  const { width, height } = (layers[0] as Element).getBoundingClientRect();
  expect([Math.round(width), Math.round(height)]).toEqual([384, 216]);

  // With no key the chosen programme gives way to the race, though the choice itself still stands.
  const kindOf = (ground: HTMLElement) => ground.querySelector<HTMLElement>('.cv-backdrop')?.dataset.kind;
  expect(kindOf(behind('onAir', 'leaderboard'))).toBe('race');
  expect(kindOf(behind('picture', null))).toBe('checks');
  // Where the graphic is drawn larger than on air.
  expect(kindOf(behind('look', null))).toBe('race');
});
