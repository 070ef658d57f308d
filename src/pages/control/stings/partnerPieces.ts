// Partners' logos and their places on a sting are edited by the form of sponsors, too.
import type { ComponentType } from 'react';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { PartnerPlacement } from '#common/domain/scene/stings/placement.ts';

export interface PartnerLogosEditorProps {
  readonly partners: readonly Partner[];
  /** How often each has been on air in this session. */
  readonly impressions: Readonly<Record<string, number>>;
  readonly onChange: (partners: Partner[]) => void;
}

export interface PartnerPlacementsEditorProps {
  readonly partners: readonly Partner[];
  readonly value: readonly PartnerPlacement[];
  readonly onChange: (value: PartnerPlacement[]) => void;
}

type Load<Props> = () => Promise<ComponentType<Props>>;

export const partnerPieces: {
  readonly logos: Load<PartnerLogosEditorProps>;
  readonly placements: Load<PartnerPlacementsEditorProps>;
} = {
  logos: () =>
    import('../../settings/forms/sponsors/PartnerLogosEditor.tsx').then((m) => m.PartnerLogosEditor),
  placements: () =>
    import('../../settings/forms/sponsors/PartnerPlacementsEditor.tsx').then(
      (m) => m.PartnerPlacementsEditor,
    ),
};
