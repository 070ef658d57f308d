/*
 * Draws the card that presents the broadcast's crew, with cameras, handles and a logo in the booth
 * variant. useShownCrew picks the people, crewRoom turns them into one type size, a width for each
 * name and a number of columns, and Member draws each person with these. What a camera reports
 * travels back up through onCamera into the online map. From there it reaches crewRoom again, so a
 * picture that comes or goes can lay out the whole card anew.
 */
import './people.css';
import './peopleTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, use, useState } from 'react';
import { bareCrewHandle, type CrewMember } from '#common/domain/scene/cameras/crew.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { hasCrewCam } from '../../../core/cameras/crewCams.ts';
import { RelayCamFrame } from '../../../core/cameras/RelayCamFrame.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { OverlayPreviewContext } from '../../../core/frame/OverlayPreviewContext.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { type BoothLogo, resolveBoothLogo } from './boothLogo.ts';
import { crewRoom } from './crewRoom.ts';

/** In parts of the type size: beside a camera, a name whose letters would be narrower takes two lines. */
const LEAST_LETTER = 0.3;

/**
 * Used when the card must be seen but no member has a name or a role. They carry no id, so keyOf
 * builds their keys from role, name and index.
 */
const samples: readonly CrewMember[] = [
  { role: 'Commentary', name: 'Edda Varnholt', handle: 'eddavarnholt' },
  { role: 'Analyst', name: 'Tomas Reyk', handle: 'reyk_on_air' },
  { role: 'Pit Lane', name: 'Lina Ostrova', handle: 'linaostrova' },
];

