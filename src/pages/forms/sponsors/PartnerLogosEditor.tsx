/*
 * Lists the broadcast's partners as cards on which names, captions, logos and the way logos are
 * drawn can be edited. The partner list belongs to the caller: each edit builds a new list and
 * hands it up, and the cards redraw when it comes back as a prop. Only passing things are kept
 * here, such as running uploads, the last error and which card was added last. Edits to a card's
 * fields and finished uploads go through one function that starts from the newest list, because an
 * upload ends long after the render that began it.
 */
import { useRef, useState } from 'react';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { pictureTooLarge } from '../../core/server/uploadErrors.ts';
import { storePicture } from '../../core/server/uploads.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { focusOn } from '../../core/ui/focusOn.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { shownName } from '../../core/ui/named.ts';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { hasOwnGround } from './hasOwnGround.ts';
import { PartnerColorsField } from './PartnerColorsField.tsx';
import '../../core/texts/forms/formTexts.ts';
import '../../core/texts/uploads/uploadTexts.ts';
import './sponsorFormTexts.ts';
import '../kit/form.css';
import './sponsors.css';

export interface PartnerLogosEditorProps {
  readonly partners: readonly Partner[];
  /** How often each has been on air in this session. */
  readonly impressions: Readonly<Record<string, number>>;
  /**
   * Gets the complete list each time, not just the partner that changed.
   */
  readonly onChange: (partners: Partner[]) => void;
}

/** Undefined takes a field out. */
type Change = Patch<Partner>;

/**
 * Names the field an upload fills, so one upload function serves both pictures.
 */
type LogoField = 'logo' | 'logoLight';

/**
 * 'auto' is the choice for a partner without a stored bay; picking it takes the field out again.
 */
const BAYS = ['auto', 'dark', 'light'] as const;

/** The broadcast's partners and how their logos are drawn. */
export function PartnerLogosEditor({ partners, impressions, onChange }: PartnerLogosEditorProps) {
  const t = useTranslate();
  // Ids and not a single flag, so that uploads for different partners can run side by side and
  // block only their own cards.
  const [busy, setBusy] = useState<readonly string[]>([]);
  const [error, setError] = useState<string | null>(null);
  // Lets the card of the latest added partner put the focus into its name field.
  const [added, setAdded] = useState<string | null>(null);
  // An upload takes a while: what was edited meanwhile stays.
  const newest = useRef(partners);
  newest.current = partners;

  // Reads the list at the moment of the call. If the partner was removed while its upload ran, no
  // id matches and it does not come back.
  const change = (id: string, fields: Change) =>
    onChange(newest.current.map((partner) => (partner.id === id ? patched(partner, fields) : partner)));
  const add = () => {
    // The first eight characters of a random UUID keep the id short. Impressions are looked up by
    // it and placements refer to it, so it stays the same when the name changes.
    const id = `partner-${randomUuid().slice(0, 8)}`;
    // Name and logo start empty and are filled in on the card; until there is a logo, its button
    // shows a text instead.
    onChange([...partners, { id, name: '', logo: '', knockout: true }]);
    setAdded(id);
  };
  // Stores the picture and then enters its address in the given field. One error text serves all
  // cards, so starting an upload clears the message of an earlier one.
  const upload = async (id: string, field: LogoField, file: File) => {
    setError(null);
    // Turned away before the card is marked busy, so there is no mark to take back.
    if (isSvg(file)) return setError(t('control.upload.svgRefused'));
    setBusy((ids) => [...ids, id]);
    // Storing the file and looking at its ground do not depend on each other and run at the same
    // time; the card changes once both are done.
    const [stored, isSign] = await Promise.all([storePicture('bumper', file), hasOwnGround(file)]);
    // Comes before the result is looked at, so a refused picture frees the card's buttons just as
    // a stored one does.
    setBusy((ids) => ids.filter((one) => one !== id));
    // Address and knockout go in one change. A picture with its own ground turns knockout off; any
    // other leaves it as it was, so an upload does not switch it back on.
    if (stored.ok) change(id, { [field]: stored.url, ...(isSign && { knockout: false }) });
    else if (stored.error === 'unreadable') setError(t('control.upload.pictureUnreadable'));
    else if (stored.error === 'picture_too_large') setError(pictureTooLarge(t));
    else setError(t('control.stings.partners.uploadFailed', { error: stored.error }));
  };
  return (
    <div className="form-block">
      <p className="form-note">{t('control.stings.partners.note')}</p>
      {partners.length === 0 && <p className="form-note">{t('control.stings.partners.empty')}</p>}
      {partners.map((partner) => (
        <PartnerCard
          key={partner.id}
          partner={partner}
          airings={impressions[partner.id] ?? 0}
          isBusy={busy.includes(partner.id)}
          isNew={partner.id === added}
          onChange={(fields) => change(partner.id, fields)}
          onUpload={(field, file) => void upload(partner.id, field, file)}
          onRemove={() => onChange(partners.filter(({ id }) => id !== partner.id))}
        />
      ))}
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
      <div>
        <Button icon="plus" onClick={add}>
          {t('control.stings.partners.add')}
        </Button>
      </div>
    </div>
  );
}

