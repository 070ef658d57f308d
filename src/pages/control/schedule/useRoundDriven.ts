import equal from 'fast-deep-equal';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/**
 * Ticks a round in the operator's own calendar, so that viewers see the next one; the other calendars tick their own. Heats
 * that have a row each are ticked one by one.
 */
export function useRoundDriven(): (round: number) => void {
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const { setLeagueSchedule } = useSceneControls().setters;
  const { rounds, fromLeague, fromSheet, fromYazrek } = schedule;
  return (driven) => {
    const next = rounds.find(({ round, completed }) => round === driven && !completed);
    if (!next || fromLeague || fromSheet || fromYazrek) return;
    setLeagueSchedule({
      rounds: rounds.map((one) => (one === next ? { ...one, completed: true } : one)),
    });
  };
}
