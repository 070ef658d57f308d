/*
 * Builds the editor's section on how a graphic behaves during a show. When `useReplacedScene`
 * names an overlay, the tile and the settings give way to a note, and `TryPopout` is what remains
 * beside it. Otherwise each part reads its share of the draft through `useGraphic`. `BoardName`
 * and `Follow` write back through `setRaceDay`, `Area` writes the region itself, and `ShowWhen`
 * just puts into words what the elements already hold.
 */
import { useEffect } from 'react';
import type { RaceDaySettings } from '#common/document/format/document.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { normaliseRaceDay } from '#common/document/format/raceDay.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { docReads } from '../../../overlays/custom/core/docReads.ts';
import { useTables } from '../../data/customData.ts';
import type { Edit } from '../../doc/edit.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { showOnCanvas } from '../../graphic/canvasShows.ts';
import { RegionAreaPicker } from '../../rules/regions/RegionAreaPicker.tsx';
import { commonShowWhen } from '../../rules/showWhen/recognise.ts';
import { showWhenPhrase } from '../../rules/showWhenPhrase.ts';
import { LiveList } from './LiveList.tsx';
import { RaceDayTile } from './RaceDayTile.tsx';
import { TryPopout } from './TryPopout.tsx';
import { useReplacedScene } from './useReplacedScene.ts';
import '../raceDayTexts.ts';

/** How the operator finds the graphic during a show, and what of it he may change then. */
export function RaceDaySection() {
  const t = useTranslate();
  // Null means that the graphic stands for itself. A key switches the hint and takes out all
  // settings below, so their effects are cleaned up as well.
  const overlayKey = useReplacedScene();
  return (
    <>
      <PanelSection
        title={t('control.studio.options.raceDay')}
        hint={t(overlayKey ? 'control.raceDay.scene.note' : 'control.raceDay.intro')}
      >
        {!overlayKey && (
          <>
            <RaceDayTile />
            <BoardName />
          </>
        )}
      </PanelSection>
      {!overlayKey && (
        <>
          <LiveList />
          <Follow />
          <Area />
          <ShowWhen />
        </>
      )}
      <TryPopout />
    </>
  );
}

/**
 * Merges into the `raceDay` of the document the edit is run on, not into one read at render time,
 * so a change of the name keeps the follow setting and the other way round. Where normalising
 * leaves null, `undefined` is handed to `patched`.
 */
const setRaceDay =
  (change: RaceDaySettings): Edit =>
  (doc) =>
    patched(doc, { raceDay: normaliseRaceDay({ ...doc.raceDay, ...change }) ?? undefined });

function BoardName() {
  const t = useTranslate();
  const builder = useBuilder();
  const name = useGraphic((draft) => draft.name);
  // Without a name of its own the field is empty, and the graphic's name shows through as the
  // placeholder.
  const boardName = useGraphic(({ raceDay }) => raceDay?.boardName ?? '');
  return (
    <>
      <Line label={t('control.raceDay.boardName')} size="s">
        <TextField
          wide
          value={boardName}
          placeholder={name}
          maxLength={docLimits.elementName}
          onCommit={(text) => builder.change(setRaceDay({ boardName: text }))}
        />
      </Line>
      <p className="ui-section-hint">{t('control.raceDay.boardNameHint')}</p>
    </>
  );
}

/**
 * The order is that of the list on screen. Each value also ends a text key, so a new one needs its
 * text under `control.raceDay.follow.design`.
 */
const follows = ['focused', 'pick', 'none'] as const;

function Follow() {
  const t = useTranslate();
  const builder = useBuilder();
  // A draft that says nothing counts as `focused`.
  const follow = useGraphic(({ raceDay }) => raceDay?.follow ?? 'focused');
  // Tells whether the design reads the followed car at all. If not, any choice but `none` brings
  // up the hint that it is unused.
  const isUsed = useGraphic((draft) => docReads(draft).types.has('followed'));
  return (
    <PanelSection>
      <Line label={t('control.raceDay.follow.title')} size="s">
        <Select
          value={follow}
          options={follows.map((value) => ({ value, label: t(`control.raceDay.follow.design.${value}`) }))}
          onChange={(next) => builder.change(setRaceDay({ follow: next }))}
        />
      </Line>
      {!isUsed && follow !== 'none' && (
        <p className="ui-section-hint">{t('control.raceDay.follow.unused')}</p>
      )}
    </PanelSection>
  );
}

function Area() {
  const t = useTranslate();
  const builder = useBuilder();
  const region = useGraphic((draft) => draft.region ?? null);
  /** Nothing but the operator ever takes it off. */
  const staysUp = useGraphic(
    ({ elements, triggers = [], sequence }) =>
      triggers.length === 0 && !sequence && elements.some(({ visible }) => !visible?.all.length),
  );
  // The effect does nothing on mount. Its cleanup takes the regions off the canvas when the area
  // section goes, which would otherwise be left showing.
  useEffect(() => () => showOnCanvas({ regions: false }), []);
  return (
    <PanelSection title={t('control.raceDay.area')} hint={t('control.studio.region.hint')}>
      <RegionAreaPicker
        rule={region}
        guide
        staysUp={staysUp}
        onChange={(rule) => builder.change((doc) => patched(doc, { region: rule ?? undefined }))}
      />
    </PanelSection>
  );
}

function ShowWhen() {
  const t = useTranslate();
  const tables = useTables();
  const elements = useGraphic((draft) => draft.elements);
  // Either `mixed`, with a count, or one condition shared by the elements; a missing condition
  // reads as always shown. The total counts the top level, so a stack is one element whatever it
  // holds.
  const now = commonShowWhen(elements);
  const sentence =
    now.kind === 'mixed'
      ? t('control.raceDay.showWhen.mixed', { n: now.withOwn, total: elements.length })
      : now.condition
        ? t('control.raceDay.showWhen.when', { when: showWhenPhrase(now.condition, tables, t) })
        : t('control.raceDay.showWhen.always');
  return (
    <PanelSection title={t('control.raceDay.showWhen.title')}>
      <p>{sentence}</p>
      <p className="ui-section-hint">{t('control.raceDay.showWhen.hint')}</p>
    </PanelSection>
  );
}
