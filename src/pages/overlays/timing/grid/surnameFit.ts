/** Characters that fit beside number and logo, in a panel of the usual width; fewer beside a photo. */
const ROOM = { plain: 21, photo: 14 };

export interface SurnameFit {
  /** It stands on several lines. */
  wraps: boolean;
  /** Characters of its longest line. */
  length: number;
}

/** `widthShare`: of the panel, against its usual width. */
export function surnameFit(surname: string, widthShare: number, hasPhoto: boolean): SurnameFit {
  const limit = Math.round((hasPhoto ? ROOM.photo : ROOM.plain) * widthShare);
  if (surname.length <= limit) return { wraps: false, length: surname.length };
  const pieces = surname.match(/[^\s-]+[\s-]*/g) ?? [surname];
  return { wraps: true, length: Math.max(...pieces.map((piece) => piece.trim().length)) };
}
