/*
 * Lays out what is known about one driver: identity, live figures, and cards for background,
 * career, social networks and notes. Live data follows the car, while profile, career and notes
 * are looked up by the driver's `custId`, so a driver change in the same car exchanges them. Cards
 * without content are left out, except the notes, which are always there to write in. The sheet
 * stores nothing about the driver; the parent decides whose car is shown and is told when writing
 * begins or ends.
 */
import { type CSSProperties, useState } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type {
  CareerEntry,
  DriverContext,
  DriverProfile,
  StandingsCar,
} from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { stopCount } from '#common/race/stopCount.ts';
import {
  profileOf,
  socialLinks,
  socialNetworks,
  useDriverProfiles,
} from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { flagImageUrl } from '../../../core/logos/flagImage.ts';
import { formatFixed } from '../../../core/texts/locale.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { LastLap } from '../../../overlays/kit/LastLap.tsx';
import { cellText, type DriverRow } from '../table/driverRows.ts';
import { Card } from './Card.tsx';
import { NotesCard } from './NotesCard.tsx';
import type { LeagueNotes } from './useLeagueNotes.ts';

interface Props {
  car: StandingsCar;
  /** What the live timing says of it. */
  row: DriverRow;
  /**
   * Loaded by the parent and only passed through, so it outlives a change of car.
   */
  notes: LeagueNotes;
  /** The driver whose note is being written: another one may have taken over his car. */
  writingOf: StandingsCar | null;
  onWriting: (isWriting: boolean) => void;
}

export function DriverSheet({ car, row, notes, writingOf, onWriting }: Props) {
  const profile = profileOf(useDriverProfiles(), car.custId);
  const context = useTopic('session', ({ driverContext }) => driverContext?.[car.custId]);
  // While a note is being written, the notes card keeps the driver it began with and the rest of
  // the sheet follows the car. If driver 10 hands the car to driver 20 mid-sentence, the sheet
  // shows 20, but the note stays with 10. His name is passed along only in that case.
  return (
    <div className="cm-sheet">
      <Identity car={car} profile={profile} />
      <LiveNumbers car={car} row={row} />
      <div className="cm-cards">
        {profile && <About profile={profile} />}
        {context && <Career context={context} />}
        {profile && <Socials profile={profile} />}
        <NotesCard
          notes={notes}
          custId={(writingOf ?? car).custId}
          name={writingOf && writingOf.custId !== car.custId ? writingOf.driverName : undefined}
          onWriting={onWriting}
        />
      </div>
    </div>
  );
}

function Identity({ car, profile }: { car: StandingsCar; profile: DriverProfile | null }) {
  const photo = headshotUrl(car.custId, profile?.photoHash);
  // The country from the standings goes before the one in the profile. The flag and its text both
  // use this value, so they can't disagree.
  const country = car.country ?? profile?.nationality;
  const flag = flagImageUrl(country);
  // A class name counts only if it has a letter or digit of some script; blanks or a lone dash get
  // no chip. The `u` flag is required for `\p{…}`.
  const hasClassName = /\p{L}|\p{N}/u.test(car.className);
  return (
    <header className="cm-identity">
      {photo && <Photo key={photo} src={photo} />}
      <div>
        <h1>{car.driverName}</h1>
        {profile?.pronunciation && <p className="ui-soft">{profile.pronunciation}</p>}
        <div className="cm-chips">
          {flag && <img className="cm-flag" src={flag} alt={country ?? ''} title={country ?? ''} />}
          {hasClassName && (
            <span className="cm-class" style={{ '--cls': car.classColor } as CSSProperties}>
              {car.className}
            </span>
          )}
          <Badge>#{car.carNumber}</Badge>
          {car.team && <Badge>{car.team}</Badge>}
          {car.division && <Badge>{car.division}</Badge>}
        </div>
      </div>
    </header>
  );
}

/** Nothing where the picture doesn't come. */
function Photo({ src }: { src: string }) {
  // Once set, this stays set for as long as the component is mounted. `Identity` uses the address
  // of the picture as the key, so another picture starts afresh and isn't hidden by an earlier
  // failure.
  const [isMissing, setMissing] = useState(false);
  return isMissing ? null : <img className="cm-photo" src={src} alt="" onError={() => setMissing(true)} />;
}

/** "P5"; "DSQ"; "—" before he has one. */
function placeOf(position: number, { carFlag }: StandingsCar, row: DriverRow): string {
  // A disqualified car takes the timing row's own text whatever position is passed in, so the
  // overall and the class place read the same.
  if (carFlag === 'dsq') return row.place;
  return isPlaced(position) ? `P${position}` : '—';
}

