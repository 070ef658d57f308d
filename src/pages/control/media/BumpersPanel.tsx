/*
 * Shows the adverts of the scene and the ad break, and sends the commands that play or stop them.
 * Two paths run side by side: lasting changes go through `setMedia` into the scene, while playing
 * and clearing go to the overlay hub client. What is on air is not tracked here but read back from
 * the 'session' topic, so lamps and buttons follow that report and not the click. The panel also
 * holds the draft being edited and has to close it when its advert is removed.
 */
import equal from 'fast-deep-equal';
import { useEffect, useReducer, useState } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { isImageUrl, type MediaItem, mediaItem } from '#common/domain/scene/media/item.ts';
import { MAX_AD_BREAK } from '#common/domain/scene/media/section.ts';
import { read } from '#common/domain/scene/section.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useShowNotes, wasInThisShow } from '../../core/live/showNotes.ts';
import { useTopic, useTopicKnown } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Lamp } from '../../core/ui/Lamp.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { useEditedEntry } from '../../core/windows/useEditedEntry.ts';
import { AdvertEditor } from './AdvertEditor.tsx';
import { useFileFault } from './useFileFault.ts';
import './mediaTexts.ts';
import '../stings/stings.css';
import './media.css';

/** Arms, plays and edits adverts, one by one or as a break. */
export function BumpersPanel() {
  const t = useTranslate();
  // Takes a patch of the media section, so the fields left out are not part of the change. Its
  // result tells `save` whether the change was sent.
  const { setMedia } = useSceneControls().setters;
  // Until the session topic has arrived the whole pane is inert, and the arm check shows as off
  // whatever the scene says.
  const isKnown = useTopicKnown('session');
  const isArmed = useSceneValue(({ media }) => media.enabled);
  const items = useSceneValue(({ media }) => media.items);
  // `edited` is the draft or null, `edit` opens an advert or closes the editor with null, and
  // `change` patches the draft. The stored `items` stay as they are until `save`.
  const [edited, edit, change] = useEditedEntry('adverts', items);

  // Replaces the advert in its place if the id is known and appends it otherwise. With a and b
  // stored, saving b keeps the order, and saving c gives a, b, c.
  const save = (advert: MediaItem) => {
    const isOld = items.some(({ id }) => id === advert.id);
    const isSent = setMedia({
      items: isOld ? items.map((item) => (item.id === advert.id ? advert : item)) : [...items, advert],
    });
    // The editor closes only after a sent change. If `setMedia` reports otherwise, the draft stays
    // open and nothing typed is lost.
    if (isSent) edit(null);
  };
  return (
    // Nothing can be changed before it is known what there is.
    <div className="ui-pane adv" inert={!isKnown}>
      <div className="ui-pane-body">
        <section className="stg-head">
          <h3>{t('control.bumpers.title')}</h3>
          <span title={t('control.bumpers.armTitle')}>
            <Check checked={isKnown && isArmed} onChange={(enabled) => setMedia({ enabled })}>
              {t('control.bumpers.armed')}
            </Check>
          </span>
          <Button
            size="s"
            icon="plus"
            onClick={() => edit(read(mediaItem, { id: newAdvertId(), role: 'ad', kind: 'card' }))}
          >
            {t('control.bumpers.addAdvert')}
          </Button>
          <OffProgram />
        </section>
        <OnAir />
        <Adverts
          onEdit={edit}
          onRemoved={(id) => {
            // An open draft of a removed advert has to go as well: its id would no longer be found
            // in `items`, and saving would append the advert again.
            if (edited?.id === id) edit(null);
          }}
        />
        <AdBreak />
        {edited && (
          <AdvertEditor
            key={edited.id}
            draft={edited}
            change={change}
            onSave={save}
            onCancel={() => edit(null)}
          />
        )}
      </div>
    </div>
  );
}

/** The last break may still name an advert that was deleted, so names aren't used again. */
function newAdvertId(): string {
  // Milliseconds written in base 36, so a clock value of 36000 would give 'ad-rs0'. A number taken
  // from the length of the list would come round again after a deletion.
  return `ad-${Date.now().toString(36)}`;
}

/**
 * No session yet and no active bumper both come out as the same empty list, so callers need no
 * check for null. The ids are compared by content, so a session update with the same ids doesn't
 * count as a change.
 */
