// Partners' logos and their places on a sting are edited by the form of sponsors, too.
import type { ComponentType } from 'react';
import type { PartnerLogosEditorProps } from '../../forms/sponsors/PartnerLogosEditor.tsx';
import type { PartnerPlacementsEditorProps } from '../../forms/sponsors/PartnerPlacementsEditor.tsx';

type Load<Props> = () => Promise<ComponentType<Props>>;

export const partnerPieces: {
  readonly logos: Load<PartnerLogosEditorProps>;
  readonly placements: Load<PartnerPlacementsEditorProps>;
} = {
  logos: () => import('../../forms/sponsors/PartnerLogosEditor.tsx').then((m) => m.PartnerLogosEditor),
  placements: () =>
    import('../../forms/sponsors/PartnerPlacementsEditor.tsx').then((m) => m.PartnerPlacementsEditor),
};
