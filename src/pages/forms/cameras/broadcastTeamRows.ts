/*
 * Builds the form rows for the broadcast team: the crew list, heading and layout, plus the rows
 * that matter only for the booth. Rows for plain fields come from builders bound to the section or
 * to its logo, and the lists of people are components of their own. The rows come from a function
 * because changing the logo needs the current config at that moment.
 */
import { broadcastTeam } from '#common/domain/scene/cameras/crew.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { BoothPartnerRow, CrewHandleRows } from './BoothRows.tsx';
import { CrewCamRows } from './CrewCamRows.tsx';
import { CrewListSettings } from './CrewListSettings.tsx';
import '../../core/texts/graphics/graphicsTexts.ts';
import './cameraFormTexts.ts';

const team = sectionRows(
  broadcastTeam,
  (config) => config.broadcastTeam,
  (part, { setBroadcastTeam }) => setBroadcastTeam(part),
);

const isBooth = (config: SceneConfig) => config.broadcastTeam.variant === 'booth';

/**
 * A function and not a finished config: it is called on each logo change, so the merge starts from
 * the logo of that moment and not from the one at building time.
 */
export function broadcastTeamRows(read: () => SceneConfig): readonly FormRow[] {
  const logo = sectionRows(
    broadcastTeam.fields.logo,
    (config) => config.broadcastTeam.logo,
    (part, { setBroadcastTeam }) => setBroadcastTeam({ logo: { ...read().broadcastTeam.logo, ...part } }),
  );
  return [
    { kind: 'own', Content: CrewListSettings },
    team.text('heading', 'control.broadcastTeam.heading', {
      placeholderKey: 'overlay.broadcastTeam.heading',
      tipKey: 'control.broadcastTeam.headingHint',
    }),
    team.select('variant', 'control.broadcastTeam.layout', 'control.broadcastTeam.variant.', {
      unused: isReplaced,
    }),
    ...showWhen(isBooth, [
      { kind: 'head', textKey: 'control.broadcastTeam.booth.head' },
      logo.select('source', 'control.broadcastTeam.booth.logo', 'control.broadcastTeam.booth.logo.'),
      {
        kind: 'own',
        Content: BoothPartnerRow,
        // Choosing a partner makes sense only when the logo is a partner's, and this applies on
        // top of the booth condition around it.
        show: (config) => config.broadcastTeam.logo.source === 'partner',
      },
      { kind: 'head', textKey: 'control.broadcastTeam.booth.handles' },
      { kind: 'note', textKey: 'control.broadcastTeam.booth.handlesNote' },
      { kind: 'own', Content: CrewHandleRows },
      ...crewCamRows,
    ]),
  ];
}

/**
 * Shared with the booth cameras form. broadcastTeamRows reads this const when called, so it
 * mustn't be called before this module has finished loading.
 */
export const crewCamRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.broadcastTeam.cams.head' },
  { kind: 'note', textKey: 'control.broadcastTeam.cams.note' },
  { kind: 'own', Content: CrewCamRows },
];
