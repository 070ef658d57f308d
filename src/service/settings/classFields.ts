// How a league calls and colours its classes, by the simulator's class id.
import { entry, type Field, filledText, map, section } from '#common/domain/scene/section.ts';
import type { ClassLook } from '#common/domain/settings.ts';

const NAME_LENGTH = 200;

const colour = entry((value) =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value) ? value : undefined,
);
const byClass = { keys: (key: string) => /^\d+$/.test(key) };

export const classNames = map(filledText(NAME_LENGTH), byClass);
export const classColors = map(colour, byClass);
export const classLook: Field<ClassLook> = section({ names: classNames, colors: classColors });
