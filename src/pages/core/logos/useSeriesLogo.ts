import { useEffect, useState } from 'react';
import { fetchLogoUrl } from '../server/fetchAnswer.ts';

/** The logo of the series; null while it isn't known and when there is none. */
export function useSeriesLogo(seriesId: number): string | null {
  const [found, setFound] = useState<{ seriesId: number; logo: string | null }>();
  useEffect(() => {
    if (!(seriesId > 0)) return;
    let gone = false;
    void fetchLogoUrl(`/api/iracing/series-logo?series_id=${seriesId}`).then((logo) => {
      if (!gone) setFound({ seriesId, logo });
    });
    return () => {
      gone = true;
    };
  }, [seriesId]);
  return found?.seriesId === seriesId ? found.logo : null;
}
