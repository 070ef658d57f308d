// What pages may say: turns a decoded frame into a typed message with nothing else in it, or refuses it.

import { carFlags, penaltyTypes, replayStates, simFlags } from '#common/domain/enums.ts';
import { decodeFrame } from '#common/domain/live/codec.ts';
import { deskParts } from '#common/domain/live/deskState.ts';
import {
  type HubMessage,
  type HubMessageFields,
  type HubMessageKind,
  TOPICS_AT_ONCE,
} from '#common/domain/live/hubMessages.ts';
import type { CautionCause } from '#common/domain/live/payloads.ts';
import { noteLists } from '#common/domain/live/showNotes.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import { normaliseLayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { readTrackCorners, trackCornerLimits } from '#common/domain/tracks.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { clampInbound, clampWhole } from './clampInbound.ts';
import { type FrameLimits, MAX_CLAIMS } from './constants.ts';
import { hasSoundShape } from './frameShape.ts';

type Frame = Readonly<Record<string, unknown>>;

/** Null for a frame that holds no message. `onRefused` hears of one that a page may send, with a value that can't be taken. */
export function readFrame(
  data: Uint8Array,
  { bytes, values }: FrameLimits,
  onRefused?: (kind: HubMessageKind) => void,
): HubMessage | null {
  // The order matters. The size costs nothing to check, and the shape must be known before
  // `decodeFrame`, which makes room by the lengths that the frame claims.
  if (data.byteLength > bytes || !hasSoundShape(data, values)) return null;
  let value: unknown;
  try {
    value = decodeFrame(data);
  } catch {
    // Bytes that don't decode name no kind, so `onRefused` isn't called for them.
    return null;
  }
  const message = parseHubMessage(value);
  // An announcement of 1025 characters is reported as `setAnnouncement`; a kind without a reader,
  // such as "launch", is refused in silence.
  if (!message && isRecord(value) && isKind(value.kind)) onRefused?.(value.kind);
  return message;
}

/** The message, or null for what is none. */
export function parseHubMessage(value: unknown): HubMessage | null {
  if (!isRecord(value) || !isKind(value.kind)) return null;
  // Each reader picks the fields that it knows and builds a new object from them. Whatever else
  // the page sent stays behind.
  const fields = readers[value.kind](value);
  return fields && ({ kind: value.kind, ...fields } as HubMessage);
}

function isKind(value: unknown): value is HubMessageKind {
  // `in` would also find what objects inherit: "toString" would pass, and its function would be
  // called as a reader.
  return typeof value === 'string' && Object.hasOwn(readers, value);
}

/**
 * The type asks for a reader for each kind, so a new kind doesn't compile without one. A reader
 * returns null to refuse the message. Optional switches count only when they are exactly `true`;
 * otherwise the spread of `false` adds no field, and false and missing look the same to the hub.
 */
