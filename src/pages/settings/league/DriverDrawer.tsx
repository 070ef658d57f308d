/*
 * Draws the side panel for one driver of a league's roster and turns what the operator does there
 * into league actions. The row comes in from outside and isn't changed here: saving, approving and
 * marking as reviewed go out through onAction, and new content shows once a new row is passed in.
 * The two forms, for the entry and for the notes, keep unsaved text under a name made of league
 * and driver, and hand it to useUnsaved together with the stored values. What the driver's own
 * profile says is listed without inputs. One shared frame, Card, gives these blocks their heading
 * and hint.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { LeagueAction, LeagueRosterEntry, RosterStub } from '#common/domain/bridge/league.ts';
import { profileLimits } from '#common/domain/league/profileLimits.ts';
import { leagueTextLimits } from '#common/domain/league/text.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { loadDriverCard } from '../pieces.ts';
import { DriverPhoto, PhotoPill } from './DriverPhoto.tsx';
import { photoState, rosterName } from './rosterValues.ts';
import { useUnsaved } from './useUnsaved.ts';
import './leagueTexts.ts';

/**
 * The three rights decide separately what can be changed: the entry, the photo with its review,
 * and the notes. Without the right to edit, a form still shows its values, but its fields are
 * disabled and its save button is left out.
 */
interface Props {
  leagueId: string;
  row: LeagueRosterEntry;
  canEditStubs: boolean;
  canApprove: boolean;
  canEditNotes: boolean;
  /**
   * While it is true, fields and action buttons are disabled, so no second action starts from here
   * on top of a running one. Closing stays possible.
   */
  busy: boolean;
  /** Answers whether it went through. */
  onAction: (action: LeagueAction) => Promise<boolean>;
  onClose: () => void;
}

/** Everything that the league knows of one driver, and what it can change. */
export function DriverDrawer(props: Props) {
  const { leagueId, row, canEditStubs, canApprove, canEditNotes, busy, onAction, onClose } = props;
  const t = useTranslate();
  const { custId, profile, context } = row;
  // Approving needs a photo hash and a state other than approved; revoking needs the approved
  // state. So at most one of the two buttons is there at a time. Approval sends the hash along,
  // which ties it to the picture that this row names; revoking sends just the driver.
  const photo = photoState(row);
  const photoHash = profile?.photoHash;
  const head = useRef<HTMLElement>(null);
  // In a narrow window it stands above a list that may be scrolled far down.
  useEffect(() => {
    // With 'nearest' the page doesn't move if the header is in view already. The effect hangs on
    // the driver's number and not on the row, so a renewed row of the same driver doesn't scroll
    // the operator away from what he is typing.
    if (custId) head.current?.scrollIntoView({ block: 'nearest' });
  }, [custId]);
  const DriverCard = lazyPage(loadDriverCard);
  // The keys with the driver's number make React build both forms and the driver card anew when
  // another driver is opened. Without them the state inside would pass from one driver to the
  // next. ProfileCard has no state and needs no key.
  return (
    <aside className="lp-drawer" aria-label={t('control.settings.league.drawer.title')}>
      <header ref={head} className="lp-bar">
        <h3>{rosterName(row)}</h3>
        <span className="ui-faint">{custId}</span>
        <Button
          kind="quiet"
          size="s"
          icon="x"
          className="lp-end"
          label={t('control.settings.league.drawer.close')}
          onClick={onClose}
        />
      </header>
      <Card title={t('control.settings.league.drawer.photo')}>
        <div className="lp-bar">
          <DriverPhoto driver={row} large />
          {photoHash && <PhotoPill driver={row} />}
          {canApprove && photoHash && photo !== 'approved' && (
            <Button
              size="s"
              disabled={busy}
              onClick={() => void onAction({ type: 'photoApprove', leagueId, custId, photoHash })}
            >
              {t('control.settings.league.photo.approve')}
            </Button>
          )}
          {canApprove && photo === 'approved' && (
            <Button
              size="s"
              disabled={busy}
              onClick={() => void onAction({ type: 'photoRevoke', leagueId, custId })}
            >
              {t('control.settings.league.photo.revoke')}
            </Button>
          )}
        </div>
        {!photoHash && <p className="set-note">{t('control.settings.league.photo.none')}</p>}
      </Card>
      <StubCard
        key={`stub ${custId}`}
        name={`league.stub.${leagueId}.${custId}`}
        context={context}
        canEdit={canEditStubs}
        busy={busy}
        onSave={(next) => onAction({ type: 'stubSet', leagueId, custId, stub: next })}
      />
      <ProfileCard
        row={row}
        canReview={canApprove && !busy}
        onReviewed={() => void onAction({ type: 'markReviewed', leagueId, custId })}
      />
      <NotesCard
        key={`notes ${custId}`}
        name={`league.notes.${leagueId}.${custId}`}
        notes={context.notes ?? ''}
        canEdit={canEditNotes}
        busy={busy}
        onSave={(text) => onAction({ type: 'noteSet', leagueId, custId, notes: text })}
      />
      <DriverCard key={custId} custId={custId} />
    </aside>
  );
}

