// The operator's own profile as a driver.
import type { OwnProfileAnswer } from '#common/domain/bridge/account.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { parseOwnProfileReply, readDriverProfile } from '../profiles/readProfiles.ts';
import type { HostedBackend, HostedReply } from './contracts.ts';

/** A square photo as the page makes it, in Base64. */
const MAX_PHOTO_LENGTH = 4 * 1024 * 1024;
/** The photo goes up a home's line. */
const SAVE_TIMEOUT_MS = 60_000;

/**
 * Reading needs no version, but the answer's version is what `saveOwnProfile` expects back.
 */
export async function getOwnProfile(hosted: Pick<HostedBackend, 'call'>): Promise<OwnProfileAnswer> {
  return answerOf(await hosted.call('driver-profile', { action: 'get' }));
}

/** `change` comes from a page. */
export async function saveOwnProfile(
  hosted: Pick<HostedBackend, 'call'>,
  change: unknown,
): Promise<OwnProfileAnswer> {
  // The version tells the backend which state the page started from, so a change made elsewhere
  // isn't overwritten unnoticed. A save without it is refused before any call.
  if (!isRecord(change) || !isRecord(change.profile) || !isWholeWithin(change.expectedProfileVersion, 1)) {
    return { ok: false, code: 'INVALID_INPUT' };
  }
  const { profile, expectedProfileVersion, photo } = change;
  // No photo is fine and leaves the field out of the request; a photo that doesn't fit refuses the
  // whole save.
  if (photo !== undefined && !isPhoto(photo)) return { ok: false, code: 'INVALID_INPUT' };
  return answerOf(
    await hosted.call(
      'driver-profile',
      {
        action: 'save',
        expectedProfileVersion,
        profile: readDriverProfile(profile) ?? {},
        ...(photo && { photo }),
      },
      { timeoutMs: SAVE_TIMEOUT_MS },
    ),
  );
}

function isPhoto(value: unknown): value is { mime: string; dataBase64: string } {
  if (!isRecord(value) || value.mime !== 'image/jpeg' || typeof value.dataBase64 !== 'string') return false;
  // Counts Base64 characters, not bytes: four of them hold three bytes, so the limit of 4,194,304
  // characters is a picture of about 3 MiB.
  return value.dataBase64.length <= MAX_PHOTO_LENGTH;
}

function answerOf(reply: HostedReply): OwnProfileAnswer {
  if (reply.ok) return { ok: true, ...parseOwnProfileReply(reply.body) };
  // Somebody saved another version meanwhile: it comes along.
  const stored = reply.body && isRecord(reply.body.profile) ? parseOwnProfileReply(reply.body) : {};
  return { ok: false, code: reply.error, ...stored };
}
