// What viewers would mind while several overlays come and go together.
import { type Rect, sharedRect } from '#common/lib/rects.ts';
import { type Fault, flashes, leaps, pathsOf } from './motionFaults.ts';
import type { Moment, Part, Recording, Spot } from './recordMotion.ts';

/**
 * Also stands in as the area of a fault that has no spot to point at.
 */
const stage: Rect = { x: 0, y: 0, w: 1920, h: 1080 };
/** Paler things come or go. */
const SEEN = 0.5;
/** One that leaves and one that comes may be seen through each other for so long, ms. */
const TOGETHER_MS = 300;
const EMPTY_MS = 700;
const HOLE_MS = 900;
const BITS_MS = 250;
/** One card may wait for the picture of its next driver. */
const TWICE_MS = 1500;
/** They lie over everything, and are quick. */
const wipes: readonly string[] = ['stings', 'flag-stings', 'green-light', 'bumper'];
/** Px: outlines and soft edges touch. */
const TOUCH = 6;
/**
 * Square px, and the tests ask for more than that: a 60 by 50 box doesn't count yet.
 */
const PLATE_PX = 3000;
/** Nobody takes that for a flicker. */
const AWAY_MS = 450;
/** Frames are longer here. */
const LEAP_PX = 70;

export interface MeetingFault extends Fault {
  readonly overlay: string;
  /** Where to look. */
  readonly area: Rect;
}

interface Layer {
  readonly overlay: string;
  readonly spots: readonly Spot[];
}

interface Picture {
  readonly at: number;
  /** From below, without those behind a full picture. */
  readonly layers: readonly Layer[];
  /**
   * Overlays below the topmost full layer. They are hidden but still there, so `holes` and `cuts`
   * must not take them for gone.
   */
  readonly behind: ReadonlySet<string>;
  readonly covered: Moment['covered'];
}

/** `leftAt`: when all of it was switched off, ms. */
export function meetingFaults({ parts, moments }: Recording, leftAt: number): readonly MeetingFault[] {
  const pictures = moments.map((moment) => pictureOf(moment, parts));
  return [
    ...lasting(pictures, TOGETHER_MS, (picture) => over(picture, parts)),
    ...lasting(pictures, EMPTY_MS, (picture) => empty(picture, parts)),
    ...lasting(pictures, HOLE_MS, holes),
    ...lasting(pictures, BITS_MS, bits),
    ...lasting(pictures, TWICE_MS, twice),
    ...cuts(pictures),
    ...ways(parts, moments),
    ...lateWords(parts, moments, leftAt),
  ];
}

function pictureOf({ at, spots, covered }: Moment, parts: readonly Part[]): Picture {
  // A Map keeps the order of first insertion, so an overlay lies as high as its first spot in the
  // moment. This relies on spots coming from below to above.
  const layers = new Map<string, Spot[]>();
  for (const spot of spots) {
    const overlay = parts[spot.id]?.overlay ?? '';
    const known = layers.get(overlay);
    if (known) known.push(spot);
    else layers.set(overlay, [spot]);
  }
  const all = [...layers].map(([overlay, own]) => ({ overlay, spots: own }));
  // Of layers A, B and C with B full, A goes behind, and B and C stay. When nothing fills the
  // stage the index is -1, and Math.max makes it 0, so that slice doesn't count from the end.
  const full = all.findLastIndex((layer) => layer.spots.some(fillsStage));
  const behind = new Set(all.slice(0, Math.max(0, full)).map(({ overlay }) => overlay));
  return { at, covered, behind, layers: all.slice(Math.max(0, full)) };
}

/**
 * The limit is 1866240 square px, so a solid 1920 by 980 spot is enough. It counts from early in
 * its fade, at opacity above 0.3.
 */
const fillsStage = ({ isSolid, opacity, w, h }: Spot) =>
  isSolid && opacity > 0.3 && w * h > 0.9 * stage.w * stage.h;

/**
 * What one picture alone gives reason to suspect; `lasting` decides whether it becomes a fault.
 * `what`, `overlay` and `part` make up its key there, so whatever changes from frame to frame
 * belongs in `detail` or `area`, or the time would start anew with each picture.
 */
interface Doubt {
  readonly what: string;
  readonly overlay: string;
  readonly part: string;
  readonly detail: string;
  readonly area: Rect;
}

