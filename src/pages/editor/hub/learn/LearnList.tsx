/*
 * Draws missions as a grid of cards that arrow keys can move through. Progress is read through a
 * hook and turned into a badge or a status line for each card, while the start of a mission or
 * tour is left to the callbacks of the page around it. Importing this module also registers the
 * texts and styles that the cards need.
 */
import { useRef } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { type Mission, missions } from '../../guides/missions/missions.ts';
import { type MissionProgress, useMissionProgress } from '../../guides/missions/progress.ts';
import './learnTexts.ts';
import './learn.css';

interface Props {
  onStart: (missionId: string) => void;
  /**
   * Without it the tour card is left out and the two groups of missions follow each other
   * directly.
   */
  onTour?: () => void;
}

/** What can be learnt by doing: first what most begin with, then a walk through the home. */
export function LearnList({ onStart, onTour }: Props) {
  const t = useTranslate();
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  const progress = useMissionProgress();
  // A mission marked startHere keeps its badge until it is completed, so one that is half done
  // shows the badge and not the step to resume at.
  const card = (mission: Mission) => {
    const { id, titleKey, startHere } = mission;
    const reached = progress.of(id);
    return (
      <li key={id}>
        <button type="button" className="ln-card" onClick={() => onStart(id)}>
          <b>{t(titleKey)}</b>
          {startHere && !reached.completed ? (
            <Badge>{t('control.studio.learn.startHere')}</Badge>
          ) : (
            <small>{statusText(t, mission, reached)}</small>
          )}
          <Icon name="chevron-right" />
        </button>
      </li>
    );
  };
  // The two filters split the missions without overlap, and each keeps the order of the missions
  // array. The tour card stands between them.
  return (
    <ul ref={list} className="ln-cards" {...keys}>
      {missions.filter(({ startHere }) => startHere).map(card)}
      {onTour && (
        <li>
          <button type="button" className="ln-card" onClick={onTour}>
            <b>{t('control.studio.tour.card.title')}</b>
            <small>{t('control.studio.tour.card.sub')}</small>
            <Icon name="chevron-right" />
          </button>
        </li>
      )}
      {missions.filter(({ startHere }) => !startHere).map(card)}
    </ul>
  );
}

/**
 * Completed is asked first, so it wins whatever started and step hold. The step counts from zero:
 * step 2 of 5 steps is shown as n 3, total 5.
 */
function statusText(t: Translate, { steps }: Mission, { completed, started, step }: MissionProgress): string {
  if (completed) return t('control.builder.mission.completed');
  if (!started) return t('control.builder.mission.start');
  return t('control.builder.mission.resume', { n: step + 1, total: steps.length });
}
