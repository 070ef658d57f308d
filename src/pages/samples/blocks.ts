// What others build with. A new shared building block gets one line here.
import type { ComponentType } from 'react';

/** The page draws a sample with live, empty and extreme data: hooks that read the broadcast give what is chosen. */
export type SampleLoader = () => Promise<ComponentType>;

/**
 * One entry in the lists below: two texts to read and a way to fetch the sample that shows them.
 * The texts are plain strings, so renaming a component elsewhere won't change them or raise a type
 * error here. In the control list the name holds the components themselves, parted by commas or a
 * semicolon; in the air list it is mostly a short title, and the parts stand in the line that says
 * what it is for. Both lists are readonly, so a caller that wants another order or a selection has
 * to make a copy.
 */
export interface KitBlock {
  /** The names to import. */
  readonly name: string;
  /** What it is for, in one line. */
  readonly says: string;
  /**
   * Nothing is imported until this is called, so reading the lists for their texts doesn't pull in
   * the samples. Each loader imports a module and then picks one named export from it, because the
   * promise has to give the component and not the module. Several entries may share a module:
   * Timing.tsx serves both Timing and Entries, and Cards.tsx serves Cards, DriverCards and
   * Battles. The module is evaluated once, so such samples share its top-level values. If the
   * import fails the promise rejects, and that is left to the caller. Renaming an export breaks
   * its loader at type check, unlike the texts.
   */
  readonly load: SampleLoader;
}

/** Of the operator's windows, in `core/ui/`. */
// biome-ignore format: one block a line
export const controlBlocks: readonly KitBlock[] = [
  { name: 'Button, ConfirmButton, CopyButton, FileButton, Group', says: 'Keys that do something; a grave step wants a second press', load: () => import('./control/Buttons.tsx').then((m) => m.Buttons) },
  { name: 'Lamp, CueKey, CornerLamp, TakeBar', says: 'Do viewers see it? The only red in the window', load: () => import('./control/Lamps.tsx').then((m) => m.Lamps) },
  { name: 'TextField, TextArea, SearchField, NumberField, ColourField, Combobox', says: 'Wells that take typing: Enter stores, Escape drops', load: () => import('./control/Fields.tsx').then((m) => m.Fields) },
  { name: 'Select, Segments, Toggle, Check, Radios, Slider, Chip', says: 'Keys that choose', load: () => import('./control/Choices.tsx').then((m) => m.Choices) },
  { name: 'Tabs, Badge, Count, Row, Menu, MenuButton, PanelFloat, OrderList, MoveKeys', says: 'Lists, and what opens beside a key', load: () => import('./control/Lists.tsx').then((m) => m.Lists) },
  { name: 'Table, PersonName', says: 'Rows of cars: columns, widths, menus, groups', load: () => import('./control/Timing.tsx').then((m) => m.Timing) },
  { name: 'Panel, useKeptState; Table to type in', says: 'Comes back as it was left; thousands of rows, sorted, chosen, pasted', load: () => import('./control/Timing.tsx').then((m) => m.Entries) },
  { name: 'LogList, LogRow, LogMark, EffectKey, RuleRow, RuleField, PanelBlock', says: 'Of the race desk: what happened, what a key does, when – then', load: () => import('./control/Desk.tsx').then((m) => m.Desk) },
  { name: 'Line, PanelSection, FoldRow, Fold, Disclosure, NestedSection, SettingsCard, SettingsTiles, LinkRow, PictureTile, ResetKey', says: 'Rows, blocks, cards and tiles of settings', load: () => import('./control/Settings.tsx').then((m) => m.Settings) },
  { name: 'Banner, showToast, Dialog, ConfirmDialog, Empty, Loading', says: 'What the system says', load: () => import('./control/Notices.tsx').then((m) => m.Notices) },
  { name: 'Icon, FilledIcon', says: 'Every drawing by its name', load: () => import('./control/Icons.tsx').then((m) => m.Icons) },
];

/** Of what goes on air, drawn in every theme. */
// biome-ignore format: one block a line
export const airBlocks: readonly KitBlock[] = [
  { name: 'Tower', says: 'air-card, air-head, air-line, air-row in its states, air-plate, air-name, air-num', load: () => import('./air/Tower.tsx').then((m) => m.Tower) },
  { name: 'Cards', says: 'LowerThird, BattleGraphic', load: () => import('./air/Cards.tsx').then((m) => m.Cards) },
  { name: 'DriverCards', says: 'LowerThird in its styles', load: () => import('./air/Cards.tsx').then((m) => m.DriverCards) },
  { name: 'Battles', says: 'BattleCard, OnboardBug, CornerBug', load: () => import('./air/Cards.tsx').then((m) => m.Battles) },
  { name: 'Moments', says: 'FastestLap, FastestSector, LapsLed', load: () => import('./air/Moments.tsx').then((m) => m.Moments) },
  { name: 'HotLaps', says: 'HotLapCards', load: () => import('./air/Moments.tsx').then((m) => m.HotLaps) },
  { name: 'Strips', says: 'HorizontalLeaderboard, DraftPacks', load: () => import('./air/Moments.tsx').then((m) => m.Strips) },
  { name: 'Boards', says: 'TakeoverBoard; Results in its styles, Podium', load: () => import('./air/Boards.tsx').then((m) => m.Boards) },
  { name: 'Signs', says: 'NumberPlate, ClassChip, DriverName, Flag, CarMfrLogo, TyreChip, BrandMark', load: () => import('./air/Signs.tsx').then((m) => m.Signs) },
  { name: 'Readings', says: 'WeatherGlyph, Tachometer, TrackOutline', load: () => import('./air/Readings.tsx').then((m) => m.Readings) },
  { name: 'Ferro', says: 'FerroStatusBar, FerroLowerThird and its parts', load: () => import('./air/Ferro.tsx').then((m) => m.Ferro) },
  { name: 'Norvane', says: 'SeriesMark, NvTopoRings, NvName, NvStopwatchIcon, NvTriangle', load: () => import('./air/Norvane.tsx').then((m) => m.Norvane) },
  { name: 'Careers', says: 'CareerCard in its styles', load: () => import('./air/Careers.tsx').then((m) => m.Careers) },
  { name: 'BladeCard', says: 'A driver as a rake of planes', load: () => import('./air/Blades.tsx').then((m) => m.Blades) },
  { name: 'PylonHeads', says: 'PylonProgressBar, the head of the pylon tower', load: () => import('./air/Pylon.tsx').then((m) => m.PylonHeads) },
  { name: 'PylonWipes', says: 'PylonTakeover: moments of the race over the tower', load: () => import('./air/Pylon.tsx').then((m) => m.PylonWipes) },
  { name: 'PitStops', says: 'StayedOut; StayedOutDocked, PitStopsDocked for the dock of a tower', load: () => import('./air/PitStops.tsx').then((m) => m.PitStops) },
  { name: 'Calls', says: 'air-call, air-say', load: () => import('./air/Calls.tsx').then((m) => m.Calls) },
];
