/*
 * Turns a binding into the one value that it stands for at this moment. The field is first looked
 * up in the catalogue; custom data is then read by its own reader, and all else is handed on by
 * scope. Session and car values come from their own modules, the smaller scopes are read here.
 * Nothing is kept between calls: each answer comes from the context passed in, and null is the
 * common sign for "no value".
 */
import { readCustomField } from '../../document/data/readCustomField.ts';
import type { BoundValue, DataBinding } from '../../domain/data/binding.ts';
import { findDataPoint } from '../../domain/data/find.ts';
import { triggerSnapshotField } from '../../domain/data/other.ts';
import type { DataPoint } from '../../domain/data/types.ts';
import type { DirectorPayload, SessionPayload } from '../../domain/live/payloads.ts';
import { SIM_UI_HIDDEN } from '../../domain/live/simState.ts';
import { recommendedTheme, themeBrandLeague } from '../../domain/themes/lookup.ts';
import { boundCustId, carValue } from './car.ts';
import { championshipDriverValues, championshipSessionValues, hasPoints } from './championshipValues.ts';
import { type BindingContext, memberValue } from './context.ts';
import { selectCar } from './selectCar.ts';
import { sessionValue } from './session.ts';

/** So many frames behind live still count as live; about two seconds. */
const LIVE_EDGE_FRAMES = 120;

/** The bound value now; null when there is none. A field outside the catalogue never has one. */
export function resolveDataPoint(binding: DataBinding, context: BindingContext): BoundValue {
  // The lookup is also the gate: without it a binding could read a member of a payload that the
  // catalogue doesn't offer.
  const point = findDataPoint(binding.scope, binding.field);
  if (!point) return null;
  // Must come before the switch, since custom fields occur in the car scope and in others and are
  // not members of any payload.
  if (point.topic === 'customData') return customValue(binding, context);
  const { key: field } = point;
  switch (point.scope) {
    case 'session':
      return sessionValue(point, context);
    case 'car':
      return carValue(point, binding, context);
    case 'championship':
      return championshipValue(point, binding, context);
    case 'item':
      // Only null and undefined become null here; a 0 or false in the item is kept.
      return context.row?.item?.[field] ?? null;
    case 'listRow':
      return listRowValue(field, context.listRow);
    case 'focusedTelemetry':
      return memberValue(context.director?.focusedCar, field);
    case 'director':
      return context.director ? directorValue(field, context.director) : null;
    case 'brand':
      return brandValue(field, context.session?.theme);
    case 'config':
      // The default of the catalogue steps in when there is no session, no scene config or no such
      // setting.
      return memberValue(context.session?.sceneConfig, field) ?? point.defaultValue ?? null;
    case 'trigger':
      return triggerValue(binding, context);
  }
}

function customValue(binding: DataBinding, context: BindingContext): BoundValue {
  if (binding.scope !== 'car') return readCustomField(binding, customSources(context));
  const car = selectCar(binding.selector, context);
  // The id goes along with the car because a row can name a driver whose car is null.
  return readCustomField(binding, customSources(context), {
    car,
    custId: boundCustId(binding, car, context),
  });
}

export function customSources({ customData, calculatedData }: BindingContext) {
  return { customData, calculatedData };
}

function championshipValue(point: DataPoint, binding: DataBinding, context: BindingContext): BoundValue {
  const { championship } = context;
  // A point without a rowField is about the championship as a whole and needs no driver.
  if (!point.rowField) return championshipSessionValues(championship)[point.key] ?? null;
  const custId = boundCustId(binding, selectCar(binding.selector, context), context);
  // Drivers entered by hand have ids below 0; only the table itself names them, never a car.
  const isOfTable = binding.selector?.type === 'row' && context.row && !context.row.item;
  // An id of 0 counts as none. Rows that carry an item are rows of another list, so an id below 0
  // isn't accepted from them.
  if (!championship?.standings || !custId || (custId < 0 && !isOfTable)) return null;
  const counted = countedFor(point.key);
  // While nobody has the points that a place is built on, the place means nothing beside a car.
  // The table's own rows still show it.
  if (counted && !isOfTable && !hasPoints(championship.standings, counted)) return null;
  return championshipDriverValues(championship.standings, custId)?.[point.key] ?? null;
}

/** The points that a place comes from; null for what is none. */
function countedFor(key: string): 'confirmedPoints' | 'projectedPoints' | null {
  if (key === 'projectedRank') return 'projectedPoints';
  return key === 'rank' || key === 'classRank' ? 'confirmedPoints' : null;
}

function listRowValue(field: string, row: number | null | undefined): BoundValue {
  // Rows count from 1, so 0, a fraction below 1 and NaN give null. Row 3 is not even, row 2 is.
  if (typeof row !== 'number' || !Number.isFinite(row) || row < 1) return null;
  return field === 'even' ? row % 2 === 0 : row;
}

function directorValue(field: string, director: DirectorPayload): BoundValue {
  const { replay, camCameraState, autoShot } = director;
  switch (field) {
    case 'replayState':
      return replay.state;
    case 'replaySpeed':
      return replay.speed;
    case 'replaySlowMotion':
      return replay.slowMotion;
    case 'atLiveEdge':
      // At 120 frames behind the replay still counts as live, at 121 no longer.
      return replay.state === 'live' || replay.framesToLive <= LIVE_EDGE_FRAMES;
    case 'simUiHidden':
      // An unknown camera state stays null; it must not read as "visible".
      return camCameraState === null ? null : (camCameraState & SIM_UI_HIDDEN) !== 0;
    case 'autoShotSituation':
      return autoShot?.situation ?? null;
    default:
      return memberValue(director, field);
  }
}

function brandValue(field: string, theme: SessionPayload['theme']): BoundValue {
  const value = memberValue(theme?.brand, field);
  if (field !== 'leagueName') return value;
  // An empty theme id falls back to the recommended theme as well, and an empty league name
  // becomes null.
  return themeBrandLeague(theme?.themeId || recommendedTheme, typeof value === 'string' ? value : '') || null;
}

/** In a row the fire of its car; elsewhere, and for triggers of the session, the newest one. */
function triggerValue(
  { trigger = '', field }: DataBinding,
  { triggers, rowCar }: BindingContext,
): BoundValue {
  // The trigger name comes from the binding, so only own keys count; 'toString' would otherwise
  // find an inherited method.
  const fires = triggers && Object.hasOwn(triggers, trigger) ? triggers[trigger]?.instances : undefined;
  const fire = fires?.findLast(({ carIdx }) => carIdx === null || !rowCar || carIdx === rowCar.carIdx);
  // Answers true or false even when there are no triggers at all, never null.
  if (field === 'active') return fire !== undefined;
  const snapshot = triggerSnapshotField(field);
  // A field such as 'snap.lap' reads lap from the snapshot of the fire; other fields give its
  // value.
  return (snapshot === undefined ? fire?.value : fire?.snap?.[snapshot]) ?? null;
}