const readers: { [K in HubMessageKind]: (frame: Frame) => HubMessageFields<K> | null } = {
  subscribe: ({ topics, configOnChange, changesOnly }) =>
    isTextList(topics, TOPICS_AT_ONCE)
      ? {
          topics,
          ...(configOnChange === true && { configOnChange }),
          ...(changesOnly === true && { changesOnly }),
        }
      : null,
  unsubscribe: ({ topics }) => (isTextList(topics, TOPICS_AT_ONCE) ? { topics } : null),
  // Any text passes as a topic here, and so it does in `subscribe`. Whether there is such a topic
  // is not settled in this place.
  getSnapshot: ({ topic, whole }) => (isText(topic) ? { topic, ...(whole === true && { whole }) } : null),
  reportViewport: ({ width, height }) => (isSize(width) && isSize(height) ? { width, height } : null),
  // One odd name must not hide all else that is on air.
  reportSeen({ keys, covered }) {
    // Too long a list refuses the message, while odd names within a list of allowed length are
    // only left out.
    if (!Array.isArray(keys) || keys.length > MAX_CLAIMS) return null;
    const seen = { keys: keys.filter(isClaimKey) };
    if (!isRecord(covered)) return seen;
    // Both names of a pair must be known, the hidden one and the one that hides it: `{ status:
    // 'nobody' }` goes. The cut comes after the filter, so that odd pairs don't take the places of
    // good ones.
    const pairs = Object.entries(covered).filter((pair): pair is [string, string] => pair.every(isClaimKey));
    return { ...seen, covered: Object.fromEntries(pairs.slice(0, MAX_CLAIMS)) };
  },
  regionClaim: ({ key, want }) => (isClaimKey(key) && typeof want === 'boolean' ? { key, want } : null),
  claimDesk: ({ id, isApp }) => (isId(id) ? { id, ...(isApp === true && { isApp }) } : null),
  tellDesk: ({ part, fields }) => (isOneOf(deskParts, part) && isRecord(fields) ? { part, fields } : null),
  localCamOpen: cameraSlot,
  localCamFocus: cameraSlot,
  localCamAnswer: ({ ref, sdp, turn }) =>
    isCameraRef(ref) && isAnswer(sdp) ? { ref, sdp, ...(isNumber(turn) && { turn }) } : null,
  localCamClose: ({ ref }) => (isCameraRef(ref) ? { ref } : null),

  setTheme({ theme }) {
    // `clampWhole` gives null where it could keep only a part. A theme with holes would replace a
    // complete one, so it is all or nothing here and in `setSceneConfig`.
    const whole = isRecord(theme) ? clampWhole(theme) : null;
    return whole && { theme: whole };
  },
  setSceneConfig({ config, forceGrid }) {
    const whole = isRecord(config) ? clampWhole(config) : null;
    return whole && { config: whole, ...(forceGrid === true && { forceGrid }) };
  },
  // Only `text` decides whether the message is taken, and it must be there: null is a value of its
  // own, a missing one refuses. The other fields fall away one by one when they don't fit.
  setAnnouncement: ({ text, by, offers, isReworded, cars, was }) =>
    text === null || isText(text, 1024)
      ? {
          text,
          ...(isId(by) && { by }),
          ...(isOffers(offers) && { offers }),
          ...(isReworded === true && { isReworded }),
          ...(isTextList(cars, 8) && { cars }),
          ...(isText(was, 1024) && { was }),
        }
      : null,
  settleOffers: ({ offers }) => (isOffers(offers) ? { offers } : null),
  setCautionCause({ cause }) {
    if (cause === null) return { cause };
    // Clamped first and checked afterwards, so that the check sees exactly what is passed on.
    const clamped = isRecord(cause) ? clampInbound(cause) : null;
    return isCautionCause(clamped) ? { cause: clamped } : null;
  },
  // Both ends are included: -1000 and 1000 pass. NaN fails already in `isNumber`.
  adjustCaution: ({ delta }) => (isNumber(delta) && Math.abs(delta) <= 1000 ? { delta } : null),
  clearRaceList: ({ list }) => (list === 'incidents' || list === 'events' ? { list } : null),
  captureIncident: () => ({}),
  setNote: ({ list, id, note, at }) =>
    isOneOf(noteLists, list) && isId(id) && (note === null || isRecord(note))
      ? { list, id, note, ...(isNumber(at) && at >= 0 && { at }) }
      : null,
  askDesk: ({ id, part, request }) =>
    isId(id) && isOneOf(deskParts, part) && isRecord(request) ? { id, part, request } : null,
  storeTyped: ({ id, isStored, isLeaving }) =>
    isId(id)
      ? { id, ...(isStored === true && { isStored }), ...(isLeaving === true && { isLeaving }) }
      : null,
  noteReplayUse({ by, use }) {
    // `by` is needed even when `use` is null.
    if (!isId(by)) return null;
    if (use === null) return { by, use };
    if (!isRecord(use) || !isId(use.id) || !isOneOf(['clip', 'queue'], use.for) || !isText(use.what, 256))
      return null;
    // Copied field by field, because spreading `use` would let unknown fields through. A duration
    // that is missing, zero or negative refuses the message.
    return isNumber(use.forMs) && use.forMs > 0
      ? { by, use: { id: use.id, for: use.for, what: use.what, forMs: use.forMs } }
      : null;
  },
  annotatePenalty({ seq, type, reason }) {
    // All three fields may be missing, and then an empty annotation is passed on. One that is
    // there must fit, or the whole message is refused.
    if (seq !== undefined && !(isNumber(seq) && seq > 0)) return null;
    if (type !== undefined && !isOneOf(penaltyTypes, type)) return null;
    if (reason !== undefined && reason !== null && !isText(reason, 512)) return null;
    // Keeps a missing reason apart from null: the first leaves no field, the second arrives as
    // null.
    return {
      ...(seq !== undefined && { seq }),
      ...(type !== undefined && { type }),
      ...(reason !== undefined && { reason }),
    };
  },
  strategyCommand: ({ cmd }) => (cmd === 'fireStayedOut' || cmd === 'cancelStayedOut' ? { cmd } : null),
  setPitLane: ({ state }) => (state === 'open' || state === 'closed' || state === null ? { state } : null),
  clearStewardCue: cueId,
  fireStewardCue: cueId,
  setSeriesName: ({ seriesId, name }) =>
    isWhole(seriesId) && (name === null || isText(name, 128)) ? { seriesId, name } : null,
  setClassName: ({ classId, name }) =>
    isWhole(classId) && (name === null || isText(name, 128)) ? { classId, name } : null,
  setClassColor: ({ classId, color }) =>
    isWhole(classId) && (color === null || isText(color, 64)) ? { classId, color } : null,
  setTrackCorners({ trackId, corners }) {
    if (!isWhole(trackId)) return null;
    if (corners === null) return { trackId, corners };
    // The count is checked before `readTrackCorners` goes through the list, so the work stays
    // limited.
    if (!Array.isArray(corners) || corners.length > trackCornerLimits.count) return null;
    return { trackId, corners: readTrackCorners(corners) };
  },
  triggerBumper: ({ id }) => (isText(id, 256) ? { id } : null),
  triggerAdBreak: ({ ids }) => (isTextList(ids, 64) ? { ids } : null),
  clearBumper: () => ({}),
  // A nonce of 0 is refused; the first that can be meant is 1.
  bumperEnded: ({ nonce, failed }) =>
    isNumber(nonce) && nonce >= 1 ? { nonce, ...(failed === true && { failed }) } : null,
  setSequenceState({ id, frame, holdMs }) {
    if (!isId(id)) return null;
    if (frame === null) return { id, frame };
    // The clamp comes first, so that `normaliseLayoutSnapshot` works only on what is left. If it
    // returns null, the message is refused. A `holdMs` that doesn't fit is merely left out.
    const snapshot = isRecord(frame) ? normaliseLayoutSnapshot(clampInbound(frame)) : null;
    return snapshot && { id, frame: snapshot, ...(isNumber(holdMs) && holdMs > 0 && { holdMs }) };
  },

  setTestFlag: ({ flag }) => (flag === null || isOneOf(simFlags, flag) ? { flag } : null),
  setTestPenalty: ({ carFlag }) => (isOneOf(carFlags, carFlag) ? { carFlag } : null),
  setTestPit: () => ({}),
  setTestFastestLap: () => ({}),
  setTestFastestSector: () => ({}),
  setTestMovers: () => ({}),
  setTestReplayState: ({ state }) => (state === null || isOneOf(replayStates, state) ? { state } : null),
  setTestHoldAll: ({ on }) => (typeof on === 'boolean' ? { on } : null),
};