/** What is so in all pictures of that time. */
function lasting(
  pictures: readonly Picture[],
  ms: number,
  doubtsOf: (picture: Picture) => readonly Doubt[],
): readonly MeetingFault[] {
  // Doubts that still go on, by key. The doubt from the first picture is kept, so detail and area
  // describe how it began.
  const since = new Map<string, { doubt: Doubt; from: number; until: number }>();
  const ended: { doubt: Doubt; from: number; until: number }[] = [];
  for (const picture of pictures) {
    const now = new Map(
      doubtsOf(picture).map((doubt) => [`${doubt.what} ${doubt.overlay} ${doubt.part}`, doubt]),
    );
    for (const [key, doubt] of now) {
      const known = since.get(key);
      if (known) known.until = picture.at;
      else since.set(key, { doubt, from: picture.at, until: picture.at });
    }
    // A doubt that is missing from a single picture ends here, and if it returns it counts from
    // zero. Entries may be deleted from a Map while it is walked through.
    for (const [key, known] of since) {
      if (now.has(key)) continue;
      since.delete(key);
      ended.push(known);
    }
  }
  const last = pictures.at(-1)?.at ?? 0;
  // Time runs from the first to the last picture with the doubt: seen from 1000 to 1320 it lasts
  // 320 ms, enough for a limit of 300. One that reaches the last picture is told as 'stays', but
  // it has to last long enough too.
  return [...ended, ...since.values()].flatMap(({ doubt, from, until }) =>
    until - from >= ms
      ? [{ ...doubt, at: from, detail: `${doubt.detail} ${until === last ? 'stays' : `${until - from} ms`}` }]
      : [],
  );
}

/** Letters or plates of one overlay below another one. */
function over({ layers }: Picture, parts: readonly Part[]): readonly Doubt[] {
  return layers.flatMap((below, index) =>
    layers.slice(index + 1).flatMap((above): readonly Doubt[] => {
      // Wipes are let off just as the upper layer; one that lies under another overlay is still
      // looked at.
      if (wipes.includes(above.overlay)) return [];
      const grounds = above.spots.filter(({ isSolid, opacity }) => isSolid && opacity > SEEN);
      for (const spot of below.spots) {
        if (spot.opacity < SEEN || !(spot.text || spot.isSolid)) continue;
        const ground = grounds.find((one) => {
          // The shorter side decides: a shared strip of 400 by 6 px is mere touching, 400 by 7 is
          // not.
          const shared = sharedRect(one, spot);
          return shared && Math.min(shared.w, shared.h) > TOUCH;
        });
        if (!ground) continue;
        const detail = `${nameOf(parts, spot)} under ${nameOf(parts, ground)}`;
        return [{ what: 'lies under', overlay: below.overlay, part: above.overlay, detail, area: ground }];
      }
      return [];
    }),
  );
}

const nameOf = (parts: readonly Part[], { id, text }: Spot) => (text ? `"${text}"` : (parts[id]?.name ?? ''));

/** Plates that hold nothing. */
function empty({ layers }: Picture, parts: readonly Part[]): readonly Doubt[] {
  return layers.flatMap(({ overlay, spots }): readonly Doubt[] => {
    const plate = spots.find(({ isSolid, opacity, w, h }) => isSolid && opacity > SEEN && w * h > PLATE_PX);
    // Words count from a lower opacity than the plate does, so a plate at 0.6 with its text at 0.4
    // isn't called empty.
    const says = spots.some((spot) => spot.opacity > 0.3 && (spot.text !== '' || isPicture(parts[spot.id])));
    return plate && !says
      ? [{ what: 'is empty', overlay, part: nameOf(parts, plate), detail: '', area: plate }]
      : [];
  });
}

const isPicture = (part: Part | undefined) => part?.isPicture === true;

/** Something has made room for what isn't there. */
function holes({ layers, covered, behind }: Picture): readonly Doubt[] {
  const seen = new Set(layers.map(({ overlay }) => overlay));
  // `covered` leads from the overlay that makes room to the one it does so for.
  return Object.entries(covered).flatMap(([overlay, by]) =>
    seen.has(by) || behind.has(by)
      ? []
      : [{ what: 'makes room for nothing', overlay, part: by, detail: '', area: stage }],
  );
}

/** Letters of which only an edge is seen, and stands. */
function bits({ layers }: Picture): readonly Doubt[] {
  // `letters` at 0.05 or less passes as hidden, at 0.75 or more as readable. The rest of the spot,
  // with x, y, w and h, becomes the area.
  return layers.flatMap(({ overlay, spots }) =>
    spots.flatMap(({ text, letters, opacity, ...area }) =>
      text && opacity > 0.3 && letters > 0.05 && letters < 0.75
        ? [
            {
              what: 'bits of letters',
              overlay,
              part: `"${text}"`,
              detail: letters.toFixed(2),
              area,
            },
          ]
        : [],
    ),
  );
}

/** Two cameras of the same driver. */
function twice({ layers }: Picture): readonly Doubt[] {
  // The two lowest matching layers are compared; with fewer than two there is no doubt.
  const [one, other] = layers.filter(({ overlay }) => overlay.startsWith('driver-cam-card'));
  // A text needs four letters in a row to count as a name, so 'P12' or 'LAP' on both cards is no
  // match.
  const names = new Set(one?.spots.map(({ text }) => text).filter((text) => /\p{L}{4}/u.test(text)));
  const same = other?.spots.find(({ text }) => names.has(text));
  return same && other
    ? [{ what: 'has the same driver', overlay: other.overlay, part: same.text, detail: '', area: same }]
    : [];
}

