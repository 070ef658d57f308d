/*
 * Sets the pit lane state that the graphics show, through the overlay hub, and reads it back from
 * the session topic. A press changes nothing here directly: the lit key and the summary follow the
 * topic's state. A hint below tells whether a look in use can show the state at all.
 */
import type { PitLane } from '#common/domain/enums.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';

const stateKeys = { open: 'stateOpen', closed: 'stateClosed' } as const;

/** What the graphics say of the pit lane. `hasKeys`: the simulator's own is opened and closed above, by its chat. */
export function PitLaneSection({ hasKeys }: { hasKeys: boolean }) {
  const t = useTranslate();
  // Null both before the topic has a payload and while no state is set; either way the name is the
  // unset one and the clear key is disabled.
  const state = useTopic('session', ({ pitLane }) => pitLane?.state ?? null) ?? null;
  // Null takes the state back, which is different from setting it to closed.
  const set = (next: PitLane | null) => getOverlayHubClient().setPitLane(next);
  const isTold = useIsToldByLook();
  const name = t(`control.raceadmin.pitLane.${state ? stateKeys[state] : 'stateUnset'}`);
  return (
    <PanelBlock id="ra.pitLane" title={t('control.raceadmin.pitLane.title')} summary={name} defaultOpen>
      <div className="ra-keys">
        <Button on={state === 'open'} onClick={() => set('open')}>
          {t('control.raceadmin.pitLane.open')}
        </Button>
        <Button on={state === 'closed'} onClick={() => set('closed')}>
          {t('control.raceadmin.pitLane.closed')}
        </Button>
        <Button disabled={state === null} onClick={() => set(null)}>
          {t('control.raceadmin.pitLane.clear')}
        </Button>
      </div>
      <p className="ra-why">
        <span className="ui-unseen" role="status">
          {isTold && t('control.raceadmin.pitLane.current')} {name}
        </span>
        {t(isTold ? 'control.raceadmin.pitLane.hint' : 'control.raceadmin.pitLane.untold')}{' '}
        {hasKeys && t('control.raceadmin.pitLane.ofSimulator')}
      </p>
    </PanelBlock>
  );
}

/** Graphics of other looks have no words for it. */
function useIsToldByLook(): boolean {
  const { themeId } = useTheme().theme;
  // One match is enough, be it the page's own theme or that of a single overlay. Overlays without
  // a theme of their own are skipped by `id &&`, and ids are resolved first so that an alias of
  // the look counts as well.
  return useSceneValue(({ overlayThemes }) =>
    [themeId, ...Object.values(overlayThemes)].some((id) => id && resolveThemeAlias(id) === 'ferro-signal'),
  );
}
