/*
 * Edits which facts the race info card lists, which of them are featured, and the words that
 * replace their values. The lists and texts are resolved from the scene settings for the current
 * track, while the card's live content supplies the values shown beside them. Edits go back
 * through the scene setters: the two lists directly, replacement texts through a helper that also
 * takes the track.
 */
import {
  RACE_INFO_FACTS,
  type RaceInfoFact,
  type RaceInfoSection,
  raceInfoFacts,
  raceInfoTextChange,
  raceInfoTextsFor,
  trackOfTexts,
} from '#common/domain/scene/raceInfo.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { raceInfoPreset } from '../../logic/boards/raceInfoCard.ts';
import { useRaceInfoContent } from '../../overlays/graphics/info/useRaceInfoContent.ts';
import { RaceInfoRowsEditor } from './RaceInfoRowsEditor.tsx';
import './raceCardTexts.ts';

/**
 * `Object.keys` returns plain strings, so the cast restores the section names. Their order in
 * `RACE_INFO_FACTS` is also the order of the options.
 */
const sections = Object.keys(RACE_INFO_FACTS) as RaceInfoSection[];
const options = sections.flatMap((section) =>
  RACE_INFO_FACTS[section].map((key) => ({ key, section, labelKey: `overlay.raceInfo.row.${key}` })),
);

/** Which facts the card has, which of them stand large, and own words for them. */
export function RaceInfoFactsEditor() {
  const t = useTranslate();
  const settings = useSceneValue((config) => config.raceInfo);
  const { setters } = useSceneControls();
  const content = useRaceInfoContent(settings, true);
  // Without a track from the session, 0 is used for reading and writing alike.
  const trackId = useTopic('session', trackOfTexts) ?? 0;
  const { rows, featured, overrides, presetId } = raceInfoTextsFor(settings, trackId);
  // A preset with a cap of 0 has no room for featured facts, so that section is left out. Where it
  // exists, it offers only facts already in `rows`.
  const { featuredCap } = raceInfoPreset(presetId);
  // Featured rows come first, so `find` below takes their value if a key is in both places.
  // Without content the list is empty and each fact reads as unknown.
  const known = content ? [...content.featured, ...Object.values(content.sections).flat()] : [];
  // Serves as the hint in both lists and as the placeholder of an unfilled text field.
  const shownValue = (key: string) =>
    known.find((row) => row.key === key)?.value ?? t('control.raceInfo.unknown');
  // Must use the same `trackId` as the read above, or the typed text could land with a different
  // track than the one on display.
  const override = (key: RaceInfoFact, text: string) =>
    setters.setRaceInfo(raceInfoTextChange(settings, trackId, key, text));
  return (
    <>
      <RaceInfoRowsEditor
        value={rows}
        options={options}
        cap={raceInfoFacts.length}
        addLabel={t('control.raceInfo.add')}
        emptyNote={t('control.raceInfo.empty')}
        hint={shownValue}
        onChange={(next) => setters.setRaceInfo({ rows: next })}
      />
      {featuredCap > 0 && (
        <NestedSection title={t('control.raceInfo.featured')} defaultOpen={false}>
          <RaceInfoRowsEditor
            value={featured}
            options={options.filter(({ key }) => rows.includes(key))}
            cap={featuredCap}
            capNote={t('control.raceInfo.featured.cap', { n: featuredCap })}
            addLabel={t('control.raceInfo.add')}
            emptyNote={t('control.raceInfo.featured.empty')}
            overNote={t('control.raceInfo.featured.over')}
            hint={shownValue}
            onChange={(next) => setters.setRaceInfo({ featured: next })}
          />
        </NestedSection>
      )}
      <NestedSection
        title={t('control.raceInfo.overrides')}
        hint={t('control.raceInfo.overrides.note')}
        defaultOpen={false}
      >
        {rows.map((key) => (
          <Line key={key} label={t(`overlay.raceInfo.row.${key}`)}>
            <TextField
              value={overrides[key] ?? ''}
              placeholder={shownValue(key)}
              maxLength={60}
              onCommit={(text) => override(key, text)}
            />
          </Line>
        ))}
      </NestedSection>
    </>
  );
}
