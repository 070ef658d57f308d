// What the editors know of each type of element.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ElementType, EngineElementType } from '#common/document/format/elementTypes.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayNameKey } from '../../core/texts/overlayName.ts';
import { addTexts } from '../../core/texts/translate.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { engineTypeInfo } from '../../overlays/custom/engine/engineTypes.ts';
import '../editorTexts.ts';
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

/** The built-in overlay that the element draws; none for all others. */
export const overlayOf = (element: GraphicElement): string | undefined =>
  element.type === 'builtinScene' ? element.scene : engineTypeInfo(element.type)?.scene;

/** The name that somebody has given it, else what it says; null: only its type tells. */
export function ownName(element: GraphicElement): string | null {
  const words = element.type === 'text' ? element.text.trim() : '';
  return element.name?.trim() || words || null;
}

/** How lists and messages call the element. */
export function elementName(element: GraphicElement, t: Translate): string {
  return ownName(element) ?? t(labelKeyOf(element));
}

/** The text that says what it is; of a drawing or a built-in overlay which. */
export function labelKeyOf(element: GraphicElement): string {
  if (element.type === 'icon' && typeof element.icon === 'string')
    return `control.builder.icon.${element.icon}`;
  const sceneKey = element.type === 'builtinScene' ? overlayNameKey(element.scene) : null;
  return sceneKey ?? typeInfo(element.type).labelKey;
}
