/*
 * Reads the running series and its name from the session topic and sends a committed name to the
 * hub under that series' id. The field shows what the topic says, so a change made elsewhere
 * arrives the same way.
 */
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import './setupTexts.ts';

/** How the series is called on air. An empty name gives the simulator's back. */
export function SeriesEditor() {
  const t = useTranslate();
  // Falls back to 0 while no series is known, and 0 or less disables the field.
  const seriesId = useTopic('session', (session) => session.seriesId) ?? 0;
  const name = useTopic('session', (session) => session.seriesName) ?? '';
  // The id is the field's key: another series gets a new field, so unfinished text isn't carried
  // over to it. On commit, " GT Cup " is sent as "GT Cup" and blanks alone as null.
  return (
    <Line
      size="l"
      label={t('control.settings.roster.seriesName.label')}
      hint={t('control.settings.roster.seriesName.hint')}
    >
      <TextField
        key={seriesId}
        label={t('control.settings.roster.seriesName.aria')}
        placeholder={t(
          seriesId > 0
            ? 'control.settings.roster.seriesName.placeholder'
            : 'control.settings.roster.seriesName.noSession',
        )}
        value={name}
        disabled={seriesId <= 0}
        maxLength={128}
        onCommit={(text) => getOverlayHubClient().setSeriesName(seriesId, text.trim() || null)}
      />
    </Line>
  );
}
