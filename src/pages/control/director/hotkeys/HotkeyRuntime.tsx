/*
 * Connects the scene's key bindings and sequences to runCommand for as long as the component is
 * mounted. Rendering builds the index from chord to command; one effect subscribes to keys,
 * sequences and live topics, and hands listenForKeys functions that look things up at the moment
 * of use. The shot memory is filled by the live topics and read when a command runs.
 */
import { useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { type CommandDef, commandsFor } from '#common/domain/control/commands.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useCameraGroups } from '../../../core/cameras/cameraGroups.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { sequenceCommands } from '../../../core/scene/sequenceActions.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { openCommentator } from '../../../core/windows/openCommentator.ts';
import { trackFeature } from '../../../core/windows/trackUsage.ts';
import { useGraphicEntries } from '../../../overlays/useOverlayCatalogue.ts';
import { reopenLastPanel } from '../../shell/dock/closedPanels.ts';
import { focusedCar, liveShot } from '../liveShot.ts';
import { replayWipes } from '../replayWipes.ts';
import { bindingIndex } from './bindings.ts';
import { listenForKeys } from './listenForKeys.ts';
import { runCommand } from './runCommand.ts';
import { createShotMemory } from './shotMemory.ts';

/** Makes the operator's keys work in this window. Shows nothing. */
export function HotkeyRuntime() {
  useHotkeyRuntime();
  return null;
}

export function useHotkeyRuntime(): void {
  const client = getOverlayHubClient();
  const store = getSceneStore();
  const controls = useSceneControls();
  const cameras = useCameraGroups();
  const entries = useGraphicEntries();
  const graphics = useMemo(() => entries.flatMap(({ custom }) => custom ?? []), [entries]);
  const hotkeyBindings = useSceneValue((config) => config.hotkeyBindings);
  const sequences = useSceneValue((config) => config.sequences);
  const media = useSceneValue((config) => config.media);
  // The camera list is passed empty here, so a change of cameras doesn't rebuild the index; find
  // passes the real list.
  const index = useMemo(
    () => bindingIndex(commandsFor({ hotkeyBindings, sequences, media }, [], graphics), hotkeyBindings),
    [hotkeyBindings, sequences, media, graphics],
  );
  // createShotMemory runs on every render, but the ref keeps just the first result, so the
  // remembered shots survive.
  const shots = useRef(createShotMemory());

  // An effect event sees the values of the latest render, while config and shot are read at the
  // press itself. The effect below can therefore leave them out of its dependencies.
  const run = useEffectEvent((command: CommandDef) =>
    runCommand(command, {
      ...controls,
      ...replayWipes,
      config: store.read(),
      shot: liveShot(client),
      previousShot: shots.current.previous(),
      cameras,
      graphics,
      client,
      send: sendDirectorCommand,
      reopenLastPanel,
      openCommentatorWindow: openCommentator,
    }),
  );
  const readIndex = useEffectEvent(() => index);
  const find = useEffectEvent((id: string) =>
    commandsFor(store.read(), cameras, graphics).find((command) => command.id === id),
  );

  // Runs again just for another client or store. Were it to run again for every new binding, each
  // change would end the sequence queue along with the key listener.
  useEffect(() => {
    const noteShot = () => {
      // Without a focused car nothing is noted, so the last known shot stays. The group is null
      // until the director topic has spoken.
      const car = focusedCar(client);
      const group = client.lastPayload('director')?.camGroupNumber ?? null;
      if (car) shots.current.see({ carIdx: car.carIdx, carNumber: car.carNumber, group });
    };
    const stops = [
      // Commands read what these topics said last.
      client.on('director', noteShot),
      client.on('standings', noteShot),
      client.on('liveData', () => {}),
      listenForKeys({
        bridge: getBridge(),
        sequences: sequenceCommands,
        config: store.read,
        onConfig: store.subscribe,
        index: () => readIndex(),
        find: (id) => find(id),
        run: (command) => run(command),
        onUsed: () => trackFeature('hotkey'),
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [client, store]);
}
