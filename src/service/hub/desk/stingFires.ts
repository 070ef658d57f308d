// Stings for whoever has no control window before him: guests, button boxes.
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { isFlagMomentArmed, isStingArmed, stingForMoment } from '#common/domain/stingChoice.ts';
import {
  builtInStingId,
  designOfSting,
  designStingId,
  FLAG_MOMENTS,
  isFlagMoment,
  STING_KINDS,
  type StingId,
} from '#common/domain/stings.ts';
import type { Log } from '../../lib/log.ts';
import type { OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';

/**
 * Sets the ids of flag moments apart from sting ids within the one list that callers see.
 */
const MOMENT = 'moment:';

export function createStingFires(
  state: HubState,
  changeScene: (patch: ScenePatch) => void,
  log: Pick<Log, 'warn'>,
): Pick<OverlayHub, 'listStings' | 'fireSting' | 'forgetDesignStings'> {
  // A function, not a value: the scene may have changed between two calls, and each must see the
  // current one.
  const config = () => state.meta.sceneConfig;
  // Keeps numbers rising even if the stored one hasn't caught up. With 7 stored and 4 here the
  // next fire is 8, and one right after it is 9 although the state may still say 7.
  let lastNonce = 0;

  function listStings() {
    const { media, stings } = config();
    const entry = (id: StingId, label: string) => ({ id, label, armed: isStingArmed(config(), id) });
    // A clip without a media URL is not listed, and as fireSting looks ids up in the list, it
    // can't be fired either.
    const clips = media.items.filter((item) => item.role === 'sting' && item.mediaUrl);
    return [
      ...STING_KINDS.map((kind) => entry(builtInStingId(kind), `${capital(kind)} band`)),
      ...clips.map(({ id, name }) => entry(id, name.trim() || id)),
      ...(stings.designs ?? []).map(({ id, name }) => entry(designStingId(id), name?.trim() || id)),
      ...Object.keys(FLAG_MOMENTS)
        .filter(isFlagMoment)
        .map((moment) => ({
          id: MOMENT + moment,
          label: `${capital(moment)} flag`,
          armed: isFlagMomentArmed(config(), moment),
        })),
    ];
  }

  return {
    listStings,
    fireSting(id) {
      // The list is the one source of valid ids: anything else returns false without a log line,
      // while a disarmed sting returns false with a warning.
      const sting = listStings().find((one) => one.id === id);
      if (!sting) return false;
      // For example, moment:green becomes green; a plain sting id leaves this blank.
      const moment = id.startsWith(MOMENT) ? id.slice(MOMENT.length) : '';
      if (!sting.armed) {
        log.warn(
          moment
            ? `[wsHub] sting moment ${moment} ignored - that sting is disarmed`
            : `[wsHub] sting fire ignored — ${id} is disarmed`,
        );
        return false;
      }
      // Pages count on from the stored number.
      lastNonce = Math.max(lastNonce, config().stings.fire?.nonce ?? 0) + 1;
      // A moment is exchanged for the sting chosen for it, so the scene is told what to play and
      // not which flag asked for it.
      const played = isFlagMoment(moment) ? stingForMoment(config(), moment) : id;
      changeScene({ stings: { fire: { id: played, nonce: lastNonce } } });
      return true;
    },
    forgetDesignStings(ids) {
      const patch = withoutDesigns(config(), new Set(ids));
      // When no choice names a deleted design the patch has no keys, and the scene is left
      // untouched.
      if (Object.keys(patch).length > 0) changeScene(patch);
    },
  };
}

/** Takes deleted designs out of every choice that names them. */
function withoutDesigns(
  { stings, flagStings, media }: HubState['meta']['sceneConfig'],
  gone: ReadonlySet<string>,
): ScenePatch {
  // Choices hold sting ids while the set holds design ids, so one is turned into the other before
  // the lookup.
  const isGone = (sting: StingId | null | undefined) => gone.has(designOfSting(sting ?? '') ?? '');
  // The list is sent whole, and just when it got shorter: three designs with one gone give 2
  // against 3. Without a list both lengths are undefined and nothing is sent.
  const designs = stings.designs?.filter(({ id }) => !gone.has(id));
  const stingChanges = {
    ...(designs?.length !== stings.designs?.length && { designs }),
    ...(isGone(stings.replayTakeover) && { replayTakeover: null }),
    ...(isGone(stings.liveTakeover) && { liveTakeover: null }),
  };
  // Affected moments fall back to the plain band, where the other choices are set to null; moments
  // with another style stay out of the patch.
  const moments = Object.entries(flagStings.moments)
    .filter(([, moment]) => isGone(moment?.style))
    .map(([moment]) => [moment, { style: 'band' }]);
  const mediaChanges = {
    ...(isGone(media.replaySting.stingId) && { replaySting: { stingId: null } }),
    ...(isGone(media.liveSting.stingId) && { liveSting: { stingId: null } }),
  };
  // Sections without changes are left out altogether, which is what lets forgetDesignStings
  // recognise an empty patch.
  return {
    ...(hasEntries(stingChanges) && { stings: stingChanges }),
    ...(moments.length > 0 && { flagStings: { moments: Object.fromEntries(moments) } }),
    ...(hasEntries(mediaChanges) && { media: mediaChanges }),
  };
}

function hasEntries(record: object): boolean {
  return Object.keys(record).length > 0;
}

function capital(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}
