import type { Grid } from '#common/domain/scene/grid.ts';

/** What stands beside a name in the list of the grid. */
export interface LaneParts {
  headshots: boolean;
  showMfr: boolean;
  /** Px for a name. */
  room: number;
}

const PICTURE_PX = 92;
/** Px: in less no name can be read. */
const LEAST_NAME_PX = 130;

/** In a narrow list the pictures give way to the names. */
export function laneParts(
  { panelWidth, headshots, showMfr }: Pick<Grid['lanes'], 'panelWidth' | 'headshots' | 'showMfr'>,
  hasMakes: boolean,
): LaneParts {
  const all = panelWidth / 2 - 48 - 84 - 108 - 24;
  const hasFace = headshots && all - PICTURE_PX >= LEAST_NAME_PX;
  const beside = hasFace ? all - PICTURE_PX : all;
  const hasLogo = showMfr && hasMakes && beside - PICTURE_PX >= LEAST_NAME_PX;
  return { headshots: hasFace, showMfr: hasLogo, room: hasLogo ? beside - PICTURE_PX : beside };
}
