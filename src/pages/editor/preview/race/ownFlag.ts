import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type SimFlag, simFlags } from '#common/domain/enums.ts';
import { type Race, withLiveData } from './field.ts';

type Graphic = Pick<GraphicDoc, 'elements'>;

/** Under a flag for which all of the graphic waits. */
export function withOwnFlag(race: Race, graphic: Graphic): Race {
  const flags = flagsOf(graphic);
  const isOut = flags.some((flag) => flag === race.liveData?.flag);
  return flags[0] && !isOut ? withLiveData(race, { flag: flags[0] }) : race;
}

/** Without one of them it would be empty; none for a graphic that shows something whatever flag is out. */
function flagsOf({ elements }: Graphic): readonly SimFlag[] {
  const flags = elements.filter(({ off }) => !off).map(flagOf);
  const known = flags.filter((flag) => flag !== null);
  return known.length === flags.length ? known : [];
}

/** For which the element waits. */
export function flagOf({ visible }: GraphicElement): SimFlag | null {
  const test = visible?.all.find(
    ({ binding, op }) => binding.scope === 'session' && binding.field === 'flag' && op === 'eq',
  );
  return simFlags.find((flag) => flag === test?.value) ?? null;
}
