/*
 * Lists the crew with a camera link for each member and a preview that can be opened. CrewCamRows
 * takes the members from useCrew, and each CrewCam turns a changed link into a whole new member
 * for replace to store. With no members a note stands in for the list.
 */
import { useState } from 'react';
import type { CrewMember } from '#common/domain/scene/cameras/crew.ts';
import { camViewLink } from '../../core/cameras/camViewLink.ts';
import { RelayCamFrame } from '../../core/cameras/RelayCamFrame.tsx';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CamLinkRows } from './CamLinkRows.tsx';
import { crewName, useCrew } from './useCrew.ts';
import '../../core/texts/graphics/graphicsTexts.ts';
import './cameraFormTexts.ts';

const PREVIEW_PX = 220;

/** The cameras of the people behind the broadcast. */
export function CrewCamRows() {
  const t = useTranslate();
  const { members, replace } = useCrew();
  if (members.length === 0) return <p className="form-note">{t('control.broadcastTeam.cams.empty')}</p>;
  return members.map((member, index) => (
    <CrewCam
      key={member.id ?? `${index} ${crewName(member)}`}
      member={member}
      onChange={(next) => replace(member, next)}
    />
  ));
}

interface Props {
  /**
   * Handed back whole on a change, so that replace can swap the old member for the new one.
   */
  member: CrewMember;
  onChange: (member: CrewMember) => boolean;
}

function CrewCam({ member, onChange }: Props) {
  const t = useTranslate();
  // Each member has its own switch, so several previews can be open at once. It stays on when the
  // link goes, and the preview returns with the next link that can be viewed.
  const [isSeen, setSeen] = useState(false);
  // Without cam, rest is the member to store when the link is cleared; the key disappears instead
  // of holding null.
  const { cam, ...rest } = member;
  const canPreview = camViewLink(cam) !== null;
  return (
    <div>
      <CamLinkRows
        label={crewName(member)}
        link={cam}
        onChange={(next) => onChange(next ? { ...rest, cam: next } : rest)}
      >
        {canPreview && (
          <Button size="s" on={isSeen} aria-pressed={isSeen} onClick={() => setSeen(!isSeen)}>
            {t('control.broadcastTeam.cams.preview')}
          </Button>
        )}
      </CamLinkRows>
      {isSeen && canPreview && (
        <RelayCamFrame entry={cam} widthPx={PREVIEW_PX} title={t('overlay.boothCams.title')} />
      )}
    </div>
  );
}
