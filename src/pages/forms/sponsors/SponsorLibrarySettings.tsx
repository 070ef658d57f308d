/*
 * Connects the partner editor to the scene config: partners and their impression counts are read
 * from it, and each edited list goes straight back through the setter for partners.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { PartnerLogosEditor } from './PartnerLogosEditor.tsx';

/** All partners of the broadcast, whom other settings name. */
export function SponsorLibrarySettings() {
  const { setters } = useSceneControls();
  const partners = useSceneValue((config) => config.partners);
  const impressions = useSceneValue((config) => config.partnerImpressions);
  return <PartnerLogosEditor partners={partners} impressions={impressions} onChange={setters.setPartners} />;
}
