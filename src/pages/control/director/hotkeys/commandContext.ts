import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { OverlayHubClient } from '../../../core/live/hubClient.ts';
import type { SceneControls } from '../../../core/scene/useSceneConfig.ts';
import type { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import type { LiveShot } from '../liveShot.ts';
import type { ReplayWipes } from '../replayWipes.ts';
import type { Shot } from './shotMemory.ts';

/** The show at the moment of the press, and the roads out of this window. */
export interface CommandContext extends SceneControls, ReplayWipes {
  readonly config: SceneConfig;
  readonly shot: LiveShot;
  readonly previousShot: Shot | null;
  readonly cameras: readonly CameraGroup[];
  readonly graphics: readonly PublishedGraphic[];
  readonly client: Pick<
    OverlayHubClient,
    'lastPayload' | 'setPitLane' | 'strategyCommand' | 'triggerAdBreak' | 'triggerBumper' | 'clearBumper'
  >;
  readonly send: typeof sendDirectorCommand;
  /** False in a window without a dock, and when no panel was closed. */
  readonly reopenLastPanel: () => boolean;
  readonly openCommentatorWindow: () => void;
}

/** False tells that this window can't run the command: then its key is not taken. */
export type CommandRun = (context: CommandContext) => unknown;
export type CommandRuns = Readonly<Record<string, CommandRun | undefined>>;
