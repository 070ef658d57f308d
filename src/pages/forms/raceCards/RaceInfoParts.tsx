/*
 * Provides separate rows of the race info form: venue, season strip, billboard partner, background
 * and crew. Each reads its own part of the scene configuration, and those that edit write back
 * through `setRaceInfo`, so the scene is the only store and the rows share no local state. The
 * session supplies the current track and the place derived from it.
 */
import { raceInfoTextChange, raceInfoTextsFor, trackOfTexts } from '#common/domain/scene/raceInfo.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { seasonStripItems, venueLocation } from '../../logic/boards/raceInfoCard.ts';
import { PartnerSelect } from '../kit/PartnerSelect.tsx';
import { RaceInfoBackgroundUpload } from './RaceInfoBackgroundUpload.tsx';
import '../../core/texts/forms/formTexts.ts';
import './raceCardTexts.ts';
import './raceCards.css';

/** Where the race is held; the session's own place stands there until one is typed. */
export function VenueLocationRow() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const settings = useSceneValue((config) => config.raceInfo);
  // The same track id, 0 if there is none, serves the value shown and the change written, so both
  // concern the same texts.
  const trackId = useTopic('session', trackOfTexts) ?? 0;
  const { setters } = useSceneControls();
  // Passes a `locationText` of its own instead of the one from the settings, so typed text never
  // reaches the placeholder. If no place comes out, a general hint stands there.
  const derived = useTopic('session', (session) => venueLocation(session, { locationText: '' }, locale));
  const label = t('control.raceInfo.venue.location');
  return (
    <Line label={label} tip={t('control.raceInfo.venue.locationNote')}>
      <TextField
        value={raceInfoTextsFor(settings, trackId).venue.locationText}
        placeholder={derived || t('control.raceInfo.venue.locationPh')}
        maxLength={120}
        onCommit={(text) => setters.setRaceInfo(raceInfoTextChange(settings, trackId, 'location', text))}
      />
    </Line>
  );
}

/** How many rounds the strip of the season has. */
export function SeasonStripNote() {
  const t = useTranslate();
  const rounds = useSceneValue((config) => config.leagueSchedule.rounds);
  const trackId = useTopic('session', (session) => session.trackId) ?? 0;
  // Counts the items the strip really gets, which may differ from the scheduled rounds: 8 items
  // from 12 rounds read as n = 8 and total = 12. None at all gives a warning instead.
  const n = seasonStripItems(rounds, trackId).length;
  return n === 0 ? (
    <p className="form-note warn">{t('control.raceInfo.venue.stripNone')}</p>
  ) : (
    <p className="form-note">{t('control.raceInfo.venue.stripCount', { n, total: rounds.length })}</p>
  );
}

/**
 * Picks the partner for the billboard. The write spreads `venue` and `billboard` first, so their
 * other fields go along with the new `partnerId`. At most one note shows: either there are no
 * partners, or the chosen one has no usable logo.
 */
export function BillboardPartnerRow() {
  const t = useTranslate();
  const venue = useSceneValue((config) => config.raceInfo.venue);
  const partners = useSceneValue((config) => config.partners);
  const { setters } = useSceneControls();
  const { partnerId } = venue.billboard;
  // False both for an id that is no longer among the partners and for a partner without a logo, so
  // the two cases share one warning. Choosing no partner at all, a null id, gives none.
  const hasLogo = partners.some(({ id, logo }) => id === partnerId && logo);
  const label = t('control.raceInfo.venue.partner');
  return (
    <>
      <Line label={label}>
        <PartnerSelect
          value={partnerId}
          noneLabel={t('control.raceInfo.venue.partnerNone')}
          onChange={(picked) =>
            setters.setRaceInfo({ venue: { ...venue, billboard: { ...venue.billboard, partnerId: picked } } })
          }
        />
      </Line>
      {partners.length === 0 && <p className="form-note">{t('control.broadcast.sponsors.noPartners')}</p>}
      {partners.length > 0 && partnerId !== null && !hasLogo && (
        <p className="form-note warn">{t('control.raceInfo.venue.partnerMissing')}</p>
      )}
    </>
  );
}

export function BackgroundRow() {
  const t = useTranslate();
  // Any truthy value counts as a chosen picture: the upload key then offers to replace it, and the
  // remove key appears.
  const background = useSceneValue((config) => config.raceInfo.background);
  const { setters } = useSceneControls();
  return (
    <Line label={t('control.raceInfo.background')}>
      <RaceInfoBackgroundUpload
        label={t(background ? 'control.raceInfo.background.replace' : 'control.raceInfo.background.choose')}
        onUploaded={(url) => setters.setRaceInfo({ background: url })}
      />
      {background && (
        <Button
          kind="quiet"
          icon="x"
          label={t('control.raceInfo.background.remove')}
          onClick={() => setters.setRaceInfo({ background: '' })}
        />
      )}
    </Line>
  );
}

/**
 * Limits only adding: with 12 entries the add key disappears, while a longer stored list would
 * still be drawn and editable in full.
 */
const MAX_CREW = 12;

/** Who speaks and who directs. */
export function CrewRows() {
  const t = useTranslate();
  const crew = useSceneValue((config) => config.raceInfo.crew);
  const { setters } = useSceneControls();
  // The whole list is written each time, so every edit has to start from the current `crew`.
  const set = (next: typeof crew) => setters.setRaceInfo({ crew: next });
  // Entries have no id and are found by position. `change(1, { name })` copies the second entry
  // with the new name, keeps its role and passes the others on untouched. After a removal the
  // later entries move up by one, and their fields and handlers follow the new positions.
  const change = (index: number, part: Partial<(typeof crew)[number]>) =>
    set(crew.map((one, at) => (at === index ? { ...one, ...part } : one)));
  return (
    <>
      {crew.map(({ role, name }, index) => (
        <div key={index} className="rcf-crew">
          <TextField
            label={t('control.raceInfo.crew.role')}
            placeholder={t('control.raceInfo.crew.role')}
            value={role}
            maxLength={80}
            onCommit={(text) => change(index, { role: text })}
          />
          <TextField
            label={t('control.raceInfo.crew.name')}
            placeholder={t('control.raceInfo.crew.name')}
            value={name}
            maxLength={80}
            onCommit={(text) => change(index, { name: text })}
          />
          <Button
            kind="quiet"
            icon="x"
            label={t('control.raceInfo.remove')}
            onClick={() => set(crew.filter((_, at) => at !== index))}
          />
        </div>
      ))}
      {crew.length < MAX_CREW && (
        <div>
          <Button icon="plus" onClick={() => set([...crew, { role: '', name: '' }])}>
            {t('control.raceInfo.crew.add')}
          </Button>
        </div>
      )}
    </>
  );
}
