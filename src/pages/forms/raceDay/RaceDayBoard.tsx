/*
 * Puts together the controls for one graphic on air: its live fields, the car it follows and when
 * it shows, each only if the design has a use for it. The three parts read the same live record
 * and write through its setters. Following and showing are passed straight to their setters,
 * whereas field values are staged first and sent as one set by the update button or by Enter in a
 * text. What is staged is kept under the graphic's id.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { changedFields } from '../../core/storage/changedFields.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useLeagueDraft } from '../../core/windows/useLeagueDraft.ts';
import { docReads } from '../../overlays/custom/core/docReads.ts';
import {
  changedLiveValues,
  currentValue,
  isValidLiveValue,
  type LiveValues,
  liveFields,
  spokenIn,
} from '../../overlays/custom/live/liveFields.ts';
import { hasTriggers } from '../../overlays/custom/live/showWhen.ts';
import { useGraphicLiveRecord } from '../../overlays/custom/live/useGraphicLive.ts';
import { useGraphicDoc } from '../../overlays/custom/useGraphicDoc.ts';
import type { OverlayFormProps } from '../kit/rows.ts';
import { hexOf, paintOf } from './designColour.ts';
import { FollowPicker } from './FollowPicker.tsx';
import { LiveFieldControl } from './LiveFieldControl.tsx';
import { Part } from './Part.tsx';
import { ShowWhenPart } from './ShowWhenPart.tsx';

/** What an operator changes of a graphic of his own while it is on air. Its design stays as it is. */
export function RaceDayControls({ overlayKey }: OverlayFormProps) {
  const graphic = useGraphicDoc(graphicIdOfKey(overlayKey) ?? undefined);
  // The key makes React build the board anew for another graphic, so no component state passes
  // from one to the other. Without a graphic nothing is drawn.
  return graphic ? <RaceDayBoard key={graphic.id} graphic={graphic} /> : null;
}

function RaceDayBoard({ graphic }: { graphic: GraphicDoc }) {
  const { live, setFields, setFollow, setShowWhen } = useGraphicLiveRecord(graphic.id);
  return (
    <>
      {liveFields(graphic).length > 0 && (
        <LiveFields graphic={graphic} stored={live?.fields} onUpdate={setFields} />
      )}
      {docReads(graphic).types.has('followed') && (
        <FollowPicker live={live} design={graphic.raceDay?.follow} onFollow={setFollow} />
      )}
      {hasTriggers(graphic) && (
        <ShowWhenPart graphic={graphic} showWhen={live?.showWhen ?? null} onShowWhen={setShowWhen} />
      )}
    </>
  );
}

interface FieldsProps {
  graphic: GraphicDoc;
  stored: LiveValues | undefined;
  /** False when it could not be sent. */
  onUpdate: (fields: LiveValues) => boolean;
}

const waitingKeys = { one: 'control.raceDay.board.stagedOne', other: 'control.raceDay.board.staged' };

/**
 * One shared object serves as the start value and for each reset, so an empty draft keeps the same
 * identity between renders.
 */
const nothing: LiveValues = {};

/** Changes wait here until all of them go on air together. */
function LiveFields({ graphic: design, stored, onUpdate }: FieldsProps) {
  const t = useTranslate();
  const language = useLanguage();
  // Fields, current values and colours below are all taken from this graphic in the operator's
  // language, not from the design as passed in, so that they are compared like with like.
  const graphic = spokenIn(design, language);
  const { theme } = useTheme();
  const [staged, stage] = useLeagueDraft(`raceDay.${graphic.id}`, nothing);
  const fields = liveFields(graphic);
  const changes = changedLiveValues(graphic, fields, stored, staged);
  const count = Object.keys(changes).length;
  // The values shown now without the staged ones. An edit is laid over the earlier staged values
  // and compared with these before it is staged again.
  const onAir = Object.fromEntries(fields.map((field) => [field.id, currentValue(graphic, field, stored)]));
  const look = resolveThemeColours(theme.colors, theme.themeId);
  // Fields of the present design with a stored value. What is stored for a field that the design
  // no longer has is not among them, and so is not sent again.
  const kept = fields.filter(({ id }) => stored?.[id] !== undefined);
  const update = () => {
    // The button is disabled without changes, but Enter in a text field gets here all the same.
    if (count === 0) return;
    // A stored value may have stopped fitting its field, for example after the design was edited;
    // it is left out rather than sent again.
    const valid = kept.filter((field) => isValidLiveValue(field, stored?.[field.id]));
    const before = Object.fromEntries(valid.map(({ id }) => [id, stored?.[id] ?? '']));
    // The set that is sent stands for all fields, as the empty one for "use design" shows, so
    // earlier values have to go along. With a and b stored and only b staged, a is sent as it was
    // and b as staged, because changes are spread last. When sending fails, the staged values stay
    // for another try.
    if (onUpdate({ ...before, ...changes })) stage(nothing);
  };
  return (
    <Part title={t('control.raceDay.board.liveFields')}>
      {fields.map((field) => (
        <LiveFieldControl
          key={field.id}
          field={field}
          value={staged[field.id] ?? currentValue(graphic, field, stored)}
          designColour={field.kind === 'color' ? hexOf(paintOf(graphic, field), look) : null}
          onChange={(value) => stage(changedFields<LiveValues>(onAir, { ...staged, [field.id]: value }))}
          onEnter={update}
        />
      ))}
      <div className="rd-keys">
        <Button kind="primary" disabled={count === 0} onClick={update}>
          {t('control.raceDay.board.updateLive')}
        </Button>
        <Button kind="quiet" disabled={count === 0} onClick={() => stage(nothing)}>
          {t('control.raceDay.board.discard')}
        </Button>
        {kept.length > 0 && count === 0 && (
          <Button kind="quiet" icon="arrow-back-up" onClick={() => onUpdate({}) && stage(nothing)}>
            {t('control.raceDay.board.useDesign')}
          </Button>
        )}
        <span className="rd-waits" role="status">
          {count > 0 && pluralText(language, count, waitingKeys)}
        </span>
      </div>
    </Part>
  );
}
