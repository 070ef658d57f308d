/*
 * Loads a driver's profile over the bridge, lays the unsaved changes over it and saves both as
 * one. The stored answer is plain component state, while typed text and photo are kept under names
 * with the user's id and so outlast the component. `change` writes the draft, `edited` merges it
 * over what is stored, and `save` sends the merged whole with the version it builds on.
 */
import { useEffect, useState } from 'react';
import type { OwnDriverProfile, OwnProfile, OwnProfileAnswer } from '#common/domain/bridge/account.ts';
import type { AccountMessage } from '../../core/account/accountSteps.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { changedFields } from '../../core/storage/changedFields.ts';
import { draftOf, useStoredDraft } from '../../core/storage/useStoredDraft.ts';
import { kept, useKeptState } from '../../core/ui/useKeptState.ts';
import type { EncodedPhoto } from './encodeProfilePhoto.ts';

const errors: Readonly<Record<string, string | undefined>> = {
  NOT_SIGNED_IN: 'control.settings.profile.msg.notSignedIn',
  OFFLINE: 'control.settings.profile.msg.offline',
  unreachable: 'control.settings.profile.msg.offline',
  timeout: 'control.settings.profile.msg.offline',
  INVALID_INPUT: 'control.settings.profile.msg.invalid',
};
/**
 * `timeout` gives the offline text; a code that is not in the table gives the general failure.
 */
const errorKey = (code: string) => errors[code] ?? 'control.settings.profile.msg.failed';

const nothing: OwnDriverProfile = {};

/** The signed-in driver's profile: what is stored, and what he has changed about it since, also before a look elsewhere. */
export function useOwnProfile(userId: string | null) {
  const { getMyDriverProfile, saveMyDriverProfile } = getBridge();
  const [stored, setStored] = useState<OwnProfile | null>(null);
  const typedName = `profile.typed.${userId}`;
  const photoName = `profile.photo.${userId}`;
  const [typed, setTyped] = useStoredDraft(typedName, nothing);
  const [photo, setPhoto] = useKeptState<EncodedPhoto | null>(photoName, null);
  const edited = { ...stored?.profile, ...typed };
  const [isBusy, setBusy] = useState(false);
  const [message, setMessage] = useState<AccountMessage | null>(null);

  const show = (profile: OwnProfile) => {
    setStored(profile);
    setTyped({});
    setPhoto(null);
  };
  const read = (answer: OwnProfileAnswer) => {
    // The draft is left alone here, so a profile that arrives late does not wipe what was typed
    // before.
    if (answer.ok) setStored(answer);
    else setMessage({ key: errorKey(answer.code) });
  };
  const fail = () => setMessage({ key: errorKey('OFFLINE') });
  useEffect(() => {
    // Without this method `stored` stays null, and then `save` returns at once.
    getMyDriverProfile?.().then(read, fail);
  }, [getMyDriverProfile]);

  return {
    stored,
    edited,
    photo,
    isBusy,
    message,
    change(part: OwnDriverProfile) {
      // During a save the full draft is kept. Say 'Old' is stored, 'Sent' is on its way and 'Old'
      // is typed again: compared with what is stored that is no change, and it would be lost when
      // the answer comes.
      const next = { ...typed, ...part };
      // What is stored is about to change while it is being saved.
      setTyped(isBusy ? next : changedFields(stored?.profile, next));
    },
    setPhoto,
    say: setMessage,
    async save() {
      if (!stored || !saveMyDriverProfile) return;
      setBusy(true);
      setMessage(null);
      const { mime, dataBase64 } = photo ?? {};
      // A missing version counts as 0 and is sent as 1; version 3 stays 3. The photo goes along
      // only if a new one is chosen, without its preview. A rejection becomes a string, which is
      // how the code below tells it from an answer.
      const answer = await saveMyDriverProfile({
        profile: edited,
        expectedProfileVersion: Math.max(1, stored.profileVersion ?? 0),
        ...(mime && dataBase64 && { photo: { mime, dataBase64 } }),
      }).catch((error: unknown) => String(error instanceof Error ? error.message : error));
      if (typeof answer === 'string') setMessage({ text: answer });
      else if (answer.ok) {
        // What he has changed while it was on its way is still to be saved.
        const typedNow = Object.entries(draftOf(typedName, nothing));
        // Read afresh, because `photo` and `typed` in this call still hold what they were when the
        // save began.
        const photoNow = kept<EncodedPhoto | null>(photoName, null);
        setStored(answer);
        // Drops each field that still has the value it was sent with, and keeps those changed
        // since.
        setTyped(
          Object.fromEntries(typedNow.filter(([key, value]) => value !== typed[key as keyof typeof typed])),
        );
        setPhoto(photoNow === photo ? null : photoNow);
        setMessage({ key: 'control.settings.profile.msg.saved', isSuccess: true });
      } else if (answer.code === 'VERSION_CONFLICT') {
        // Somebody saved it elsewhere: that is what stands, also here.
        show({ ...stored, ...answer });
        // The message comes after this read, so that it replaces one set by `read` or `fail`.
        if (!answer.profile) await getMyDriverProfile?.().then(read, fail);
        setMessage({ key: 'control.settings.profile.msg.versionConflict' });
      } else setMessage({ key: errorKey(answer.code) });
      setBusy(false);
    },
  };
}
