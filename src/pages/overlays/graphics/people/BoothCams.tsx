/*
 * Shows a camera tile for each chosen member of the broadcast team, with an optional strap for
 * name and role. Every camera frame reports whether it is online; these reports are gathered here
 * and decide both how a tile is marked and whether the overlay counts as covering part of the
 * picture. Names share one letter size across all tiles, and so do roles, which is why both are
 * measured before the tiles are drawn.
 */
import './people.css';
import './peopleTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { use, useState } from 'react';
import type { CrewMember } from '#common/domain/scene/cameras/crew.ts';
import { crewCamsOf } from '../../../core/cameras/crewCams.ts';
import { RelayCamFrame } from '../../../core/cameras/RelayCamFrame.tsx';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { longestLine } from '../../kit/lettersWide.ts';

/** The commentators, side by side. */
export function BoothCams() {
  useSceneClass('booth-cams-scene');
  const t = useTranslate();
  const entrance = useEntrance('fromBelow');
  const { memberIds, showNames, collapseOffline } = useSceneValue(({ boothCams }) => boothCams, equal);
  // The selector may build a new list each time, so `equal` keeps unchanged members from causing a
  // render.
  const members = useSceneValue(({ broadcastTeam }) => crewCamsOf(broadcastTeam.members, memberIds), equal);
  // By the keys of `keyOf`. Entries of members who have left may remain, since only the keys of
  // present members are looked up.
  const [online, setOnline] = useState<Readonly<Record<string, boolean>>>({});
  // One camera online is enough. Without collapsing, offline tiles keep their room and count as
  // seen too.
  const isSeen = members.some((member, index) => online[keyOf(member, index)]) || !collapseOffline;
  // The count is checked as well, because without collapsing `isSeen` is true even for an empty
  // booth.
  useCoverReport('booth-cams', use(FrameRootContext), members.length > 0 && isSeen);
  // Of a tile without its margins.
  const room = { 2: 248, 3: 314, 4: 225 }[members.length] ?? 348;
  // Side by side all are written as large as the longest one.
  const names = longestLine(members.map(({ name }) => name));
  // Each tile fits its own text as if it were this longest one, so a short role isn't written
  // larger than its neighbour's.
  const roles = longestLine(members.map(({ role }) => role));
  return (
    <AnimatePresence>
      {members.length > 0 && (
        <motion.section
          className="booth"
          data-count={members.length}
          data-collapse={collapseOffline}
          {...entrance}
        >
          {members.map((member, index) => {
            // The same key serves React and the online state, so a report lands with the tile it
            // came from. The state is updated from its previous value, as several cameras may
            // report before the next render.
            const key = keyOf(member, index);
            const { name, role } = member;
            return (
              <div
                key={key}
                className="air-card booth-tile"
                data-online={online[key] ?? false}
                data-slot="tile"
              >
                <RelayCamFrame
                  entry={member.cam}
                  title={t('overlay.boothCams.title')}
                  collapse={collapseOffline}
                  onOnlineChange={(isOnline) => setOnline((before) => ({ ...before, [key]: isOnline }))}
                />
                {showNames && (name.trim() || role.trim()) && (
                  <div className="air-solid booth-strap" data-slot="strap">
                    {name.trim() && (
                      <FittedText text={names} room={room} size={26} className="booth-name" slot="crewName">
                        {name}
                      </FittedText>
                    )}
                    {role.trim() && (
                      <FittedText text={roles} room={room} size={17} slot="crewRole">
                        {role}
                      </FittedText>
                    )}
                  </div>
                )}
              </div>
            );
          })}
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/**
 * A member without an id is known by the place in the row, `n0` for the first. If the order
 * changes, the online state then stays with the place and not with the person.
 */
function keyOf({ id }: CrewMember, index: number): string {
  return id ?? `n${index}`;
}
