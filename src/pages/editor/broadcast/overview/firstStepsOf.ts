import type { CustomTheme } from '../../state/look.ts';

interface Step {
  readonly id: 'name' | 'colours' | 'brand' | 'scenes' | 'publish';
  readonly isDone: boolean;
}

export function firstSteps(look: CustomTheme, isPublished: boolean): readonly Step[] {
  const { colors = {}, brand, sceneStyles = {}, sceneOverrides = {} } = look;
  const hasOwnScenes = Object.keys(sceneStyles).length > 0 || Object.values(sceneOverrides).some(Boolean);
  return [
    { id: 'name', isDone: hasOwnName(look) },
    { id: 'colours', isDone: Object.values(colors).some(Boolean) },
    { id: 'brand', isDone: Boolean(brand?.leagueLogo || brand?.leagueName || brand?.teamName) },
    { id: 'scenes', isDone: hasOwnScenes },
    { id: 'publish', isDone: isPublished },
  ];
}

/** A new look is called like what it was made from, with a number where that name is taken. */
function hasOwnName({ name, derivedFrom }: CustomTheme): boolean {
  const given = name.trim().replace(/ \d{1,3}$/, '');
  return given !== '' && given !== derivedFrom?.sourceName;
}
