// What "All settings" shows, from top to bottom. A section is there as soon as its line stands here.
import type { ComponentType } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { carsOf } from '../doc/cars.ts';
import { isText } from '../doc/place/textRoles.ts';
import { popupsOf } from '../doc/popupsOf.ts';
import { overlayOf } from '../doc/typeInfo.ts';
import type { Selected } from '../graphic/useSelected.ts';
import { offeredPanels } from '../state/panels.ts';

/**
 * The one list of topics, from which the type below is made. The sections further down don't
 * follow its order: there, those of motion stand before those of style.
 */
export const settingsTopics = ['content', 'style', 'motion', 'visibility', 'document'] as const;
/**
 * A union of the words above, so a section with a misspelt topic doesn't compile. Taking a topic
 * out of the list shows each section that still uses it as an error.
 */
export type SettingsTopic = (typeof settingsTopics)[number];

/**
 * One line of "All settings". `shows` answers from the selection whether it appears, and `load`
 * imports its code only when called, so asking about a section costs no download. Sections don't
 * exclude each other: a tyre selected alone gets "car", "detail" and "tools" from the content, and
 * also those that take any layer, such as "layout" and "rules". A new type of element therefore
 * has to be added to each `only(...)` that should know it.
 */
export interface InspectorSection {
  /**
   * Different for each section, though the type can't enforce it. It isn't the name of the
   * component: "map" and "detail" load the same one for different elements.
   */
  readonly id: string;
  /**
   * Belongs to the section, not to the element: a repeater alone has sections under content,
   * motion and style.
   */
  readonly topic: SettingsTopic;
  /** Hidden in the basic tier. */
  readonly advanced?: true;
  /** Stands above the tools that are used most, too; "whole": only while nothing is selected. */
  readonly essential?: true | 'whole';
  /**
   * With nothing selected the settings are those of the graphic itself: "recipes",
   * "graphicMotion", "place" and "popups" then say yes, and "raceDay" if the options panel is
   * offered. Conditions on layers must therefore turn down an empty selection themselves; `texts`
   * checks the length because `every` is true of an empty list. "raceDay" reads `offeredPanels`
   * when asked, so its answer can change while the selection stays the same.
   */
  readonly shows: (selected: Selected) => boolean;
  /** It reads the rest from `useBuilder`. */
  readonly load: () => Promise<ComponentType>;
}

/** One element alone, of one of these types. */
const only =
  (...types: readonly GraphicElement['type'][]) =>
  ({ elements: [element, ...others] }: Selected): boolean =>
    element !== undefined && others.length === 0 && types.includes(element.type);
/** Any number of them, and nothing else. */
const texts = ({ elements }: Selected) => elements.length > 0 && elements.every(isText);
/** Both have words of their own for when they are empty. */
const list = only('repeater', 'ticker');
/**
 * Exactly one layer, whatever its type. This isn't the opposite of `several`: a stack alone passes
 * both, since it is one layer that holds others.
 */
const single = ({ elements }: Selected) => elements.length === 1;
/**
 * Like `only`, but decided by what `overlayOf` finds instead of a list of types. The element is
 * checked first, so `overlayOf` is never asked about an empty selection. Two sections use this,
 * one under content and one under style, and they come and go together.
 */
const isOverlay = ({ elements: [element, ...others] }: Selected) =>
  element !== undefined && others.length === 0 && overlayOf(element) !== undefined;
/**
 * One layer or more, of any type. "motion" uses it while "graphicMotion" asks for an empty
 * selection, so exactly one of the two shows at a time.
 */
const any = ({ elements }: Selected) => elements.length > 0;
/** Several layers, or a stack: each of one alone has its own setting. */
const holdsCars = ({ elements }: Selected) =>
  (elements.length > 1 || elements[0]?.type === 'stack') && carsOf(elements).length > 0;
/** Of one layer each colour has its place. */
const several = ({ elements }: Selected) => elements.length > 1 || elements[0]?.type === 'stack';
/** The graphic itself can have some; of layers it is told which ones bring them. */
const hasPopups = ({ elements }: Selected) => elements.length === 0 || popupsOf(elements).size > 0;