/** Who speaks to the viewers. */
export function BroadcastTeam() {
  useSceneClass('broadcast-team-scene');
  const t = useTranslate();
  const entrance = useEntrance('card');
  const { heading, variant, logo } = useSceneValue(({ broadcastTeam }) => broadcastTeam, equal);
  // resolveBoothLogo builds a new object whenever there is a logo, so only a comparison by content
  // can tell that nothing has changed.
  const boothLogo = useSceneValue(({ partners }) => resolveBoothLogo({ variant, logo }, partners), equal);
  const crew = useShownCrew();
  // By the keys of keyOf. A missing entry counts as offline, and entries of members who have left
  // do no harm, since only the shown crew is looked up.
  const [online, setOnline] = useState<Readonly<Record<string, boolean>>>({});
  const title = heading.trim() || t('overlay.broadcastTeam.heading');
  // One camera with a picture narrows the room of all. In the booth, four members stand in four
  // columns with 680 / 4 - 24 = 146 px for a name at most. With a camera 108 px more go beside
  // each name, and only floor(680 / (132 + 85)) = 3 columns fit.
  const { size, rooms, columns } = crewRoom(variant, crew, {
    heading: title,
    hasCameras: crew.some((member, index) => hasCrewCam(member) && online[keyOf(member, index)]),
  });
  return (
    <AnimatePresence>
      {crew.length > 0 && (
        <motion.section
          className={variant === 'cards' ? 'crew' : 'air-card crew'}
          style={columns === null ? undefined : ({ '--columns': columns } as Record<string, number>)}
          data-variant={variant}
          data-slot="strip"
          {...entrance}
        >
          <FrameCover overlay="broadcast-team" />
          {boothLogo && <Logo logo={boothLogo} />}
          <header
            className={`air-head air-say people-head${variant === 'cards' ? ' air-card' : ''}`}
            data-slot="header"
          >
            {title}
          </header>
          <ul className={variant === 'cards' ? 'crew-rows' : 'air-solid crew-rows'} data-slot="rowArea">
            {crew.map((member, index) => (
              <Member
                key={keyOf(member, index)}
                member={member}
                room={rooms[index] ?? 0}
                size={size}
                isBooth={variant === 'booth'}
                isCard={variant === 'cards'}
                onCamera={(isOnline) =>
                  setOnline((before) => ({ ...before, [keyOf(member, index)]: isOnline }))
                }
              />
            ))}
          </ul>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/**
 * The list, the writes to the online map and the lookup for hasCameras must all use this key, or a
 * camera's report is never found.
 */
function keyOf({ id, role, name }: CrewMember, index: number): string {
  // The index keeps two members without id apart when role and name are the same. The price is
  // that such a member gets a new key, and so a new element, when it moves.
  return id ?? `${role} ${name} ${index}`;
}

/** In previews the card shows whether it is switched on; where it must be seen, there is always somebody. */
function useShownCrew(): readonly CrewMember[] {
  const isPreview = use(OverlayPreviewContext);
  const isForced = useForcedShow();
  const isOn = useSceneValue((config) => isOverlayOn(config, 'broadcast-team'));
  const members = useSceneValue(({ broadcastTeam }) => broadcastTeam.members);
  // Blanks count as nothing, and a handle alone doesn't put anybody on the card. Later indexes
  // count the people left here, not the configured ones.
  const crew = members.filter(({ role, name }) => role.trim() || name.trim());
  // Outside previews the switch isn't consulted here, and a forced show outranks it. The return
  // comes after all hooks, because React needs them in the same order at every render.
  if (isPreview && !isForced && !isOn) return [];
  return isForced && crew.length === 0 ? samples : crew;
}

function Logo({ logo }: { logo: BoothLogo }) {
  if (logo.kind === 'league') {
    return (
      <div className="air-solid crew-logo">
        <BrandMark alt="" />
      </div>
    );
  }
  const { logo: source, knockout, scale } = logo.mark;
  // The scale variable is set only where it differs from 1. A mark without a picture hands its
  // empty source on unresolved.
  return (
    <div className="air-solid crew-logo">
      <Picture
        sources={[source && resolveMediaPath(source)]}
        className={knockout ? 'is-knockout' : undefined}
        style={scale === 1 ? undefined : ({ '--bt-logo-scale': scale } as CSSProperties)}
      />
    </div>
  );
}

interface MemberProps {
  member: CrewMember;
  /** For the name, px. */
  room: number;
  /**
   * Type size in px, the same for the whole crew.
   */
  size: number;
  isBooth: boolean;
  isCard: boolean;
  /** Its camera has a picture, or has none any more. */
  onCamera: (isOnline: boolean) => void;
}

function Member({ member, room, size, isBooth, isCard, onCamera }: MemberProps) {
  const { name, role } = member;
  // An empty handle drops its line below, so only the booth shows handles.
  const handle = isBooth ? bareCrewHandle(member.handle) : '';
  // With three members and a camera online, a name has 680 / 3 - 132 = 94.7 px. Fourteen letters
  // would get 6.8 px each, less than 25 * 0.3 = 7.5, and take two lines; twelve get 7.9 and go to
  // DriverName. The check for a blank name comes first, so the length is never zero in the
  // division.
  return (
    <li className={isCard ? 'air-card air-solid crew-member' : 'crew-member'} data-slot="row">
      {isBooth && hasCrewCam(member) && <Camera member={member} onChange={onCamera} />}
      {name.trim() &&
        (isBooth && room / name.length < size * LEAST_LETTER ? (
          <FittedText text={name} room={room} lines={2} size={size} className="crew-name" slot="crewName" />
        ) : (
          <DriverName name={name} room={room} size={size} slot="crewName" list="crew" />
        ))}
      {role.trim() && (
        <span className="air-say" data-slot="crewRole">
          {role}
        </span>
      )}
      {handle && <FittedText text={`@${handle}`} room={room} />}
    </li>
  );
}

function Camera({ member, onChange }: { member: CrewMember; onChange: MemberProps['onCamera'] }) {
  const t = useTranslate();
  const [isOnline, setOnline] = useState(false);
  return (
    <div className="crew-cam" data-online={isOnline}>
      <RelayCamFrame
        entry={member.cam}
        title={t('overlay.boothCams.title')}
        collapse
        onOnlineChange={(now) => {
          // The own state marks this box, the parent's copy decides the room for names, so both
          // have to change together.
          setOnline(now);
          onChange(now);
        }}
      />
    </div>
  );
}