/**
 * The title takes nodes and not just text, since the profile's heading carries an icon. An absent
 * or empty hint leaves no paragraph behind.
 */
function Card({ title, hint, children }: { title: ReactNode; hint?: string; children: ReactNode }) {
  return (
    <section className="lp-card">
      <h4>{title}</h4>
      {hint && <p className="set-note">{hint}</p>}
      {children}
    </section>
  );
}

/**
 * Required, so that the form has a text for each field, also where the roster has none. The
 * driver's number is left out: it is added when the action is sent.
 */
type Stub = Required<Omit<RosterStub, 'custId'>>;

/**
 * The order here is the order of the inputs. Each key also ends the name of its label's text, so a
 * new field needs a text under control.settings.league.stub as well as a place in the initial
 * values of StubCard.
 */
const stubFields: readonly { key: keyof Stub; max: number; clean?: (text: string) => string }[] = [
  { key: 'stubDisplayName', max: profileLimits.displayName },
  { key: 'stubTeam', max: profileLimits.team },
  {
    key: 'stubCarNumber',
    max: leagueTextLimits.carNumber,
    // It stays text and never becomes a number, so leading zeros survive: "#07 b" becomes "07b".
    clean: (text) => text.replace(/[^a-z0-9]/gi, ''),
  },
  { key: 'stubCountry', max: 2, clean: (text) => text.toUpperCase().replace(/[^A-Z]/g, '') },
  { key: 'stubHometown', max: profileLimits.stubHometown },
];

/**
 * What the two forms have in common; T is what one save hands over: all fields of the entry at
 * once, or the text of the notes.
 */
interface FormProps<T> {
  /** Under which the unsaved text is kept. */
  name: string;
  canEdit: boolean;
  busy: boolean;
  /**
   * Resolves to whether the save went through, as onAction does.
   */
  onSave: (value: T) => Promise<boolean>;
}

function StubCard({
  name,
  context,
  canEdit,
  busy,
  onSave,
}: FormProps<Stub> & { context: LeagueRosterEntry['context'] }) {
  const t = useTranslate();
  // Missing values become empty strings, so the inputs are controlled from the start and a field
  // that was never filled compares like one that is empty.
  const stub = useUnsaved<Stub>(
    name,
    {
      stubDisplayName: context.stubDisplayName ?? '',
      stubTeam: context.stubTeam ?? '',
      stubCarNumber: context.stubCarNumber ?? '',
      stubCountry: context.stubCountry ?? '',
      stubHometown: context.stubHometown ?? '',
    },
    onSave,
  );
  // Cleaning comes before cutting, so characters that are dropped don't use up the length. For the
  // country, "d1e" becomes "D1E", then "DE", and fits its two places; cut first, it would end as
  // "D". Typing passes on just the field that changed.
  return (
    <Card
      title={t('control.settings.league.drawer.entry')}
      hint={t('control.settings.league.drawer.entryHint')}
    >
      {stubFields.map(({ key, max, clean = (text) => text }) => (
        <div key={key} className="lp-field">
          <span>{t(`control.settings.league.stub.${key}`)}</span>
          <TextField
            wide
            label={t(`control.settings.league.stub.${key}`)}
            value={stub.value[key]}
            disabled={!canEdit || busy}
            onChange={(text) => stub.type({ [key]: clean(text).slice(0, max) })}
          />
        </div>
      ))}
      {canEdit && (
        <Button disabled={busy || !stub.isUnsaved} onClick={stub.save}>
          {t('control.settings.league.stub.save')}
        </Button>
      )}
    </Card>
  );
}