/** Whole in one frame, gone in the next, or the other way round. */
function cuts(pictures: readonly Picture[]): readonly MeetingFault[] {
  return pictures.flatMap((picture, index) => {
    // The first picture has none before it, so what stands there from the start isn't told as
    // 'there at once'.
    const before = pictures[index - 1];
    if (!before) return [];
    // Looks for overlays in `from` that `to` lacks. Swapping the two pictures turns a sudden end
    // into a sudden start, while `at` remains the time of the later picture.
    const tell = (what: string, from: Picture, to: Picture) =>
      from.layers
        .filter(
          ({ overlay }) => !to.behind.has(overlay) && !to.layers.some((other) => other.overlay === overlay),
        )
        .flatMap(({ overlay, spots }) => {
          // A fade whose last frame is at 0.3 passes; a large spot still above 0.85 next to a
          // picture without its overlay doesn't.
          const area = spots.find(({ w, h, opacity }) => w * h > PLATE_PX && opacity > 0.85);
          const detail = `at ${area?.opacity.toFixed(2)}`;
          return area ? [{ what, overlay, part: '', detail, at: picture.at, area }] : [];
        });
    return [...tell('is cut off', before, picture), ...tell('is there at once', picture, before)];
  });
}

/** Overlay and time of each change of words: what stands beside them makes room at once. */
function changesOf(parts: readonly Part[], moments: readonly Moment[]): ReadonlySet<string> {
  const before = new Map<string, string>();
  const changes = new Set<string>();
  for (const { at, spots } of moments) {
    const words = new Map<string, string>();
    for (const { id, text } of spots) {
      const overlay = parts[id]?.overlay ?? '';
      // Texts are joined in the order of the spots, so a new order is a change of words too.
      words.set(overlay, `${words.get(overlay) ?? ''} ${text}`);
    }
    for (const [overlay, text] of words) {
      // The first sight of an overlay counts as a change. Its words are kept while it is away, so
      // coming back with the same ones doesn't.
      if (before.get(overlay) !== text) changes.add(`${overlay} ${at}`);
      before.set(overlay, text);
    }
  }
  return changes;
}

/** Nothing new is read on the way out. */
function lateWords(
  parts: readonly Part[],
  moments: readonly Moment[],
  leftAt: number,
): readonly MeetingFault[] {
  // Goes by id and not by text: a part seen up to `leftAt`, however pale, may change its words
  // later without being told.
  const known = new Set(
    moments.filter(({ at }) => at <= leftAt).flatMap(({ spots }) => spots.map(({ id }) => id)),
  );
  const told = new Set<string>();
  return moments.flatMap(({ at, spots }) =>
    spots.flatMap((spot): readonly MeetingFault[] => {
      const overlay = parts[spot.id]?.overlay ?? '';
      if (at <= leftAt || known.has(spot.id) || spot.text === '' || spot.opacity < 0.3) return [];
      if (told.has(overlay)) return [];
      // Filled while the moments are walked through in order, so an overlay is told once, with its
      // first new text.
      told.add(overlay);
      const detail = `${spot.opacity.toFixed(2)}`;
      return [
        { what: 'says something new as it leaves', overlay, part: `"${spot.text}"`, detail, at, area: spot },
      ];
    }),
  );
}

/** For longer than a flicker, around that time. */
function makesRoom(moments: readonly Moment[], overlay: string, at: number): boolean {
  // Measures from the first to the last covered moment less than 900 ms away from `at`; gaps
  // between them don't matter. Covered at 1000 and 1500 gives 500 ms, which is enough. With no
  // such moment it is 0, so false.
  const away = moments.filter((one) => one.covered[overlay] && Math.abs(one.at - at) < 2 * AWAY_MS);
  return (away.at(-1)?.at ?? 0) - (away[0]?.at ?? 0) >= AWAY_MS;
}

/** Of each part for itself. */
function ways(parts: readonly Part[], moments: readonly Moment[]): readonly MeetingFault[] {
  const paths = pathsOf(moments);
  const end = moments.at(-1)?.at ?? 0;
  const first = new Map<string, MeetingFault>();
  // The keys hold the exact time of a moment. They match below because `leaps` hands on that time
  // unrounded.
  const changes = changesOf(parts, moments);
  for (const part of parts) {
    if (wipes.includes(part.overlay)) continue;
    const path = paths.get(part.id) ?? [];
    const faults = [
      ...flashes(path)
        .filter(({ at }) => !makesRoom(moments, part.overlay, at))
        .map(({ at, spot }) => ({
          ...{ what: 'flashes', at, detail: spot.opacity.toFixed(2) },
          area: spot,
        })),
      ...leaps(path, end, LEAP_PX)
        .filter(({ at }) => !changes.has(`${part.overlay} ${at}`))
        .map(({ at, px }) => ({
          ...{ what: 'leaps', at, detail: `${px} px` },
          area: path.find((step) => step.at === at)?.spot ?? stage,
        })),
    ];
    for (const fault of faults) {
      // One fault of a kind per overlay, and the order of `parts` decides which, not the time.
      const key = `${fault.what} ${part.overlay}`;
      const name = part.text ? `"${part.text}"` : part.name;
      if (!first.has(key)) first.set(key, { ...fault, overlay: part.overlay, part: name });
    }
  }
  return [...first.values()];
}
