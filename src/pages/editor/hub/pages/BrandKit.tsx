/*
 * Draws the brand page: controls for the open look beside a preview, with saving and publishing in
 * the heading. OpenedLook opens the look of the chosen league and provides it as context, from
 * which Page and the parts below it read. Until it reports the look as open, a loading sign takes
 * the place of the controls and publishing stays disabled. A finding that the publish dialogue
 * wants shown leads either to the readability panel on this page or away to the broadcast editor.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Loading } from '../../../core/ui/Empty.tsx';
import { Fold } from '../../../core/ui/Fold.tsx';
import { BrandAllGraphics } from '../../brand/kit/BrandAllGraphics.tsx';
import { BrandColours } from '../../brand/kit/BrandColours.tsx';
import { KitFontPicker } from '../../brand/kit/KitFontPicker.tsx';
import { KitIdentity } from '../../brand/kit/KitIdentity.tsx';
import { MotionFeelPicker } from '../../brand/kit/MotionFeelPicker.tsx';
import { ReadabilityPanel } from '../../brand/kit/readability/ReadabilityPanel.tsx';
import { AllColours } from '../../brand/LookColours.tsx';
import { TeamTableGroup } from '../../brand/teams/TeamTableGroup.tsx';
import { TextStylesSection } from '../../brand/textStyles/TextStylesSection.tsx';
import type { FindingPlace } from '../../checks/findings.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { usePublishTarget } from '../../look/publishTarget.ts';
import { countChanges } from '../../publish/ChangeList.tsx';
import { PublishButton } from '../../publish/PublishButton.tsx';
import { useLookChanges } from '../../publish/useLookChanges.ts';
import { usePublishLook } from '../../publish/usePublishLook.tsx';
import { goTo } from '../../state/intent.ts';
import { KitHistory } from '../../studio/look/KitHistory.tsx';
import { showFinding } from '../../studio/look/showFinding.ts';
import { SaveChip } from '../../studio/SaveChip.tsx';
import { saveFailureKey } from '../../studio/saveStateView.ts';
import { OpenedLook } from '../looks/OpenedLook.tsx';
import { PageHeading } from '../PageHeading.tsx';
import { BrandDetails } from './brand/BrandDetails.tsx';
import { BrandPreview } from './brand/BrandPreview.tsx';
import { BrandUsage } from './brand/BrandUsage.tsx';
import { NumberFont } from './brand/NumberFont.tsx';
import { OtherLogos } from './brand/OtherLogos.tsx';
import { PlaceColours } from './brand/PlaceColours.tsx';
import { TeamFocus } from './brand/TeamFocus.tsx';
import '../../studio/studio.css';
import './pagesTexts.ts';
import './brand/brandKit.css';

/** All that makes a league's broadcast known at first sight, beside a graphic that shows it. */
export function BrandKit() {
  // Page is a component of its own so that its hooks run beneath the LookContext that OpenedLook
  // provides; called here, they would run above it.
  return <OpenedLook>{(isOpen) => <Page isOpen={isOpen} />}</OpenedLook>;
}

/**
 * isOpen turns true once the first opening has settled, even if it failed, and stays true when
 * another league is chosen. The change of look is then noticed through the id.
 */
function Page({ isOpen }: { isOpen: boolean }) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  // Wraps the readability panel so that the publishing part in the heading can lead there. It is
  // null while the loading sign is shown, and the optional chains below then do nothing.
  const readability = useRef<HTMLDivElement>(null);
  // Used as the key of the controls: a new id makes React mount them afresh. The preview stands
  // outside that element and lives on across the change.
  const id = useLook((look) => look.id);
  return (
    <>
      <PageHeading title={t('control.studio.nav.brand')} hint={t('control.studio.brand.sub')}>
        <Publishing
          isOpen={isOpen}
          onReadability={() => {
            const panel = readability.current;
            // The first button of the panel is preferred; without one, a paragraph that can take
            // the focus serves instead.
            const target = panel?.querySelector<HTMLElement>('button') ?? panel?.querySelector('p[tabindex]');
            // Focusing would scroll by itself, so that is held back and the next line alone
            // decides the position, with the panel in the middle of the window.
            (target as HTMLElement | null)?.focus({ preventScroll: true });
            panel?.scrollIntoView({ block: 'center' });
          }}
        />
      </PageHeading>
      {isOpen ? (
        <div className="hub-body bk">
          {/* What is typed for one look must not stay for the next. */}
          <div key={id} className="bk-controls" inert={isReadOnly}>
            <Whose />
            <KitIdentity />
            <OtherLogos />
            <BrandDetails />
            <BrandColours hasWarnings={false}>
              <Fold title={t('control.studio.brand.allColours')}>
                <AllColours />
              </Fold>
              <BrandAllGraphics />
            </BrandColours>
            <div ref={readability}>
              <ReadabilityPanel />
            </div>
            <PlaceColours />
            <KitFontPicker />
            <NumberFont />
            <TextStylesSection />
            <MotionFeelPicker />
            <TeamFocus />
            <TeamTableGroup />
            <BrandUsage />
          </div>
          <BrandPreview />
        </div>
      ) : (
        <Loading />
      )}
    </>
  );
}

/**
 * Names the look that is being edited. The second sentence appears only for a target of kind
 * "league", that is, when the changes go to a league that isn't on air.
 */
function Whose() {
  const t = useTranslate();
  const name = useLook((look) => look.name);
  const target = usePublishTarget();
  return (
    <p className="bk-whose">
      {t('control.studio.brand.editing', { name })}{' '}
      {target?.kind === 'league' && t('control.leagues.brandKit.offAir', { name: target.entry.league.name })}
    </p>
  );
}

interface PublishingProps {
  /**
   * While false, the status line is hidden and the publish button disabled, since the open look
   * may still be another than the one meant.
   */
  isOpen: boolean;
  /** Leads to what can hardly be read. */
  onReadability: () => void;
}

/**
 * Joins history, save state and publishing for the look in context. KitHistory and the save chip
 * show from the start; the status line waits for isOpen.
 */
function Publishing({ isOpen, onReadability }: PublishingProps) {
  const t = useTranslate();
  const editor = useLookEditor();
  const isReadOnly = useReadOnly();
  // The selector's second argument is the editor's whole state, which is needed because saving is
  // not part of the look itself.
  const saving = useLook((_, state) => state.saving);
  const changes = countChanges(useLookChanges());
  // Theme findings are dealt with on this page and end here. A save finding is shown without
  // leaving either. For the others the broadcast editor must open first, and if goTo answers
  // false, nothing is shown.
  const show = async (place: FindingPlace) => {
    if (place.kind === 'theme') return onReadability();
    if (place.kind === 'save' || (await goTo({ editor: { kind: 'broadcast' } }))) {
      await showFinding(place, editor, t);
    }
  };
  // saveFailureKey is handed over as a function, and the void wrapper drops the promise of show,
  // so the dialogue does not wait for the navigation.
  const model = usePublishLook(saveFailureKey, (place) => void show(place));
  return (
    <div className="bk-publish">
      <KitHistory />
      <SaveChip saving={saving} published={null} onRetry={() => void editor.save()} />
      {isOpen && (
        <span role="status">
          {t(changes > 0 ? 'control.studio.brand.waiting' : 'control.studio.brand.current')}
        </span>
      )}
      <PublishButton model={model} disabled={!isOpen || isReadOnly} />
    </div>
  );
}
