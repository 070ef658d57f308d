// What stands in each tile of the director's panel.
import type { ComponentType } from 'react';
import type { SearchTarget } from '#common/domain/control/directorActions.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Group } from '../../../core/ui/Group.tsx';
import { useBriefState } from '../../../core/ui/useBriefState.ts';
import { requestGrabShot } from '../requestGrabShot.ts';
import { Key } from './Key.tsx';
import { QuickCameras } from './QuickCameras.tsx';
import { ReplayKeys } from './ReplayKeys.tsx';
import { SpeedKeys } from './SpeedKeys.tsx';
import { TransportKeys } from './TransportKeys.tsx';
import type { TileId } from './tiles.ts';

/**
 * The Record over TileId makes the type check fail when a tile in tiles.ts has no content here.
 * focusKey and searchKeys are called once, as the module loads, and not while drawing: a new
 * component type on each render would make React throw the old key away and mount another. They
 * can be called above their own lines because function declarations are hoisted.
 */
export const tileContents: Readonly<Record<TileId, ComponentType>> = {
  'focus-leader': focusKey('cam-leader', 'camLeader', 'control.director.leader'),
  'focus-mycar': focusKey('cam-my-car', 'camMyCar', 'control.director.myCar', 'control.director.myCar.title'),
  'focus-incident': focusKey('cam-incident', 'camIncident', 'control.director.incident'),
  'focus-exciting': focusKey(
    'cam-exiting',
    'camExiting',
    'control.director.exciting',
    'control.director.exciting.title',
  ),
  quick: QuickCameras,
  transport: TransportKeys,
  speed: SpeedKeys,
  lap: searchKeys('control.director.lap', {
    prevLap: 'control.director.prevLap.title',
    nextLap: 'control.director.nextLap.title',
  }),
  inc: searchKeys('control.director.inc', {
    prevIncident: 'control.director.prevIncident.title',
    nextIncident: 'control.director.nextIncident.title',
  }),
  ontrack: OnTrackKeys,
  simui: SimulatorKeys,
  replay: ReplayKeys,
};

/**
 * Builds the component for a tile with a single camera key. The command does two jobs: it is what
 * the key sends, and what the director's operatorCut is compared with to light it, so both sides
 * must spell it alike. Without a titleKey the label serves as the title too.
 */
function focusKey(command: string, hotkey: string, labelKey: string, titleKey = labelKey): ComponentType {
  return function FocusKey() {
    const t = useTranslate();
    // While the topic has no value yet, the key is unlit.
    const isOn = useTopic('director', ({ operatorCut }) => operatorCut === command) ?? false;
    return (
      <Key command={command} hotkey={`director.${hotkey}`} on={isOn} title={t(titleKey)}>
        <span className="ui-cut">{t(labelKey)}</span>
      </Key>
    );
  };
}

/**
 * Builds a pair of keys that search backwards and forwards. Each property name in titles is both
 * the target sent with the search command and the end of the hotkey's name: prevLap sends that
 * target and uses director.prevLap. The keys stand in the order in which the properties are
 * written, so the prev one belongs first.
 */
function searchKeys(
  labelKey: string,
  titles: Readonly<Partial<Record<SearchTarget, string>>>,
): ComponentType {
  return function SearchKeys() {
    const t = useTranslate();
    return (
      <Group joined label={t(labelKey)}>
        {Object.entries(titles).map(([target, titleKey]) => {
          // The prefix also decides the side: prevLap gets its arrow before the word, nextLap
          // after it.
          const icon = target.startsWith('prev') ? 'chevron-left' : 'chevron-right';
          return (
            <Key
              key={target}
              command="search"
              params={{ target }}
              hotkey={`director.${target}`}
              title={t(titleKey)}
              aria-label={t(titleKey)}
              {...(target.startsWith('prev') ? { icon } : { iconEnd: icon })}
            >
              <span className="ui-cut">{t(labelKey)}</span>
            </Key>
          );
        })}
      </Group>
    );
  };
}

/**
 * Like the search pairs, but each key has a command of its own instead of a target, so searchKeys
 * doesn't fit.
 */
function OnTrackKeys() {
  const t = useTranslate();
  // Both keys show the same words; only the arrow, the title and the aria-label tell them apart.
  const words = <span className="ui-cut">{t('control.director.onTrack')}</span>;
  const [before, after] = [t('control.director.prevOnTrack.title'), t('control.director.nextOnTrack.title')];
  return (
    <Group joined label={t('control.director.tile.ontrack')}>
      <Key
        command="cam-prev-on-track"
        hotkey="director.camPrevOnTrack"
        icon="chevron-left"
        title={before}
        aria-label={before}
      >
        {words}
      </Key>
      <Key
        command="cam-next-on-track"
        hotkey="director.camNextOnTrack"
        iconEnd="chevron-right"
        title={after}
        aria-label={after}
      >
        {words}
      </Key>
    </Group>
  );
}

/**
 * Milliseconds, handed to useBriefState for the lit key and its changed label.
 */
const GRABBED_MS = 2500;

/**
 * The first key sends a command; the second has none and calls requestGrabShot itself, so its
 * feedback has to come from local state.
 */
function SimulatorKeys() {
  const t = useTranslate();
  const [isGrabbed, setGrabbed] = useBriefState(false, GRABBED_MS);
  return (
    <Group joined label={t('control.director.tile.simui')}>
      <Key command="toggle-sim-ui" hotkey="director.toggleSimUi" title={t('control.director.simUi.title')}>
        <span className="ui-cut">{t('control.director.simUi')}</span>
      </Key>
      <Key
        hotkey="director.grabShot"
        on={isGrabbed}
        title={t('control.studio.shots.grabTitle')}
        onClick={() => {
          // Nothing is awaited here: the label tells that a shot was requested, not that it has
          // arrived.
          requestGrabShot();
          setGrabbed(true);
        }}
      >
        <span className="ui-cut">
          {t(isGrabbed ? 'control.studio.shots.grabRequested' : 'control.studio.shots.grab')}
        </span>
      </Key>
    </Group>
  );
}