function useOnAirIds(): readonly string[] {
  return useTopic('session', ({ activeBumper }) => activeBumper?.ids ?? nothing, equal) ?? nothing;
}
/**
 * One shared array, so the empty result keeps its identity between renders. It may stand below the
 * hook because it is read only when a component renders, after the module has run.
 */
const nothing: readonly string[] = [];

/** What plays on a program without adverts is seen by nobody. */
function useAirLamp(): 'air' | 'warn' {
  // Decides the colour only. Whether a lamp is shown at all depends on the on-air ids, which the
  // callers check.
  return useSceneValue((config) => (isOverlayOn(config, 'bumper') ? 'air' : 'warn'));
}

/**
 * Warns when adverts are armed while the bumper overlay is off, and offers to switch that overlay
 * on.
 */
function OffProgram() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const isOn = useSceneValue((config) => isOverlayOn(config, 'bumper'));
  const isArmed = useSceneValue(({ media }) => media.enabled);
  // Of the four combinations just one shows the banner: overlay off and adverts armed. Disarmed
  // adverts need no warning.
  if (isOn || !isArmed) return null;
  return (
    <Banner
      level="warn"
      fact={t('control.bumpers.offProgram')}
      actions={
        <Button size="s" onClick={() => actions.setFeatureManual('bumper', true)}>
          {t('control.bumpers.putOnProgram')}
        </Button>
      }
    />
  );
}

/**
 * Names what is playing, in playing order, with a button to clear it.
 */
function OnAir() {
  const t = useTranslate();
  const items = useSceneValue(({ media }) => media.items);
  const ids = useOnAirIds();
  const lamp = useAirLamp();
  if (ids.length === 0) return <p className="adv-air stg-note">{t('control.bumpers.nothingOnAir')}</p>;
  // Goes through the ids and not the items, so order and repeats survive: ids a, b, a show as 'a →
  // b → a'. An id without an item gives an empty array, which `flatMap` drops, so with b deleted
  // the line reads 'a → a'.
  const names = ids.flatMap((id) => items.find((item) => item.id === id) ?? []).map(({ name }) => name);
  return (
    <div className="adv-air">
      <Lamp state={lamp} />
      <span>{t('control.bumpers.onAir')}</span>
      <b className="ui-cut">{names.map((name) => name || t('control.bumpers.unnamed')).join(' → ')}</b>
      <Button size="s" onClick={() => getOverlayHubClient().clearBumper()}>
        {t('control.bumpers.clear')}
      </Button>
    </div>
  );
}

/**
 * `onRemoved` gets the id after the removal was requested, so the parent can close an editor that
 * still holds the advert.
 */
interface AdvertsProps {
  onEdit: (advert: MediaItem) => void;
  onRemoved: (id: string) => void;
}

/**
 * Lists the items with the role 'ad' and asks before deleting one. Changes must start from the
 * full `items`, not from the filtered `adverts`, or items with another role would be wiped from
 * the scene.
 */
function Adverts({ onEdit, onRemoved }: AdvertsProps) {
  const t = useTranslate();
  const { setMedia } = useSceneControls().setters;
  const { items, adBreak } = useSceneValue(({ media }) => media);
  const onAir = useOnAirIds();
  // The advert waiting for confirmation; null means that no dialog is open.
  const [doomed, doom] = useState<MediaItem | null>(null);
  const adverts = items.filter(({ role }) => role === 'ad');
  // Clears the air, takes the advert out of the scene, tells the parent and closes the dialog, in
  // this order.
  const remove = ({ id }: MediaItem) => {
    // `clearBumper` takes no id, so removing one advert of a running break stops the whole break.
    if (onAir.includes(id)) getOverlayHubClient().clearBumper();
    // List and break go out in one patch, so no state is sent in which the break names an advert
    // that this very change removes. All its places in the break go: a, b, a without a leaves b.
    // If it isn't in the break, `adBreak` is left out of the patch.
    setMedia({
      items: items.filter((item) => item.id !== id),
      ...(adBreak.includes(id) && { adBreak: adBreak.filter((other) => other !== id) }),
    });
    onRemoved(id);
    doom(null);
  };
  return (
    <PanelBlock
      id="bumpers.adverts"
      title={t('control.bumpers.advertisements')}
      summary={adverts.length}
      defaultOpen
    >
      {adverts.length === 0 && <p className="stg-note">{t('control.bumpers.noAds')}</p>}
      {adverts.map((advert) => (
        <Advert
          key={advert.id}
          advert={advert}
          isOnAir={onAir.includes(advert.id)}
          onEdit={() => onEdit(advert)}
          onRemove={() => doom(advert)}
        />
      ))}
      {doomed && (
        <ConfirmDialog
          title={t(
            onAir.includes(doomed.id)
              ? 'control.bumpers.deleteConfirmOnAir'
              : 'control.bumpers.deleteConfirm',
            { name: doomed.name || t('control.bumpers.unnamed') },
          )}
          confirmWords={t('control.bumpers.delete')}
          onConfirm={() => remove(doomed)}
          onCancel={() => doom(null)}
        />
      )}
    </PanelBlock>
  );
}

