// How the rows of a classification share the room that they have. All lengths in px of the picture.

/** Of one column when there are two; both together are as wide as one alone. */
const HALF = 852;
const WHOLE = 1728;
/** From below the words over the columns down to the margin. */
const HEIGHT = 814;
const TALLEST = 62;
/** Up to so many rows a team stands below its driver. */
const ROOMY = 14;
const MOST_IN_ONE_COLUMN = 22;

/** Of a class; longer ones would be too small to read. "Porsche 911 GT3 Cup (992)" is whole unless teams stand in two columns. */
export function classLetters(columns: 1 | 2, hasTeams: boolean): number {
  return columns === 1 ? 40 : hasTeams ? 16 : 26;
}
/** Width of its column. */
const mostForClass = (isOne: boolean, hasTeams: boolean) => (isOne ? 400 : hasTeams ? 150 : 230);

/** Between a name and the edges of its cell. */
const besideName = (hasTeamBeside: boolean): number => (hasTeamBeside ? 34 : 20);

export const namePlace = ({ name, team, type }: RowLayout) => ({
  room: name - besideName(team > 0),
  size: type,
});

export interface RowParts {
  /** Usual letters of the longest name, in each form that all can take on. */
  readonly nameLetters: readonly number[];
  /** Letters of the longest class name; 0 = classes aren't shown. */
  readonly classLetters: number;
  readonly division: boolean;
  readonly lap: boolean;
  readonly gap: boolean;
  readonly team: boolean;
}

export interface RowLayout {
  readonly columns: 1 | 2;
  readonly perColumn: number;
  /** From one row to the next. */
  readonly pitch: number;
  readonly gapBelow: number;
  /** Widths of the cells; 0 = there is none. */
  readonly place: number;
  readonly plate: number;
  readonly name: number;
  /** Beside the name; 0 = below it, or not shown. */
  readonly team: number;
  readonly classW: number;
  readonly division: number;
  readonly lap: number;
  readonly gap: number;
  readonly end: number;
  /** Type size of a name. */
  readonly type: number;
  /** Teams are shown, beside the names or below. */
  readonly hasTeams: boolean;
}

export const columnsFor = (count: number): 1 | 2 => (count > MOST_IN_ONE_COLUMN ? 2 : 1);

/** For the whole field on one board. */
export function classicLayout(count: number, parts: RowParts): RowLayout {
  const columns = columnsFor(count);
  return rowLayout(columns, Math.max(1, Math.ceil(count / columns)), parts);
}

export function rowLayout(columns: 1 | 2, perColumn: number, parts: RowParts): RowLayout {
  const isOne = columns === 1;
  const isDense = perColumn > ROOMY;
  const pitch = Math.min(TALLEST, Math.floor(HEIGHT / perColumn));
  const type = typeSize(isOne, isDense, pitch);
  const [place, plate, lap, gap, end] = cells(isOne, isDense);
  const wordW = Math.min(
    mostForClass(isOne, parts.team),
    Math.max(isOne ? 110 : 60, 24 + parts.classLetters * classType(type) * 0.7),
  );
  const used = {
    place,
    plate,
    classW: parts.classLetters > 0 ? Math.round(wordW) : 0,
    division: parts.division ? Math.round(type * 2.4) : 0,
    lap: parts.lap ? lap : 0,
    gap: parts.gap ? gap : 0,
    end,
  };
  const left = (isOne ? WHOLE : HALF) - Object.values(used).reduce((sum, width) => sum + width, 0);
  const isBeside = parts.team && (isOne || isDense);
  const besideNames = parts.nameLetters
    .map((letters) => left - letters * NAME_LETTER * type - besideName(true))
    .find((room) => room >= left * TEAM.least);
  const team = isBeside ? Math.round(Math.min(besideNames ?? left * TEAM.least, left * TEAM.most)) : 0;
  return {
    columns,
    perColumn,
    pitch,
    gapBelow: isDense ? 3 : 4,
    ...used,
    name: left - team,
    team,
    type,
    hasTeams: parts.team,
  };
}

/** Of the type size: names of such letters look like all others. */
const NAME_LETTER = 0.42;
/** What names leave teams beside them. */
const TEAM = { least: 0.36, most: 0.46 };

function typeSize(isOne: boolean, isDense: boolean, pitch: number): number {
  if (!isDense) return isOne ? 34 : 29;
  return isOne ? Math.min(32, Math.max(19, pitch * 0.62)) : Math.min(25, Math.max(19, pitch * 0.5));
}

/** Place, plate, lap, gap, and what stays free at the end. */
function cells(isOne: boolean, isDense: boolean): [number, number, number, number, number] {
  if (isOne) return isDense ? [56, 76, 200, 180, 20] : [64, 96, 200, 180, 20];
  return isDense ? [48, 60, 100, 100, 12] : [64, 96, 124, 116, 16];
}

/** Size of the class names. */
export function classType(type: number): number {
  return Math.max(17, type * 0.68);
}
