// What the editors know of each type of element.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ElementType, EngineElementType } from '#common/document/format/elementTypes.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayNameKey } from '../../core/texts/overlayName.ts';
import { addTexts } from '../../core/texts/translate.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { engineTypeInfo } from '../../overlays/custom/engine/engineTypes.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export interface TypeInfo {
  /** The text that names it. */
  readonly labelKey: string;
  readonly icon: IconName;
  /** It grows and shrinks as a whole: stretched it would look wrong, or be no larger. */
  readonly keepsShape?: true;
  /** It fits its own drawing into its frame, whatever its style says. */
  readonly fitsItself?: true;
}

const ownTypes: Readonly<Record<Exclude<ElementType, EngineElementType>, Omit<TypeInfo, 'labelKey'>>> = {
  text: { icon: 'typography' },
  dataText: { icon: 'database' },
  panel: { icon: 'rectangle' },
  image: { icon: 'photo', keepsShape: true },
  progress: { icon: 'gauge' },
  flag: { icon: 'flag' },
  repeater: { icon: 'list-details' },
  carRender: { icon: 'car', keepsShape: true },
  tyre: { icon: 'wheel', keepsShape: true },
  sectors: { icon: 'columns-3' },
  icon: { icon: 'sun', keepsShape: true },
  trackMap: { icon: 'route', keepsShape: true },
  stack: { icon: 'layout-columns' },
  vector: { icon: 'vector', keepsShape: true },
  driverPhoto: { icon: 'user', keepsShape: true },
  chart: { icon: 'chart-line' },
  cameraFrame: { icon: 'video', keepsShape: true },
  nationFlag: { icon: 'world', keepsShape: true },
  ticker: { icon: 'carousel-horizontal' },
  builtinScene: { icon: 'device-tv', fitsItself: true },
};

export function typeInfo(type: ElementType): TypeInfo {
  const overlay = engineTypeInfo(type);
  if (overlay)
    return { labelKey: overlayNameKey(overlay.scene) ?? type, icon: 'device-tv', fitsItself: true };
  return { ...ownTypes[type as keyof typeof ownTypes], labelKey: `control.builder.el.${type}` };
}

/** How lists and messages call the element: its own name, else what it says, else what it is. */
export function elementName(element: GraphicElement, t: Translate): string {
  if (element.name?.trim()) return element.name.trim();
  if (element.type === 'text' && element.text.trim()) return element.text.trim();
  const sceneKey = element.type === 'builtinScene' ? overlayNameKey(element.scene) : null;
  return t(sceneKey ?? typeInfo(element.type).labelKey);
}