/**
 * Each key is used twice: to read the profile and to end the name of the label's text. The display
 * name isn't among them because its label is called "name".
 */
const profileLines = ['pronunciation', 'nationality', 'team', 'bio', 'highlights'] as const;
/**
 * A site that isn't listed here is shown under its own key.
 */
const socialNames: Readonly<Record<string, string>> = {
  twitch: 'Twitch',
  youtube: 'YouTube',
  x: 'X',
  instagram: 'Instagram',
  tiktok: 'TikTok',
  discord: 'Discord',
};

/** What the driver says of himself: only he changes it. */
function ProfileCard({
  row: { profile, context },
  canReview,
  onReviewed,
}: {
  row: LeagueRosterEntry;
  canReview: boolean;
  onReviewed: () => void;
}) {
  const t = useTranslate();
  // Handles that are empty are dropped. With none left, the joined text below is empty too, and
  // the whole line falls away.
  const socials = Object.entries(profile?.socials ?? {}).filter(([, handle]) => handle);
  // Pairs of label and text in the order shown; those without text are skipped when drawn. With
  // twitch "abc" and an empty x, the last line reads "Twitch: abc".
  const lines: readonly (readonly [label: string, text: string | undefined])[] = [
    [t('control.settings.league.ro.name'), profile?.displayName],
    ...profileLines.map((key) => [t(`control.settings.league.ro.${key}`), profile?.[key]] as const),
    [
      t('control.settings.league.ro.socials'),
      socials.map(([site, handle]) => `${socialNames[site] ?? site}: ${handle}`).join(' · '),
    ],
  ];
  // The bar for changes since the last review hangs on the roster's context alone, so it can also
  // stand below the note for a driver without a profile. Without the right to review, its button
  // is disabled, not hidden.
  return (
    <Card
      title={
        <>
          <Icon name="lock" size={14} /> {t('control.settings.league.drawer.profile')}
        </>
      }
    >
      {profile ? (
        <dl className="lp-lines">
          {lines.map(
            ([label, text]) =>
              text && (
                <div key={label}>
                  <dt>{label}</dt>
                  <dd>{text}</dd>
                </div>
              ),
          )}
        </dl>
      ) : (
        <p className="set-note">{t('control.settings.league.ro.unclaimed')}</p>
      )}
      {context.changedSinceReview && (
        <div className="lp-bar">
          <Badge tone="next">{t('control.settings.league.photo.changed')}</Badge>
          <Button size="s" disabled={!canReview} onClick={onReviewed}>
            {t('control.settings.league.markReviewed')}
          </Button>
        </div>
      )}
    </Card>
  );
}

function NotesCard({ name, notes, canEdit, busy, onSave }: FormProps<string> & { notes: string }) {
  const t = useTranslate();
  // The text is wrapped in an object because useUnsaved is fed with fields here, as in StubCard;
  // it is unwrapped again for saving. The length is limited by the text area itself.
  const typed = useUnsaved(name, { notes }, (next) => onSave(next.notes));
  return (
    <Card
      title={t('control.settings.league.drawer.notes')}
      hint={t('control.settings.league.drawer.notesHint')}
    >
      <TextArea
        label={t('control.settings.league.drawer.notes')}
        rows={5}
        maxLength={profileLimits.notes}
        disabled={!canEdit || busy}
        value={typed.value.notes}
        onChange={(text) => typed.type({ notes: text })}
      />
      {canEdit && (
        <Button disabled={busy || !typed.isUnsaved} onClick={typed.save}>
          {t('control.settings.league.notes.save')}
        </Button>
      )}
    </Card>
  );
}