// biome-ignore format: one section a line
export const inspectorSections: readonly InspectorSection[] = [
  { id: 'text', topic: 'content', essential: true, shows: only('text', 'dataText'), load: () => import('../inspector/TextSection.tsx').then((m) => m.TextSection) },
  { id: 'value', topic: 'content', shows: only('dataText'), load: () => import('../inspector/ValueSection.tsx').then((m) => m.ValueSection) },
  { id: 'languages', topic: 'content', shows: only('text'), load: () => import('../inspector/LanguagesSection.tsx').then((m) => m.LanguagesSection) },
  { id: 'progress', topic: 'content', essential: true, shows: only('progress'), load: () => import('../inspector/ProgressSection.tsx').then((m) => m.ProgressSection) },
  { id: 'image', topic: 'content', essential: true, shows: only('image'), load: () => import('../inspector/ImageSection.tsx').then((m) => m.ImageSection) },
  { id: 'weather', topic: 'content', essential: true, shows: only('icon'), load: () => import('../inspector/WeatherSection.tsx').then((m) => m.WeatherSection) },
  { id: 'flag', topic: 'content', essential: true, shows: only('flag'), load: () => import('../inspector/FlagSection.tsx').then((m) => m.FlagSection) },
  { id: 'car', topic: 'content', essential: true, shows: only('driverPhoto', 'carRender', 'tyre', 'sectors'), load: () => import('../inspector/CarSection.tsx').then((m) => m.CarSection) },
  { id: 'cars', topic: 'content', essential: true, shows: holdsCars, load: () => import('../inspector/CarsSection.tsx').then((m) => m.CarsSection) },
  { id: 'camera', topic: 'content', essential: true, shows: only('cameraFrame'), load: () => import('../appearance/media/MediaSection.tsx').then((m) => m.CameraSection) },
  { id: 'media', topic: 'content', shows: only('driverPhoto', 'cameraFrame', 'carRender'), load: () => import('../appearance/media/MediaSection.tsx').then((m) => m.MediaSection) },
  { id: 'map', topic: 'content', essential: true, shows: only('trackMap'), load: () => import('../appearance/DetailSection.tsx').then((m) => m.DetailSection) },
  { id: 'detail', topic: 'content', shows: only('tyre', 'carRender'), load: () => import('../appearance/DetailSection.tsx').then((m) => m.DetailSection) },
  { id: 'tools', topic: 'content', shows: only('nationFlag', 'tyre', 'sectors', 'carRender', 'chart', 'ticker', 'vector'), load: () => import('./ToolLines.tsx').then((m) => m.OwnTools) },
  { id: 'stack', topic: 'content', shows: only('stack'), load: () => import('../appearance/stacks/StackSection.tsx').then((m) => m.StackSection) },
  { id: 'overlay', topic: 'content', essential: true, shows: isOverlay, load: () => import('../appearance/parts/OverlaySection.tsx').then((m) => m.OverlaySection) },
  { id: 'list', topic: 'content', essential: true, shows: only('repeater'), load: () => import('../lists/ListSourcePicker.tsx').then((m) => m.ListSourcePicker) },
  { id: 'emptyTicker', topic: 'content', shows: only('ticker'), load: () => import('../lists/EmptyWords.tsx').then((m) => m.EmptyWordsSection) },
  { id: 'listLayout', topic: 'content', shows: only('repeater'), load: () => import('../lists/ListLayoutSection.tsx').then((m) => m.ListLayoutSection) },
  { id: 'popout', topic: 'content', shows: only('repeater'), load: () => import('../lists/popout/PopoutSection.tsx').then((m) => m.PopoutSection) },
  { id: 'recipes', topic: 'motion', shows: () => true, load: () => import('../motion/recipes/RecipeSection.tsx').then((m) => m.RecipeSection) },
  { id: 'motion', topic: 'motion', shows: any, load: () => import('../motion/MotionSection.tsx').then((m) => m.MotionSection) },
  { id: 'graphicMotion', topic: 'motion', shows: ({ elements }) => elements.length === 0, load: () => import('../motion/GraphicMotionSection.tsx').then((m) => m.GraphicMotionSection) },
  { id: 'rowMotion', topic: 'motion', shows: only('repeater'), load: () => import('../lists/RowMotionSection.tsx').then((m) => m.RowMotionSection) },
  { id: 'layout', topic: 'style', shows: any, load: () => import('../inspector/LayoutSection.tsx').then((m) => m.LayoutSection) },
  { id: 'colours', topic: 'style', essential: true, shows: several, load: () => import('../brand/graphic/LayerColoursSection.tsx').then((m) => m.LayerColoursSection) },
  { id: 'letters', topic: 'style', shows: (selected) => texts(selected) || list(selected), load: () => import('../appearance/LettersSection.tsx').then((m) => m.LettersSection) },
  { id: 'overlayParts', topic: 'style', shows: isOverlay, load: () => import('../appearance/parts/OverlaySection.tsx').then((m) => m.OverlayPartsSection) },
  { id: 'look', topic: 'style', shows: any, load: () => import('../appearance/LookSection.tsx').then((m) => m.LookSection) },
  { id: 'angle', topic: 'style', advanced: true, shows: any, load: () => import('../appearance/AngleSection.tsx').then((m) => m.AngleSection) },
  { id: 'cut', topic: 'style', advanced: true, shows: any, load: () => import('../appearance/cut/CutSection.tsx').then((m) => m.CutSection) },
  { id: 'effects', topic: 'style', advanced: true, shows: any, load: () => import('../appearance/effects/EffectsSection.tsx').then((m) => m.EffectsSection) },
  { id: 'rules', topic: 'visibility', shows: any, load: () => import('../rules/RulesPanel.tsx').then((m) => m.RulesPanel) },
  { id: 'place', topic: 'document', essential: 'whole', shows: () => true, load: () => import('../elements/GraphicPlaceSection.tsx').then((m) => m.GraphicPlaceSection) },
  { id: 'popups', topic: 'document', essential: true, shows: hasPopups, load: () => import('../popups/PopupsSection.tsx').then((m) => m.PopupsSection) },
  { id: 'raceDay', topic: 'document', essential: 'whole', shows: () => offeredPanels.get().includes('options'), load: () => import('../inspector/RaceDayPointer.tsx').then((m) => m.RaceDayPointer) },
  { id: 'readout', topic: 'document', advanced: true, shows: single, load: () => import('../inspector/ReadoutSection.tsx').then((m) => m.ReadoutSection) },
];
