/*
 * Joins what is known of each driver into one entry: name on air, profile, camera state, roster
 * texts and sponsor. The standings, the roster and the scene's cameras go through driverRows,
 * which settles who is in the list and in what order, and each row is then filled up by its
 * custId. All hooks run first and the joining happens in one memo, so a new source must also be
 * named among the memo's dependencies, or the list would go stale.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { impressionSessionKey } from '#common/race/sessionKeys.ts';
import { localCamWord, useLocalCamStatus } from '../../../../core/cameras/localCams.ts';
import { profileOf, useDriverProfiles } from '../../../../core/drivers/driverProfiles.ts';
import { type DriverSponsorPick, driverSponsor } from '../../../../core/drivers/driverSponsor.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { shownName } from '../../../../core/ui/named.ts';
import { rosterRows, useRosterCsv } from '../../../../settings/roster/rosterCsv.ts';
import { useCamProbes } from '../../readiness/camProbes.ts';
import { camState } from './CamMark.tsx';
import { driverRows, onAirName } from './driverRows.ts';

/**
 * Taken from the hook's result, so a field added there reaches the users of this type without a
 * second declaration.
 */
export type DriverEntry = ReturnType<typeof useDriverTable>[number];

/** All that the list tells of each driver. Their times don't matter: it rests while they drive. */
export function useDriverTable() {
  // Positions and times are left out of the pick, and the rest is compared by content. A fresh but
  // equal array would otherwise rebuild the whole table with the standings.
  const cars = useTopic(
    'standings',
    (standings) =>
      standings.cars.map(({ custId, driverName, carNumber, classColor }) => ({
        custId,
        driverName,
        carNumber,
        classColor,
      })),
    equal,
  );
  const csv = useRosterCsv();
  const profiles = useDriverProfiles();
  const cams = useSceneValue((config) => config.driverCams);
  const driverSponsors = useSceneValue((config) => config.driverSponsors);
  const partners = useSceneValue((config) => config.partners);
  const sponsors = useSceneValue((config) => config.sponsors);
  const championshipId = useTopic('championship', (championship) => championship.championshipId) ?? null;
  const sessionKey =
    useTopic('session', ({ subSessionId, sessionNum }) => impressionSessionKey(subSessionId, sessionNum)) ??
    '';
  const t = useTranslate();
  const probeOf = useCamProbes();
  // The argument is true once at least one camera link has the source 'local'; without cameras it
  // is false.
  const { status: usb } = useLocalCamStatus(
    Object.values(cams ?? {}).some((link) => link.source === 'local'),
  );
  return useMemo(() => {
    const roster = rosterRows(csv);
    // Looked up by id for the name and team, because driverRows gives back neither the team nor
    // which source a row came from.
    const listed = new Map(roster.map((row) => [row.custId, row]));
    return driverRows(cars ?? [], roster, cams).map((row) => {
      const { custId } = row;
      const profile = profileOf(profiles, custId);
      // The record has string keys; the number is turned into one by the lookup. Drivers without a
      // camera get undefined, which camState is given as it is.
      const link = cams?.[custId];
      const inRoster = listed.get(custId);
      return {
        ...row,
        profile,
        link,
        roster: { displayName: inRoster?.displayName ?? '', team: inRoster?.team ?? '' },
        onAir: onAirName(row, profile, inRoster?.displayName),
        cam: camState(link, link && probeOf(link), localCamWord(usb, custId, link?.local)),
        sponsor: sponsorText(
          driverSponsor(custId, {
            championshipId,
            sessionKey,
            profile,
            config: { driverSponsors, partners, sponsors },
          }),
          partners,
          t,
        ),
      };
    });
  }, [
    cars,
    csv,
    profiles,
    cams,
    usb,
    probeOf,
    championshipId,
    sessionKey,
    driverSponsors,
    partners,
    sponsors,
    t,
  ]);
}

/** "" for nobody; the broadcast's own pictures belong to no driver. */
function sponsorText(pick: DriverSponsorPick | null, all: readonly Partner[], t: Translate): string {
  // A text pick is shown as it stands, partners go by their names, and null or another kind gives
  // "".
  if (pick?.kind === 'text') return pick.text;
  if (pick?.kind !== 'partners') return '';
  const nameOf = (id: string) => shownName(t, all.find((partner) => partner.id === id)?.name ?? '');
  // Several partners become one text, such as "A, B". An id that is no longer among the partners
  // is passed on as an empty name.
  return pick.partners.map(({ partnerId }) => nameOf(partnerId)).join(', ');
}
