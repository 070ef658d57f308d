// What a graphic needs of the race and of the operator before it has anything to tell.
import type { GraphicDesign } from '#common/document/format/document.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { typeInfo } from '../doc/typeInfo.ts';

/** In the order in which cards name them. */
const needNames = [
  'race',
  'drivers',
  'camera',
  'telemetry',
  'branding',
  'settings',
  'events',
  'championship',
] as const;
type Need = (typeof needNames)[number];

export interface TemplateNeeds {
  readonly inputs: readonly Need[];
  /** It has built-in overlays in it. */
  readonly builtInGraphics: boolean;
}

const needOfScope: Readonly<Record<string, Need | undefined>> = {
  session: 'race',
  car: 'drivers',
  director: 'camera',
  focusedTelemetry: 'telemetry',
  brand: 'branding',
  config: 'settings',
  trigger: 'events',
  championship: 'championship',
};

/** Of selectors, lists and elements. */
const needOfType: Readonly<Record<string, Need | undefined>> = {
  focused: 'camera',
  focusedAhead: 'camera',
  focusedBehind: 'camera',
  repeater: 'drivers',
  championshipStandings: 'championship',
};

/** What is switched off needs nothing. */
export function templateNeeds(design: GraphicDesign): TemplateNeeds {
  const inputs = new Set<Need | undefined>();
  let builtInGraphics = false;
  const visit = (part: unknown): void => {
    if (Array.isArray(part)) for (const item of part) visit(item);
    if (!isRecord(part)) return;
    const { type, id, off, scope, field, source } = part;
    if (typeof type === 'string') {
      if (off === true && typeof id === 'string') return;
      inputs.add(needOfType[type]);
      if (typeInfo(type as ElementType).fitsItself) {
        builtInGraphics = true;
        inputs.add(type === 'seriesLogo' ? 'branding' : 'race');
      }
    }
    if (typeof field === 'string' && typeof scope === 'string') inputs.add(needOfScope[scope]);
    if (typeof source === 'string' && source.startsWith('brand:')) inputs.add('branding');
    for (const member of Object.values(part)) visit(member);
  };
  visit(design);
  return { inputs: needNames.filter((need) => inputs.has(need)), builtInGraphics };
}
