// How drivers are called on air: everywhere, and in single graphics otherwise.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { NAME_FORMATS, type NameFormat } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { Select, type SelectOption } from '../../core/ui/Select.tsx';
import { FormRows } from '../../forms/kit/FormRows.tsx';
import type { FormRow } from '../../forms/kit/rows.ts';
import { StudioApplyRow } from '../../forms/kit/StudioApplyRow.tsx';
import './sceneTexts.ts';

/** The graphics that name drivers in the form that is set here, and teams in turn with them. */
const namingOverlays: readonly OverlayKey[] = [
  'leaderboard',
  'horizontal-leaderboard',
  'relative',
  'driver-card',
  'career-card',
  'battle',
  'battle-card',
  'movers',
  'ones-to-watch',
  'position-chart',
  'grid',
  'restart-grid',
  'podium',
  'qualifying-status',
  'hot-lap-cards',
  'fastest-lap',
  'fastest-sector',
  'pit-popup',
  'penalty',
  'free-pass',
  'radio',
  'ticker',
];

/**
 * Each name format needs a text under this key, both for the general choice and for the choices by
 * overlay.
 */
const formatLabelKey = (format: NameFormat) => `control.scfg.names.format.${format}`;

/**
 * The rows in the order they appear: the name format with its exceptions by overlay, then the
 * decimals of times and those of gaps and intervals. OwnFormats can be named here, above its
 * declaration, because function declarations are hoisted.
 */
const formatRows: readonly FormRow[] = [
  {
    kind: 'select',
    labelKey: 'control.scfg.names.global',
    get: (config) => config.nameFormat,
    // The cast holds because the options are built from NAME_FORMATS alone.
    set: (format, { setNameFormat }) => setNameFormat(format as NameFormat),
    options: NAME_FORMATS.map((value) => ({ value, labelKey: formatLabelKey(value) })),
  },
  { kind: 'note', textKey: 'control.scfg.names.note' },
  { kind: 'note', textKey: 'control.scfg.names.studioNote' },
  { kind: 'own', Content: OwnFormats },
  {
    kind: 'stepper',
    min: 0,
    max: 3,
    labelKey: 'control.scfg.names.decimals',
    get: (config) => config.overlayTimeDecimals,
    set: (digits, { setOverlayTimeDecimals }) => setOverlayTimeDecimals(digits),
  },
  { kind: 'note', textKey: 'control.scfg.names.decimalsNote' },
  { kind: 'own', Content: () => <StudioApplyRow section="time-decimals" /> },
  {
    kind: 'stepper',
    min: 0,
    max: 3,
    labelKey: 'control.scfg.names.gapIntDecimals',
    get: (config) => config.gapIntervalDecimals,
    set: (digits, { setGapIntervalDecimals }) => setGapIntervalDecimals(digits),
  },
  { kind: 'note', textKey: 'control.scfg.names.gapIntDecimalsNote' },
];

/**
 * These rows set values for the whole scene and belong to no single overlay.
 */
export function NameFormatGroup() {
  return <FormRows overlayKey="" rows={formatRows} />;
}

/**
 * Two separate checkboxes and the seconds. The checkboxes can both be on, and modeOf settles which
 * of them counts for the wording below.
 */
const rotationRows: readonly FormRow[] = [
  {
    kind: 'check',
    labelKey: 'control.scfg.rotation.rotate',
    get: (config) => config.nameRotation.enabled,
    // Hands over just the changed field; the two rows that follow do the same with theirs.
    set: (enabled, { setNameRotation }) => setNameRotation({ enabled }),
  },
  {
    kind: 'check',
    labelKey: 'control.scfg.rotation.staticTeam',
    get: (config) => config.nameRotation.staticTeam,
    set: (staticTeam, { setNameRotation }) => setNameRotation({ staticTeam }),
  },
  {
    kind: 'stepper',
    labelKey: 'control.scfg.rotation.seconds',
    get: (config) => config.nameRotation.seconds,
    set: (seconds, { setNameRotation }) => setNameRotation({ seconds }),
    min: 1,
    max: 30,
    unit: 's',
  },
  { kind: 'note', textKey: 'control.scfg.rotation.note' },
  { kind: 'note', textKey: 'control.scfg.rotation.studioNote' },
  { kind: 'own', Content: OwnRotations },
];

export function NameRotationGroup() {
  return <FormRows overlayKey="" rows={rotationRows} />;
}

/**
 * Exceptions to the general name format. An overlay without an entry shows the inherit option, and
 * choosing that option sends null in place of a format.
 */
