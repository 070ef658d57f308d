// The navigation of the control window as it comes, with the panels that its views show.
import { type IconName, navIconSet } from '../../core/ui/icons.ts';

/**
 * One entry of the navigation. `labelKey` is the key of a text and not the text itself, and `id`
 * is what the operator's list of hidden views is matched against.
 */
export interface Section {
  readonly id: string;
  readonly labelKey: string;
  readonly icon: IconName;
}

/**
 * The order of groups matters beyond looks: `shownSections` appends the panels that the operator
 * has added to the first one.
 */
export interface SectionGroup {
  readonly labelKey: string;
  readonly items: readonly Section[];
}

/**
 * Takes the icon by its key in `navIconSet`, so an unknown name fails the type check. The key
 * needn't match the id: "preview" uses the icon "program".
 */
const section = (id: string, labelKey: string, icon: keyof typeof navIconSet): Section => ({
  id,
  labelKey,
  icon: navIconSet[icon],
});

// biome-ignore format: one section a line
export const SECTIONS: readonly SectionGroup[] = [
  {
    labelKey: 'control.section.group.broadcast',
    items: [
      section('live', 'control.section.live', 'live'),
      section('preview', 'control.section.preview', 'program'),
      section('timing', 'control.section.timing', 'live-timing'),
      section('overlays', 'control.dock.panel.overlays', 'overlays'),
      section('camera', 'control.dock.panel.camera', 'camera'),
      section('auto-director', 'control.dock.panel.autoDirector', 'auto-director'),
      section('auto-race-control', 'control.dock.panel.autoRaceControl', 'auto-race-control'),
      section('incidents', 'control.section.incidents', 'incident-log'),
      section('cloud', 'control.dock.panel.cloudTiming', 'cloud-timing'),
      section('race-report', 'control.settings.nav.raceReport', 'race-report'),
      section('theme-editor', 'control.dock.panel.themeEditor', 'overlays'),
      section('jask-studio', 'control.jask.nav', 'jask'),
      section('norvane-studio', 'control.nv.nav', 'norvane'),
    ],
  },
  {
    labelKey: 'control.section.group.app',
    items: [
      section('settings', 'control.section.settings', 'settings'),
      section('account', 'control.section.account', 'account'),
      section('help', 'control.section.help', 'help'),
    ],
  },
];

/**
 * Holds only sections whose panel has another id. A new section needs an entry here just when the
 * two differ, or its panel won't be found.
 */
const panelsOfSections: Readonly<Record<string, string | undefined>> = {
  preview: 'program',
  timing: 'live-timing',
  incidents: 'incident-log',
  cloud: 'cloud-timing',
};

/** The panel that a section shows; most have the section's own id. */
export function panelOfSection(id: string): string {
  // "preview" gives "program", while "camera" has no entry and comes back as it is. So does an
  // unknown id: the result isn't proof that such a panel exists.
  return panelsOfSections[id] ?? id;
}