function cameraSlot({ ref, custId }: Frame) {
  // Shared by opening and focusing, which need the same two fields. A customer id of 0 is refused.
  return isCameraRef(ref) && isWhole(custId) && custId > 0 ? { ref, custId } : null;
}

function cueId({ id }: Frame) {
  return isId(id) ? { id } : null;
}

function isText(value: unknown, max = Number.POSITIVE_INFINITY): value is string {
  // Counts UTF-16 units, so an emoji mostly takes two or more. Without `max`, only the limit on
  // the frame bounds the text.
  return typeof value === 'string' && value.length <= max;
}

function isId(value: unknown): value is string {
  // An empty text is no id, which spares those who use ids as keys a special case.
  return isText(value, 64) && value !== '';
}

function isTextList(value: unknown, max: number): value is string[] {
  // Limits the number of texts, not their length. Where the length matters, as in `isOffers`, the
  // caller checks it as well.
  return Array.isArray(value) && value.length <= max && value.every((item) => typeof item === 'string');
}

/** A ruling, and the penalty that it led to. */
function isOffers(value: unknown): value is string[] {
  return isTextList(value, 2) && value.length > 0 && value.every((offer) => isText(offer, 256));
}

function isOneOf<T extends string>(words: readonly T[], value: unknown): value is T {
  return (words as readonly unknown[]).includes(value);
}

function isNumber(value: unknown): value is number {
  // `Number.isFinite` doesn't convert: "5" fails, and so do NaN and both infinities.
  return Number.isFinite(value);
}

function isWhole(value: unknown): value is number {
  // Refuses 1.5, and also whole numbers beyond 2 ** 53 - 1, where neighbours can no longer be told
  // apart.
  return Number.isSafeInteger(value);
}

/** In device pixels. */
function isSize(value: unknown): value is number {
  return isNumber(value) && value > 0 && value <= 100_000;
}

/** "custom:" and the id that the page has in its address. */
export function isCustomKey(value: unknown): value is string {
  return typeof value === 'string' && /^custom:[\w-]{1,64}$/.test(value);
}

function isClaimKey(value: unknown): value is string {
  // Overlays that the application knows by name, or a custom one by its id. The id of a custom key
  // is checked for its form only, not for whether such an overlay exists.
  return isOverlayKey(value) || isCustomKey(value);
}

/** The name that a page gives to one of its camera pictures: "s1". */
function isCameraRef(value: unknown): value is string {
  return typeof value === 'string' && /^[\w-]{1,32}$/.test(value);
}

/** A session description: it begins with its version and has at least one stream. */
function isAnswer(value: unknown): value is string {
  // The first pattern is tied to the very start, so that nothing may come before the version. The
  // second asks for `m=` at the start of a later line.
  return isText(value, 64 * 1024) && /^v=0\r?\n/.test(value) && /\nm=/.test(value);
}

/**
 * Each of the three fields may be missing, but a present one must have its type: a `driverName`
 * that is a record refuses the cause. Other fields, such as `note`, aren't looked at and stay in
 * it.
 */
function isCautionCause(value: unknown): value is CautionCause {
  return (
    isRecord(value) &&
    (value.carIdx === undefined || isWhole(value.carIdx)) &&
    (value.carNumber === undefined || isText(value.carNumber)) &&
    (value.driverName === undefined || isText(value.driverName))
  );
}