interface AdvertProps {
  advert: MediaItem;
  isOnAir: boolean;
  onEdit: () => void;
  onRemove: () => void;
}

/**
 * A fault of the file takes the place of the kind badge, so a row shows one or the other. Firing
 * needs armed adverts, while editing, deleting and filling the break also work when they are
 * disarmed.
 */
function Advert({ advert, isOnAir, onEdit, onRemove }: AdvertProps) {
  const t = useTranslate();
  const { setMedia } = useSceneControls().setters;
  const { enabled, adBreak } = useSceneValue(({ media }) => media);
  const name = advert.name || t('control.bumpers.unnamed');
  const lamp = useAirLamp();
  // Only the length is checked, so the same advert can be added again. A break that is already
  // longer than the maximum counts as full too.
  const isFull = adBreak.length >= MAX_AD_BREAK;
  // Media is judged by its main file and a card by its clip, as those are the files an advert of
  // that kind can play.
  const fault = useFileFault(advert.kind === 'media' ? advert.mediaUrl : advert.clipUrl, isOnAir);
  return (
    <div className="ui-line adv-row">
      <span className="stg-name">
        {isOnAir && <Lamp state={lamp} />}
        <span className="ui-cut">{name}</span>
        {fault ? (
          <span title={t(faultTexts[fault].title)}>
            <Badge tone="warn">{t(faultTexts[fault].words)}</Badge>
          </span>
        ) : (
          <Badge>{t(kindKey(advert))}</Badge>
        )}
      </span>
      <span className="stg-set">
        <Button
          size="s"
          disabled={!enabled}
          title={t(enabled ? 'control.bumpers.fireAdvertTitle' : 'control.bumpers.armAdsFirst')}
          onClick={() => getOverlayHubClient().triggerBumper(advert.id)}
        >
          {t(isOnAir ? 'control.bumpers.reFire' : 'control.bumpers.fire')}
        </Button>
        <Button
          size="s"
          icon="plus"
          disabled={isFull}
          title={
            isFull ? t('control.bumpers.breakFull', { max: MAX_AD_BREAK }) : t('control.bumpers.addToBreak')
          }
          onClick={() => setMedia({ adBreak: [...adBreak, advert.id] })}
        >
          {t('control.bumpers.plusBreak')}
        </Button>
        <Button size="s" kind="quiet" icon="pencil" label={t('control.bumpers.edit')} onClick={onEdit} />
        <Button
          size="s"
          kind="quiet"
          icon="x"
          aria-label={t('control.bumpers.delete.aria', { name })}
          title={t('control.bumpers.delete')}
          onClick={onRemove}
        />
      </span>
    </div>
  );
}

/**
 * Keyed by the fault names that `useFileFault` reports: `words` go on the badge and `title` into
 * its tooltip.
 */
const faultTexts = {
  missing: { words: 'control.bumpers.fileMissing', title: 'control.bumpers.fileMissing.title' },
  unplayable: { words: 'control.bumpers.unplayable', title: 'control.bumpers.editor.unplayable' },
} as const;

/**
 * A card is named after its template, so 'squeeze' gives `control.bumpers.template.squeeze`. Media
 * without an address is looked up as '', which avoids a check for undefined.
 */
function kindKey({ kind, mediaUrl, template }: MediaItem): string {
  if (kind === 'card') return `control.bumpers.template.${template}`;
  return isImageUrl(mediaUrl ?? '') ? 'control.bumpers.kind.picture' : 'control.bumpers.kind.video';
}