function OwnFormats() {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const formats = config.overlayNameFormats;
  return (
    <OwnChoices
      titleKey="control.scfg.names.overrides"
      own={formats}
      choiceOf={(key) => formats[key] ?? ''}
      options={[
        { value: '', label: t('control.scfg.names.inheritGlobal') },
        ...NAME_FORMATS.map((value) => ({ value, label: t(formatLabelKey(value)) })),
      ]}
      onChange={(key, format) => setters.setOverlayNameFormat(key, format || null)}
    />
  );
}

type Rotation = SceneConfig['nameRotation'];
/**
 * The modes that can be chosen for one overlay: the three results of modeOf, and one more for
 * following the general setting.
 */
type RotationMode = '' | 'on' | 'team' | 'off';

/**
 * Exceptions to the general rotation. The config stores two flags and a number of seconds for an
 * overlay, while the operator sees a single choice, so this translates both ways: modeOf for
 * reading and choose for writing.
 */
function OwnRotations() {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const { nameRotation: everywhere, overlayNameRotation: own } = config;
  // The end of the text key for the general mode, so that the inherit option can say what it
  // currently amounts to.
  const usual = { on: 'modeRotate', team: 'modeTeam', off: 'modeDriver' }[modeOf(everywhere)];
  // Writes a whole entry, or null to inherit. The select has no seconds, so an existing entry
  // keeps its own and a new one copies the general value. With 8 seconds in general, choosing
  // 'team' for an overlay without an entry gives { enabled: false, staticTeam: true, seconds: 8 }.
  // Changing that overlay to 'on' later keeps the 8, even if the general value is 12 by then.
  const choose = (key: string, mode: RotationMode) =>
    setters.setOverlayNameRotation(
      key,
      mode === ''
        ? null
        : {
            enabled: mode === 'on',
            staticTeam: mode === 'team',
            seconds: own[key]?.seconds ?? everywhere.seconds,
          },
    );
  return (
    <OwnChoices<RotationMode>
      titleKey="control.scfg.rotation.overrides"
      own={own}
      choiceOf={(key) => (own[key] ? modeOf(own[key]) : '')}
      options={[
        {
          value: '',
          label: t('control.scfg.rotation.inherit', { mode: t(`control.scfg.rotation.${usual}`) }),
        },
        { value: 'on', label: t('control.scfg.rotation.optRotate') },
        { value: 'team', label: t('control.scfg.rotation.optTeam') },
        { value: 'off', label: t('control.scfg.rotation.optDriver') },
      ]}
      onChange={choose}
    />
  );
}

/**
 * The static team wins over rotation: with both flags set the result is 'team'. Only with
 * staticTeam off does enabled decide between 'on' and 'off'.
 */
function modeOf({ enabled, staticTeam }: Rotation): 'on' | 'team' | 'off' {
  if (staticTeam) return 'team';
  return enabled ? 'on' : 'off';
}

interface OwnChoicesProps<V extends string> {
  titleKey: string;
  /** By overlay: what differs from the rest. */
  own: Readonly<Record<string, unknown>>;
  /**
   * Gives the current choice for any overlay, so it must also answer for one that has no entry.
   */
  choiceOf: (key: string) => V;
  options: readonly SelectOption<V>[];
  onChange: (key: string, value: V) => void;
}

/**
 * Draws one select for each overlay in a nested section, shared by the name formats and the
 * rotations. It keeps no state: choices are read through choiceOf and reported through onChange.
 */
function OwnChoices<V extends string>({ titleKey, own, choiceOf, options, onChange }: OwnChoicesProps<V>) {
  const t = useTranslate();
  // Entries for overlays outside the known list are shown after it, so that they can still be
  // changed or set back. An own map with 'podium' and one unknown key gives the 22 known lines and
  // one more.
  const others = Object.keys(own).filter((key) => !namingOverlays.some((known) => known === key));
  const keys = [...namingOverlays, ...others];
  // Counts the entries that are stored, not the lines shown. With none, the section has no hint.
  const count = Object.keys(own).length;
  return (
    <NestedSection title={t(titleKey)} hint={count > 0 && t('control.scfg.names.nSet', { n: count })}>
      {keys.map((key) => {
        // A key without a display name is shown as it is.
        const label = overlayDisplayName(key, undefined, t) ?? key;
        return (
          <div key={key} className="ui-line">
            <span>{label}</span>
            <Select
              label={label}
              value={choiceOf(key)}
              options={options}
              onChange={(value) => onChange(key, value)}
            />
          </div>
        );
      })}
    </NestedSection>
  );
}
