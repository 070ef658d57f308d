/*
 * Puts a driver's league figures after the ones a card already has. It collects the driver's
 * profile, championship standing, league history and the custom and calculated data into one
 * context, from which leagueCells makes the cells for the wanted fields.
 */
import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NorvaneLeagueCell } from '#common/domain/scene/norvane/leagueData.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useDriverStanding } from '../championship/useDriverStanding.ts';
import { leagueCells } from './leagueCells.ts';

interface Props {
  car: StandingsCar;
  /**
   * Says which figures are wanted; leagueCells turns them into cells.
   */
  fields: readonly NorvaneLeagueCell[];
  /** The figures before them: all come at once, or those would shrink when these need room. */
  children: ReactNode;
}

/** What the league says of a driver, on his card. */
export function LeagueFigures({ car, fields, children }: Props) {
  const profile = profileOf(useDriverProfiles(), car.custId);
  const historySettings = useSceneValue((config) => config.norvaneHistory);
  // Some entries are hook calls, so the object has to be built at every render, whatever fields
  // holds; skipping it for an empty list would change the order of hooks.
  const context = {
    car,
    profile,
    historySettings,
    history: useTopicPayload('leagueHistory'),
    standing: useDriverStanding(car.custId),
    customData: useTopicPayload('customData'),
    calculatedData: useTopicPayload('calculatedData'),
  };
  return (
    <>
      {children}
      {leagueCells(fields, context).map(({ id, label, text }) => (
        <span key={id} data-slot="statCell">
          <small data-slot="statLabel">{label}</small>
          <b data-slot="statValue">{text}</b>
        </span>
      ))}
    </>
  );
}