/**
 * Orders, plays and stops the break. The list needs unique keys though ids may repeat, so each key
 * adds how often the id came before: a, b, a becomes 'a 0', 'b 0', 'a 1'. Only the ids are stored;
 * the keys are worked out anew at each render.
 */
function AdBreak() {
  const t = useTranslate();
  const { setMedia } = useSceneControls().setters;
  const { enabled, adBreak, items } = useSceneValue(({ media }) => media);
  // True for a single advert on air as well, so the play button turns into the stop button in that
  // case too.
  const isOnAir = useOnAirIds().length > 0;
  // An advert may stand in it twice.
  const entries = adBreak.map((id, at) => ({
    id,
    key: `${id} ${adBreak.slice(0, at).filter((other) => other === id).length}`,
  }));
  // Tells two gaps apart: an advert that exists but has an empty name, and an id in the break
  // whose advert is gone.
  const nameOf = (id: string) => {
    const advert = items.find((item) => item.id === id);
    return advert ? advert.name || t('control.bumpers.unnamed') : t('control.bumpers.deleted');
  };
  // Removing compares the entry objects and not their ids, so taking out the second a of a, b, a
  // leaves a, b. A comparison by id would remove both.
  return (
    <PanelBlock
      id="bumpers.break"
      title={t('control.bumpers.adBreak')}
      summary={`${adBreak.length}/${MAX_AD_BREAK}`}
      defaultOpen
    >
      {entries.length === 0 ? (
        <p className="stg-note">{t('control.bumpers.breakEmpty', { max: MAX_AD_BREAK })}</p>
      ) : (
        <OrderList
          label={t('control.bumpers.adBreak')}
          items={entries}
          keyOf={({ key }) => key}
          nameOf={({ id }) => nameOf(id)}
          onMove={(moved) => setMedia({ adBreak: moved.map(({ id }) => id) })}
          onRemove={(gone) =>
            setMedia({ adBreak: entries.filter((one) => one !== gone).map(({ id }) => id) })
          }
        />
      )}
      <div className="stg-keys">
        {isOnAir ? (
          <Button
            icon="player-stop"
            title={t('control.bumpers.stopOnAirTitle')}
            onClick={() => getOverlayHubClient().clearBumper()}
          >
            {t('control.bumpers.stopAdBreak')}
          </Button>
        ) : (
          <Button
            icon="player-play"
            disabled={!enabled || adBreak.length === 0}
            title={t(enabled ? 'control.bumpers.playBreakTitle' : 'control.bumpers.armAdsFirst')}
            onClick={() => getOverlayHubClient().triggerAdBreak([...adBreak])}
          >
            {t('control.bumpers.playAdBreak')}
          </Button>
        )}
      </div>
      <LastBreak />
    </PanelBlock>
  );
}

/**
 * Tells how many full minutes ago the last break ran, and only for a break in the current show.
 */
function LastBreak() {
  const t = useTranslate();
  const { adBreakAt } = useShowNotes();
  // The count is never read. Raising it makes React render again, and that render reads the clock
  // anew.
  const [, draw] = useReducer((count: number) => count + 1, 0);
  // A time stamp slightly ahead of `serviceNow()` is held at 0, as rounding down would otherwise
  // show -1 minutes. Infinity stands for no break and never reaches the screen, because
  // `isThisShow` is false then.
  const ageMs = adBreakAt === null ? Infinity : Math.max(0, serviceNow() - adBreakAt);
  const minutes = Math.floor(ageMs / 60_000);
  const isThisShow = adBreakAt !== null && wasInThisShow(adBreakAt);
  // Without a dependency list this runs after each render and sets one timer for the next full
  // minute. At an age of 150000 ms the text says 2 and the timer waits 30000 ms, after which it
  // says 3. The cleanup drops the old timer first, so they don't pile up. The early return also
  // keeps the infinite age out of the remainder, which would be NaN.
  useEffect(() => {
    if (!isThisShow) return;
    const turn = setTimeout(draw, 60_000 - (ageMs % 60_000));
    return () => clearTimeout(turn);
  });
  return isThisShow && <p className="stg-note">{t('control.bumpers.lastBreak', { n: minutes })}</p>;
}
