/*
 * Lists the simulator's camera groups as keys and marks the one on air. The director topic tells
 * the current group and the focused car, and the standings supply that car's number and name. A
 * press sends the group together with that car to fireCameraGroup. When the simulator gap has
 * something to tell, or no groups are known, a single message takes the place of the keys.
 */
import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isOnboardGroup, useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { CueKey } from '../../core/ui/Lamp.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { fireCameraGroup } from '../director/fireCameraGroup.ts';
import { useSimulatorGap } from '../director/useSimulatorGap.ts';
import './cameraTexts.ts';
import './camera.css';

/** All cameras of the simulator, for the car in the picture. */
export function CameraPanel() {
  const t = useTranslate();
  const groups = useCameraGroups();
  const onAir = useTopic('director', (director) => director.camGroupNumber);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  // Without a car in focus this is null: the hint then speaks of the leader, and fireCameraGroup
  // gets null. `shotCar` builds a new object on each run, so only the deep comparison can tell
  // that nothing changed.
  const car = useTopic('standings', ({ cars }) => shotCar(carByIdx(cars, focusedIdx)), equal) ?? null;
  const gap = useSimulatorGap('camera');
  return (
    <Panel id="camera" bodyClass="cam">
      {gap || groups.length === 0 ? (
        <Empty icon="video" fact={gap ?? t('control.camera.empty')} />
      ) : (
        <>
          <p className="cam-hint">
            {t('control.camera.switchPrefix')}{' '}
            <b>{car ? `#${car.carNumber} ${car.driverName}` : t('control.camera.leader')}</b>
            {t('control.camera.switchSuffix')}
          </p>
          <Group label={t('control.dock.panel.camera')} className="cam-groups">
            {groups.toSorted(byUse).map(({ num, name }) => (
              <CueKey
                key={num}
                shape="camera"
                state={num === onAir ? 'air' : 'off'}
                label={name}
                title={t('control.camera.groupTitle', { name })}
                onClick={() => fireCameraGroup(num, car)}
              />
            ))}
          </Group>
        </>
      )}
    </Panel>
  );
}

/**
 * Keeps just the fields used here, so that other changes in a standings entry don't redraw the
 * panel.
 */
const shotCar = (car: StandingsCar | null) =>
  car && { carIdx: car.carIdx, carNumber: car.carNumber, driverName: car.driverName };

/** What a broadcast uses most stands first: cameras beside the track, then those around the car, then those on it. */
function byUse(a: CameraGroup, b: CameraGroup): number {
  // Groups of equal weight keep the order in which they came, as toSorted is stable.
  return weight(a) - weight(b);
}

/**
 * "TV1" weighs 0, an onboard group 2 and the rest 1. The TV test comes first, so a name that
 * begins with "tv" in any case stays in front whatever isOnboardGroup says.
 */
function weight({ name }: CameraGroup): number {
  if (/^tv/i.test(name)) return 0;
  return isOnboardGroup(name) ? 2 : 1;
}
