/*
 * Builds the form for the words that introduce a track: which track they belong to, the texts, and
 * a list of facts. The stored introduction carries a track number, where 0 means every track.
 * Edits to texts and facts go through `changedIntro`, which ties them to the track open at that
 * moment unless they are for every track. The check and the buttons to load a sample or clear the
 * words set that number themselves.
 */
import equal from 'fast-deep-equal';
import { norvaneTrackIntro, readTrackIntroTexts } from '#common/domain/scene/norvane/trackIntro.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { FactRows } from '../drivers/FactRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { changedIntro, hasWords, isForEveryTrack, sampleIntro } from './trackIntro.ts';
import './raceStateTexts.ts';

const word = (name: string) => `control.ovf.nvTrk.${name}`;
const { fields } = norvaneTrackIntro.of;
/**
 * Only the length limits of the three parts of a fact are needed, for the inputs in `IntroFacts`.
 */
const { label, value, unit } = fields.facts.of.fields;
const MAX_FACTS = 6;

/**
 * Asks the live client at the moment of a change, outside of rendering. Without a session, or with
 * a negative number, it gives 0, which `changedIntro` takes as no open track.
 */
const openTrackId = () => Math.max(0, getOverlayHubClient().lastPayload('session')?.trackId ?? 0);

/** The operator's words for the introduction of a track. */
export function trackIntroRows(read: () => SceneConfig): readonly FormRow[] {
  // `read` is called for each change, so the part is laid over the words as they are then, not as
  // they were when the rows were built.
  const intro = sectionRows(
    norvaneTrackIntro.of,
    (config) => readTrackIntroTexts(config.norvaneTrackIntro),
    (part, { setNorvaneTrackIntro }) =>
      setNorvaneTrackIntro(changedIntro(read().norvaneTrackIntro, part, openTrackId())),
  );
  const text = (key: 'series' | 'title' | 'location' | 'headline' | 'day' | 'poleLabel') =>
    intro.text(key, word(key), { placeholderKey: word(`${key}.ph`) });
  return [
    { kind: 'own', Content: IntroTrack },
    {
      kind: 'check',
      labelKey: word('every'),
      tipKey: word('every.title'),
      get: (config) => isForEveryTrack(config.norvaneTrackIntro),
      // Goes past `changedIntro` on purpose: that keeps a stored 0 as it is, so the check could
      // never be switched off through it.
      set: (on, { setNorvaneTrackIntro }) =>
        setNorvaneTrackIntro({
          ...readTrackIntroTexts(read().norvaneTrackIntro),
          trackId: on ? 0 : openTrackId(),
        }),
    },
    { kind: 'head', textKey: word('words') },
    text('series'),
    text('title'),
    text('location'),
    text('headline'),
    text('day'),
    intro.stepper('laps', word('laps'), { tipKey: word('laps.title') }),
    text('poleLabel'),
    { kind: 'head', textKey: word('facts') },
    { kind: 'note', textKey: word('facts.note') },
    { kind: 'own', Content: IntroFacts },
  ];
}

/** Which track the words belong to, and the ways to begin anew. */
function IntroTrack() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const stored = useSceneValue((config) => config.norvaneTrackIntro);
  // The selector builds a new object for each message. Comparing by content keeps an unchanged
  // track from counting as news.
  const track = useTopic(
    'session',
    ({ trackId, trackName }) => ({ id: trackId, name: trackName.trim() }),
    equal,
  );
  const openId = track && track.id > 0 ? track.id : 0;
  // Loading and clearing both overwrite the words, so once there are any, both ask first. With
  // nothing to lose, loading is a plain button and clearing isn't offered.
  const isFull = hasWords(stored);
  const load = () => setters.setNorvaneTrackIntro(sampleIntro);
  const clear = () => setters.setNorvaneTrackIntro({ ...readTrackIntroTexts({}), trackId: openId });
  let owner = t(word('for.none'));
  // This has to come first: with no track open `openId` is 0 as well, and words for every track
  // would otherwise pass as words for the open one.
  if (isForEveryTrack(stored)) owner = t(word('for.every'));
  else if (stored && stored.trackId === openId) owner = t(word('for.here'), { track: track?.name || openId });
  else if (stored) owner = t(word('for.other'), { id: stored.trackId });
  return (
    <>
      <p className="form-note">{owner}</p>
      {openId === 0 && <p className="form-note">{t(word('noTrack'))}</p>}
      <div className="form-keys">
        {isFull ? (
          <>
            <ConfirmButton words={t(word('load'))} sureWords={t(word('load.confirm'))} onConfirm={load} />
            <ConfirmButton words={t(word('clear'))} sureWords={t(word('clear.confirm'))} onConfirm={clear} />
          </>
        ) : (
          <Button title={t(word('load.title'))} onClick={load}>
            {t(word('load'))}
          </Button>
        )}
      </div>
    </>
  );
}

/**
 * The facts are edited as a whole list. `clean` sends them through the same reader that is used
 * for stored words, so the editor works with the form they will have when read back.
 */
function IntroFacts() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const stored = useSceneValue((config) => config.norvaneTrackIntro);
  return (
    <FactRows
      name="track"
      facts={readTrackIntroTexts(stored).facts}
      parts={[
        { key: 'label', label: t(word('fact.label')), max: label.max },
        { key: 'value', label: t(word('fact.value')), max: value.max },
        { key: 'unit', label: t(word('fact.unit')), max: unit.max },
      ]}
      max={MAX_FACTS}
      clean={(facts) => readTrackIntroTexts({ facts }).facts}
      onChange={(facts) => setters.setNorvaneTrackIntro(changedIntro(stored, { facts }, openTrackId()))}
    />
  );
}
