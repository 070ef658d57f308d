// What the championship graphics share beside their rows: heads, band headers, the word on whose points these are.
import './championship.css';
import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isRaceLive } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { BubbleBand } from '../../../logic/race/championshipBubble.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import type { Standings } from './championshipTable.ts';

type Source = Pick<Standings, 'external' | 'projected' | 'phase'>;

/** Whether the race of now counts in these points; null where they are simply those of the season. */
export function sourceWord({ external, projected, phase }: Source, t: Translate): string | null {
  if (phase === 'complete') return null;
  if (external) return t('overlay.champ.current');
  return projected ? t('overlay.champ.projected') : null;
}

export function StandingsPill({ standings }: { standings: Source }) {
  const word = sourceWord(standings, useTranslate());
  return word && <Pill>{word}</Pill>;
}

export function Pill({ children, isLive }: { children: string; isLive?: boolean }) {
  return (
    <span className="air-say cho-pill" data-live={isLive ? '' : undefined}>
      {children}
    </span>
  );
}

interface HeadProps {
  title: string;
  subtitle?: string | null;
  /** Width of the words in px. */
  room?: number;
  /** A dock is as tall with every title. */
  isDocked?: boolean;
  children?: ReactNode;
}

export function CardHead({ title, subtitle, room = 250, isDocked = false, children }: HeadProps) {
  return (
    <header className="air-head cho-head" data-slot="header">
      <div>
        <FittedText
          text={title}
          room={room}
          lines={isDocked ? 1 : 'spare'}
          size={18}
          className="air-say"
          slot="headerTitle"
        />
        {subtitle && <FittedText text={subtitle} room={room} size={17} slot="subtitle" />}
      </div>
      {children}
    </header>
  );
}

export interface Where {
  readonly track: string;
  readonly round: string;
}

/** Blank beside points that an earlier race of the evening has brought: the session of now is elsewhere. */
export function useWhere(): Where {
  const isProjected = useTopic('championship', ({ standings }) => standings?.projected === true) ?? false;
  const where = useTopic(
    'session',
    ({ trackName, roundLabel, sessionKind, racePhase }) => ({
      track: trackName?.trim() ?? '',
      round: roundLabel?.trim() ?? '',
      isRaceLive: isRaceLive(sessionKind, racePhase),
    }),
    equal,
  );
  return where && (where.isRaceLive || !isProjected) ? where : { track: '', round: '' };
}

/** Where the race is, and which of the season's it is. `width`: of the card in px. */
export function ChampionshipMetaLine({ width }: { width: number }) {
  const { track, round } = useWhere();
  if (!track && !round) return null;
  return (
    <p className="air-head cho-meta" data-slot="context">
      <FittedText text={track} room={width * 0.6} size={17} className="" />
      <FittedText text={round} room={width * 0.31} size={17} className="is-round" />
    </p>
  );
}

/** What the line in a table stands for. Above that of a final there is one place. */
export function cutWords(key: 'qualifyTop' | 'cutLineAdvance', cutLine: number | null, t: Translate): string {
  return cutLine === 1 ? t('overlay.champ.champion') : t(`overlay.champ.${key}`, { n: cutLine ?? 0 });
}

export function bandLabeller(
  { groupHeaders }: ChampionshipOverlay['bubble'],
  t: Translate,
): (band: BubbleBand) => string {
  return (band) => groupHeaders[band].trim() || t(`overlay.champ.bubble.${band}`);
}

interface BandProps {
  band?: BubbleBand;
  label: string;
  caption?: string | null;
}

export function BandHeader({ band = 'bubble', label, caption }: BandProps) {
  return (
    <li className="air-head air-say cho-band" data-band={band} data-slot="bandHeader">
      <span>{label}</span>
      {caption && <span data-slot="bandCaption">{caption}</span>}
    </li>
  );
}

export function ChampionshipSponsorStrip({
  settings,
}: {
  settings: Pick<ChampionshipOverlay, 'showSponsors'>;
}) {
  const images = useSceneValue((config) => config.sponsors.images);
  if (!settings.showSponsors || images.length === 0) return null;
  return (
    <div className="cho-sponsors" data-slot="sponsor">
      {images.map((image, index) => (
        <Picture key={`${index}:${image}`} sources={[resolveMediaPath(image)]} />
      ))}
    </div>
  );
}
