import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { hasCrewCam, isCamUsable } from '../../../core/cameras/crewCams.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

export interface StudioCam {
  readonly kind: 'driver' | 'crew';
  /** Of the driver, or of the crew's member. */
  readonly id: string;
  readonly name: string;
  readonly link: CamLink;
  /** A USB camera is shown in place of a stream. */
  readonly isUsb: boolean;
  /** A driver who isn't in this session. */
  readonly isAbsent?: boolean;
}

/** Everybody's cameras: the drivers by name, then the crew. */
export function useStudioCams(): readonly StudioCam[] {
  const driverCams = useSceneValue((config) => config.driverCams);
  const members = useSceneValue((config) => config.broadcastTeam.members);
  const names = useTopic('standings', driverNames, equal);
  const sharesCars = useTopic('standings', isTeamRace) ?? false;
  return useMemo(
    () => studioCams(driverCams, members, names ?? {}, sharesCars),
    [driverCams, members, names, sharesCars],
  );
}

export function studioCams(
  driverCams: SceneConfig['driverCams'],
  members: SceneConfig['broadcastTeam']['members'],
  /** Of the drivers in this session; none while nobody has joined or no simulator runs. */
  names: Readonly<Record<string, string>>,
  sharesCars = false,
): readonly StudioCam[] {
  // Of a shared car only the one at the wheel is known: the others may drive later.
  const knowsDrivers = !sharesCars && Object.keys(names).length > 0;
  const drivers = Object.entries(driverCams ?? {}).flatMap(([id, link]): StudioCam[] =>
    isCamUsable(link)
      ? [
          {
            kind: 'driver',
            id,
            // With a "#" it would pass for the number of a car.
            name: names[id] || `ID ${id}`,
            link,
            isUsb: link.source === 'local',
            isAbsent: knowsDrivers && names[id] === undefined,
          },
        ]
      : [],
  );
  const crew = members.flatMap((member): StudioCam[] => {
    const { id, name, cam } = member;
    if (!id || !cam || !hasCrewCam(member)) return [];
    return [{ kind: 'crew', id, name: name || id, link: cam, isUsb: cam.source === 'local' }];
  });
  return [...drivers.sort((a, b) => a.name.localeCompare(b.name)), ...crew];
}

const isTeamRace = ({ cars }: StandingsPayload) => cars.some(({ teamDrivers }) => teamDrivers !== null);

function driverNames({ cars }: StandingsPayload): Record<string, string> {
  return Object.fromEntries(
    cars.filter(({ custId }) => custId > 0).map(({ custId, driverName }) => [custId, driverName]),
  );
}
