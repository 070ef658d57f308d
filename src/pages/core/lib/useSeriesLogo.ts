import { useEffect, useState } from 'react';
import { fetchLasting } from './fetchAnswer.ts';

/** The logo of the series; null while it isn't known and when there is none. */
export function useSeriesLogo(seriesId: number): string | null {
  const [found, setFound] = useState<{ seriesId: number; logo: string | null }>();
  useEffect(() => {
    if (!(seriesId > 0)) return;
    let gone = false;
    void fetchLasting(`/api/iracing/series-logo?series_id=${seriesId}`).then((answer) => {
      const logo = typeof answer?.logoUrl === 'string' && answer.logoUrl !== '' ? answer.logoUrl : null;
      if (!gone) setFound({ seriesId, logo });
    });
    return () => {
      gone = true;
    };
  }, [seriesId]);
  return found?.seriesId === seriesId ? found.logo : null;
}
