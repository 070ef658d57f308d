/*
 * Lists the rows of the sponsor forms: a short list for the strap, and a longer one that starts
 * with the same rows and adds the library, the broadcast's and the event's sponsors, and how a
 * driver's sponsors take turns. The rows take their values from the scene config and write through
 * its setters. Importing the texts is needed for its effect alone, as it registers the words
 * behind the keys.
 */
import { driverSponsors } from '#common/domain/scene/partners/driverSponsors.ts';
import { sponsors } from '#common/domain/scene/partners/sponsors.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { BroadcastSponsorsSettings, EventSponsorsSettings } from './DriverSponsorsSettings.tsx';
import { SponsorImages } from './SponsorImages.tsx';
import { SponsorLibrarySettings } from './SponsorLibrarySettings.tsx';
import './sponsorFormTexts.ts';

const rows = sectionRows(
  sponsors,
  (config) => config.sponsors,
  (part, { setSponsors }) => setSponsors(part),
);

/** The strap itself. */
export const sponsorStrapRows: readonly FormRow[] = [
  { kind: 'own', Content: SponsorImages },
  { kind: 'note', textKey: 'control.ovf.sponsor.note' },
  rows.check('bare', 'control.ovf.sponsor.bare'),
  { kind: 'own', Content: () => StudioApplyRow({ section: 'sponsors' }) },
];

/** All but the quick settings: switch, time and change. */
export const sponsorsRows = (read: () => SceneConfig): readonly FormRow[] => [
  ...sponsorStrapRows,
  { kind: 'head', textKey: 'control.stings.partners.title' },
  { kind: 'own', Content: SponsorLibrarySettings },
  { kind: 'head', textKey: 'control.broadcast.sponsors.head' },
  { kind: 'own', Content: () => BroadcastSponsorsSettings({}) },
  { kind: 'own', Content: () => EventSponsorsSettings({}) },
  ...turnRows(read),
];

/** How a driver's sponsors share their place. */
function turnRows(read: () => SceneConfig): readonly FormRow[] {
  // The rotation lies one level below its section, so a write spreads the stored rotation under
  // the changed field: a new mode goes out together with the present intervalMs. Calling read
  // inside the writer takes the values of that moment, not those from when the rows were built.
  const turns = sectionRows(
    driverSponsors.fields.rotation,
    (config) => config.driverSponsors.rotation,
    (part, { setDriverSponsors }) =>
      setDriverSponsors({ rotation: { ...read().driverSponsors.rotation, ...part } }),
  );
  return [
    turns.select('mode', 'control.broadcast.sponsors.several', 'control.broadcast.sponsors.several.'),
    turns.stepper('intervalMs', 'control.broadcast.sponsors.each', {
      as: 'seconds',
      // The time for each one matters only while they rotate, so the row is hidden in the other
      // modes.
      show: (config) => config.driverSponsors.rotation.mode === 'rotate',
    }),
  ];
}
