/*
 * Edits two things about the booth: which partner's logo it carries and the handle under which
 * each crew member appears. The first row writes to the broadcastTeam section directly. The handle
 * rows go through useCrew, which supplies the members and replaces one at a time. Both read the
 * scene afresh on render, so they keep no copy of the values.
 */
import { bareCrewHandle } from '#common/domain/scene/cameras/crew.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { resolveBoothLogo } from '../../overlays/graphics/people/boothLogo.ts';
import { PartnerSelect } from '../kit/PartnerSelect.tsx';
import { crewName, useCrew } from './useCrew.ts';
import '../../core/texts/forms/formTexts.ts';
import './cameraFormTexts.ts';

/** Whose logo stands in the booth. */
export function BoothPartnerRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // The whole logo is needed, as onChange spreads it and swaps the partnerId; its other fields,
  // such as source, would otherwise be left out of what is sent.
  const { logo, variant } = useSceneValue((config) => config.broadcastTeam);
  const partners = useSceneValue((config) => config.partners);
  // The warning needs all three: partners exist, one is chosen, and still no logo comes out. With
  // no partners at all the note about that appears instead.
  const hasLogo = resolveBoothLogo({ variant, logo }, partners) !== null;
  return (
    <>
      <Line
        label={t('control.broadcastTeam.booth.partner')}
        tip={t('control.broadcastTeam.booth.partnerNote')}
      >
        <PartnerSelect
          value={logo.partnerId}
          noneLabel={t('control.broadcastTeam.booth.partnerNone')}
          onChange={(partnerId) => setters.setBroadcastTeam({ logo: { ...logo, partnerId } })}
        />
      </Line>
      {partners.length === 0 && <p className="form-note">{t('control.broadcast.sponsors.noPartners')}</p>}
      {partners.length > 0 && logo.partnerId && !hasLogo && (
        <p className="form-note warn">{t('control.broadcastTeam.booth.partnerMissing')}</p>
      )}
    </>
  );
}

export function CrewHandleRows() {
  const t = useTranslate();
  const { members, replace } = useCrew();
  if (members.length === 0) return <p className="form-note">{t('control.broadcastTeam.empty')}</p>;
  // A member without an id gets a key from position and name, so renaming or moving such a member
  // gives the field a fresh start.
  return members.map((member, index) => {
    const name = crewName(member);
    // Takes the handle out so that an emptied field stores a member without the key, not one with
    // an empty handle.
    const { handle: stored, ...rest } = member;
    const shown = bareCrewHandle(stored);
    return (
      <Line key={member.id ?? `${index} ${name}`} label={name}>
        <TextField
          label={t('control.broadcastTeam.booth.handleFor', { name })}
          placeholder={t('control.broadcastTeam.booth.handlePh')}
          value={shown}
          onCommit={(text) => {
            const handle = bareCrewHandle(text);
            // Both sides have been through bareCrewHandle, so a text that differs only in what it
            // strips counts as unchanged: it returns true and stores nothing. Otherwise the answer
            // of replace tells the field whether it worked.
            return handle === shown || replace(member, handle ? { ...rest, handle } : rest);
          }}
        />
      </Line>
    );
  });
}
