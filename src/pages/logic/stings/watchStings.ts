// Tells which stings play while the page is open: at flags, around replays, and when somebody fires one. What was so
// before the page opened, or happened while the service or the linked machine was away, is no news.
import type { ReplayState, SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StingFire } from '#common/domain/scene/stings/section.ts';
import { isZebLook, zebDeploymentFor } from '#common/domain/scene/zebSafetyCar.ts';
import { designOfSting, presetOfSting } from '#common/domain/stings.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { isLinkAway } from '../../core/live/isLinkAway.ts';
import { firstReplayEdge, replayEdgeStep } from './replayEdgeStep.ts';
import {
  firedSting,
  flagMomentSting,
  replayMomentSting,
  type StingOverlay,
  type StingPlay,
  stingsOpen,
  takeoverPresetById,
} from './stingPlay.ts';

type Client = Pick<OverlayHubClient, 'on' | 'onOpenChange'>;
/** `fire`: what somebody asked for; absent for one that plays by itself. */
type Hear = (play: StingPlay, fire?: StingFire) => void;

/** The stings of one overlay; returns the end of it. */
export function watchStings(client: Client, overlay: StingOverlay, hear: Hear): () => void {
  let session: SessionPayload | null = null;
  // The last replay state heard, kept through `forget`: a fired takeover needs it to tell which
  // way it leads.
  let replay: ReplayState | undefined;
  const config = () => session?.sceneConfig;
  const fires = createFireWatch<StingFire>();
  // Just one of the two watches exists: 'stings' follows replays, any other overlay follows flags.
  const edges = overlay === 'stings' ? createReplayWatch() : null;
  const flags = overlay === 'stings' ? null : createFlagWatch();

  const hearIf = (play: StingPlay | null | undefined) => play && hear(play);
  // Clears the memory, so that the next nonce or flag is taken as the starting point and not as a
  // change.
  function forget() {
    fires.forget();
    edges?.reset(true);
    flags?.forget();
  }
  const stops = [
    client.on('session', (next) => {
      // Compared before `session` is overwritten; the first session doesn't count as a change.
      const isOther = session !== null && sessionKey(next) !== sessionKey(session);
      session = next;
      // Must come before `fires.see`: the nonce in this very payload then becomes the baseline and
      // doesn't play.
      if (isLinkAway(next)) forget();
      if (isOther) edges?.reset(false);
      if (!next.sceneConfig) return;
      // Read before the check that the overlay is open, so a fire that comes while it is off is
      // used up and doesn't play once it is switched on.
      const fire = fires.see(next.sceneConfig.stings.fire);
      if (!fire || !stingsOpen(next.sceneConfig, overlay)) return;
      const fired = firedSting(next.sceneConfig, fire.id, replay !== undefined && replay !== 'live');
      // Pages of either overlay get the same fire; only the overlay that the sting belongs to
      // plays it.
      if (fired?.overlay === overlay) hear(fired.play, fire);
    }),
    edges &&
      client.on('director', (director) => {
        replay = director.replay.state;
        if (isLinkAway(session)) edges.reset(true);
        // Steps on even without a scene config, so that the edge stays current; the moment itself
        // is then dropped.
        const moment = edges.see(director.replay);
        const now = config();
        if (moment && now) hearIf(replayMomentSting(now, moment));
      }),
    flags &&
      client.on('liveData', ({ flag }) => {
        const now = config();
        if (isLinkAway(session)) flags.forget();
        // Flags that come before a session with a config are not remembered, so the first one
        // after that is the baseline.
        if (session && now) hearIf(flags.see(flag, session, now));
      }),
    client.onOpenChange((isOpen) => {
      if (!isOpen) forget();
    }),
  ];
  return () => {
    // The watch that this overlay lacks leaves a null in the list.
    for (const stop of stops) stop?.();
  };
}

