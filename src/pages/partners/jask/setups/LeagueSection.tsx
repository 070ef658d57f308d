import { RecommendedCard } from '../brand/RecommendedCard.tsx';
import { LeagueStepCard } from './LeagueStepCard.tsx';

/** The first step: whose show it is, and what it was made for. */
export function LeagueSection() {
  return (
    <>
      <LeagueStepCard />
      <RecommendedCard />
    </>
  );
}