interface CardProps {
  partner: Partner;
  /**
   * Zero for a partner with no entry in the impressions.
   */
  airings: number;
  isBusy: boolean;
  /** Added just now: the keyboard goes to its name. */
  isNew: boolean;
  /**
   * Takes only the fields that change; the editor puts them into the partner.
   */
  onChange: (fields: Change) => void;
  onUpload: (field: LogoField, file: File) => void;
  onRemove: () => void;
}

/** One line; how the logo is drawn stands below it on demand. */
function PartnerCard({ partner, airings, isBusy, isNew, onChange, onUpload, onRemove }: CardProps) {
  const t = useTranslate();
  // Held by the card itself, so several can stand open at once.
  const [isOpen, setOpen] = useState(false);
  // The defaults stand in for fields that are not stored, and the controls below keep it so:
  // committing a scale of 1.25 stores it, committing 1 afterwards removes the field. A caption of
  // nothing but spaces is removed in the same way.
  const { name, logo, logoLight, knockout, scale = 1, bay = 'auto', colors, caption = '' } = partner;
  const choose = t('control.stings.partners.choose');
  // Both file buttons share the busy mark, so a card runs one upload at a time. The knockout look
  // applies only once there is a logo, not to the text shown in its place.
  return (
    <section className="spf-partner" aria-label={shownName(t, name)}>
      <div className="spf-partner-head">
        <FileButton
          accept="image/*"
          className={`spf-logo ${logo && knockout ? 'knockout' : ''}`}
          data-bay={bay}
          aria-label={`${t('control.stings.partners.logo')}: ${choose}`}
          title={logo ? choose : t('control.stings.partners.noAsset')}
          busy={isBusy}
          disabled={isBusy}
          onPick={([file]) => onUpload('logo', file)}
        >
          {logo ? <img src={resolveMediaPath(logo)} alt="" /> : t('control.stings.partners.noLogo')}
        </FileButton>
        <TextField
          ref={isNew ? focusOn : null}
          label={t('control.stings.partners.namePlaceholder')}
          placeholder={t('control.stings.partners.namePlaceholder')}
          value={name}
          maxLength={60}
          onCommit={(text) => onChange({ name: text })}
        />
        <TextField
          label={t('control.stings.partners.caption')}
          title={t('control.stings.partners.captionTitle')}
          placeholder={t('control.stings.partners.captionPlaceholder')}
          value={caption}
          maxLength={60}
          onCommit={(text) => onChange({ caption: text.trim() || undefined })}
        />
        <span className="ui-soft" title={t('control.stings.partners.airingsTitle')}>
          {t('control.stings.partners.airings', { n: airings })}
        </span>
        <Button
          kind="quiet"
          icon="adjustments-horizontal"
          label={t('control.stings.partners.drawn')}
          on={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
        <ConfirmButton
          kind="quiet"
          icon="trash"
          label={t('control.stings.partners.remove')}
          onConfirm={onRemove}
        />
      </div>
      {isOpen && (
        <>
          <Line
            label={t('control.stings.partners.logoLight')}
            tip={t('control.stings.partners.logoLightTitle')}
          >
            <FileButton
              icon="upload"
              accept="image/*"
              busy={isBusy}
              disabled={isBusy}
              onPick={([file]) => onUpload('logoLight', file)}
            >
              {t('control.stings.partners.choose')}
            </FileButton>
            {logoLight && (
              <Button
                kind="quiet"
                icon="x"
                label={t('control.stings.partners.logoLightRemove')}
                onClick={() => onChange({ logoLight: undefined })}
              />
            )}
          </Line>
          <Line
            label={t('control.stings.partners.knockout')}
            tip={t('control.stings.partners.knockoutTitle')}
          >
            <Toggle on={knockout} onChange={(on) => onChange({ knockout: on })} />
          </Line>
          <Line label={t('control.stings.partners.scale')} tip={t('control.stings.partners.scaleTitle')}>
            <NumberField
              value={scale}
              min={0.4}
              max={2}
              step={0.05}
              decimals={2}
              onCommit={(next) => onChange({ scale: next === 1 ? undefined : next })}
            />
          </Line>
          <Line label={t('control.k.bay')} tip={t('control.k.bay.title')}>
            <Select
              value={bay}
              options={BAYS.map((value) => ({ value, label: t(`control.k.bay.${value}`) }))}
              onChange={(next) => onChange({ bay: next === 'auto' ? undefined : next })}
            />
          </Line>
          <PartnerColorsField pt={colors} onChange={(next) => onChange({ colors: next })} />
        </>
      )}
    </section>
  );
}

/**
 * Looks at the type and at the name, since a browser may leave the type of a file empty.
 * 'image/svg+xml' is caught by the first test, a file 'logo.SVGZ' without a type by the second.
 */
function isSvg({ type, name }: File): boolean {
  return /svg/i.test(type) || /\.svgz?$/i.test(name);
}