/** What the operator tries out in the preview window. */
export function watchRehearsals(client: Client, hear: (play: StingPlay) => void): () => void {
  const fires = createFireWatch<Rehearsal>();
  const stops = [
    client.on('session', ({ sceneConfig: config }) => {
      // Nothing here asks whether an overlay is open, so a sting can be tried out while it is off.
      const fire = config && fires.see(config.stings.previewFire);
      if (!fire) return;
      const preset = takeoverPresetById(config, presetOfSting(fire.id) ?? fire.id);
      const design = config.stings.designs?.find(({ id }) => id === designOfSting(fire.id));
      const moment = fire.dir ?? 'replay';
      // A preset wins over a design; an id that matches neither plays nothing.
      if (preset) hear({ kind: 'takeover', preset, moment });
      else if (design) hear({ kind: 'design', design, moment });
    }),
    client.onOpenChange((isOpen) => {
      if (!isOpen) fires.forget();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

type Rehearsal = NonNullable<SceneConfig['stings']['previewFire']>;

/**
 * Three states: undefined is "nothing seen yet", null is "seen, but without a fire", a number is
 * the last nonce. So undefined → 4 is silent, null → 4 plays, 4 → 4 is silent. Nonces are compared
 * for difference, not for size: a lower one plays too.
 */
function createFireWatch<F extends { readonly nonce: number }>() {
  let seen: number | null | undefined;
  return {
    see(fire: F | null): F | null {
      const before = seen;
      seen = fire?.nonce ?? null;
      return before !== undefined && seen !== before ? fire : null;
    },
    forget() {
      seen = undefined;
    },
  };
}

function createReplayWatch() {
  let edge = firstReplayEdge(true);
  return {
    see(place: Parameters<typeof replayEdgeStep>[1]) {
      const step = replayEdgeStep(edge, place);
      edge = step.edge;
      return step.moment;
    },
    reset(adoptPlayback: boolean) {
      edge = firstReplayEdge(adoptPlayback);
    },
  };
}

function createFlagWatch() {
  let seen: SimFlag | undefined;
  return {
    see(flag: SimFlag, session: SessionPayload, config: SceneConfig): StingPlay | null {
      const before = seen;
      // Kept before the exits below, so a flag that plays nothing still counts as the one before:
      // in green, white, green the last one is a change again.
      seen = flag;
      if (before === undefined || before === flag) return null;
      // The chequered flag ends what the operator has called.
      if (flag !== 'checkered' && isCalledByHand(session, config)) return null;
      const look = flagStingLook(session, config);
      // These looks have words of their own for a restart.
      if (flag === 'green' && (look === 'zeb' || look === 'ferro-signal')) return null;
      if (flag === 'checkered' && session.sessionKind !== 'race') return null;
      if (flag !== 'caution' && flag !== 'green' && flag !== 'checkered') return null;
      const play = flagMomentSting(config, flag);
      // `flagMomentSting` still decides whether anything plays; this look only replaces the chosen
      // style with a plain band.
      return play && look === 'ferro-signal' ? { kind: 'band', moment: flag } : play;
    },
    forget() {
      seen = undefined;
    },
  };
}

function flagStingLook({ theme }: SessionPayload, config: SceneConfig): string {
  // A theme set for this overlay alone goes before the one of the session.
  return resolveThemeAlias(config.overlayThemes['flag-stings'] ?? theme?.themeId ?? '');
}

/** The operator's safety car is out, and the graphics follow him and not the simulator. Other looks know no such car. */
function isCalledByHand(session: SessionPayload, { zebSafetyCar, overlayThemes }: SceneConfig): boolean {
  // All three must hold; the deployment is looked up by the key of the current session, so the
  // answer can change with the session.
  return (
    zebSafetyCar.mirror &&
    isZebLook(session.theme?.themeId, overlayThemes) &&
    zebDeploymentFor(zebSafetyCar, sessionKey(session)) !== null
  );
}