function LiveNumbers({ car, row }: Pick<Props, 'car' | 'row'>) {
  const t = useTranslate();
  // Supplies the lap times for the last and best lap. Places and stops are read from `car` itself.
  const driven = useOwnLaps()(car);
  const isNonRace = useIsNonRace();
  // One car of another class is enough. This decides two things below: whether the class place is
  // listed, and whether the gap to the next car is labelled as interval or as ahead.
  const hasClasses = useTopic('standings', ({ cars }) => cars.some(({ classId }) => classId !== car.classId));
  const lastLap = formatLapTime(driven.lastLapTimeSec);
  // Pairs of label and value, in the order shown. The labels also serve as React keys, so no two
  // may read the same. An empty cell text becomes a dash through `||`, whereas `??` keeps a stop
  // count of 0 visible.
  const numbers = [
    [t('control.commentator.stat.pos'), placeOf(car.position, car, row)],
    ...(hasClasses
      ? ([[t('control.commentator.stat.class'), placeOf(car.classPosition, car, row)]] as const)
      : []),
    [t('control.commentator.stat.gap'), cellText(row, 'gap') || '—'],
    [t(`control.commentator.stat.${hasClasses ? 'interval' : 'ahead'}`), cellText(row, 'int') || '—'],
    [
      t('control.commentator.stat.last'),
      <LastLap key="last" car={driven}>
        {lastLap}
      </LastLap>,
    ],
    [t('control.commentator.stat.best'), formatLapTime(driven.bestLapTimeSec)],
    [t('control.commentator.stat.stops'), stopCount(car, isNonRace) ?? '—'],
  ] as const;
  return (
    <dl className="cm-numbers">
      {numbers.map(([label, value]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

function About({ profile }: { profile: DriverProfile }) {
  const t = useTranslate();
  const { hometown, bio, highlights, favCar, favTrack } = profile;
  // A profile can exist with none of these five filled in; the card would then be a bare heading.
  if (![hometown, bio, highlights, favCar, favTrack].some(Boolean)) return null;
  // Missing ones are dropped before joining, so the separator appears only between two favourites.
  const favourites = [
    favCar && t('control.commentator.favCar', { car: favCar }),
    favTrack && t('control.commentator.favTrack', { track: favTrack }),
  ].filter(Boolean);
  return (
    <Card title={t('control.commentator.card.about')}>
      {hometown && <p>{t('control.commentator.hometown', { place: hometown })}</p>}
      {bio && <p>{bio}</p>}
      {highlights && <p>{highlights}</p>}
      {favourites.length > 0 && <p className="ui-soft">{favourites.join(' · ')}</p>}
    </Card>
  );
}

function Socials({ profile }: { profile: DriverProfile }) {
  const t = useTranslate();
  const links = new Map(socialLinks(profile).map(({ id, url }) => [id, url]));
  // Goes through the known networks, which sets the order, and skips handles that are empty or
  // only blanks. A handle without a link is still listed, as plain text.
  const handles = socialNetworks.flatMap(({ id, label }) => {
    const handle = profile.socials?.[id]?.trim();
    return handle ? [{ id, label, handle, url: links.get(id) }] : [];
  });
  if (handles.length === 0) return null;
  return (
    <Card title={t('control.commentator.card.socials')}>
      <ul>
        {handles.map(({ id, label, handle, url }) => (
          <li key={id} className="cm-handle">
            <span className="ui-soft">{label}</span>
            {url ? (
              <a href={url} target="_blank" rel="noreferrer">
                {handle}
              </a>
            ) : (
              handle
            )}
          </li>
        ))}
      </ul>
    </Card>
  );
}

/**
 * Either list may be absent and then counts as empty. One with entries is enough for the card, and
 * the heading for recent results appears only if there are some.
 */
function Career({ context: { career = [], recentForm = [] } }: { context: DriverContext }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  if (career.length === 0 && recentForm.length === 0) return null;
  return (
    <Card title={t('control.commentator.card.career')}>
      {career.map((entry) => (
        <p key={entry.category}>
          <b>{entry.category}</b> {t('control.commentator.careerLine', careerFigures(entry, locale))}
        </p>
      ))}
      {recentForm.length > 0 && (
        <>
          <h3>{t('control.commentator.recent')}</h3>
          <ol className="cm-form">
            {recentForm.map(({ finish, track }, index) => (
              <li key={index}>
                <b>P{finish}</b> {track}
              </li>
            ))}
          </ol>
        </>
      )}
    </Card>
  );
}

/**
 * Turns a career entry into the values for the sentence. A `top5` of 0 is a real figure and stays,
 * while a missing one becomes a dash. An average finish of 0 or less can't be a place, so it gets
 * a dash too; 4.26 is written with one decimal in the user's number format.
 */
function careerFigures({ starts, wins, avgFinish, top5 }: CareerEntry, locale: string) {
  return {
    starts,
    wins,
    top5: typeof top5 === 'number' ? top5 : '-',
    avg: avgFinish > 0 ? formatFixed(locale, avgFinish, 1) : '-',
  };
}
