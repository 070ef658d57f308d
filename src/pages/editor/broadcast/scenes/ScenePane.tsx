/*
 * Puts together the settings page of one graphic, from its colours and parts to its layout, design
 * and race-day settings. How the graphic is edited, as told by useSceneEdit, and whether it has a
 * surface decide which sections appear. Edits to the layout go into the look through the editor,
 * while picking a part only sets pickedPart, on which SceneSettings replaces this pane with the
 * one for that part. The last section changes nothing in the look and leads to the control pages.
 */
import { isSceneKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { slotOf } from '../../../core/theme/sceneRules.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import {
  focusOverlayOnOpen,
  hasControlPage,
  openControlPage,
} from '../../../core/windows/controlNavigation.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { templateStatus } from '../../preview/sheet/sceneGraphics.ts';
import { whyNoParts } from '../../preview/sheet/TileLine.tsx';
import { designTypeOfOverlay } from '../../state/designTypes.ts';
import { goTo } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';
import { StingsPanel } from '../stings/StingsPanel.tsx';
import { asStingOverlay } from '../stings/stingStage.ts';
import { DesignPicker } from './DesignPicker.tsx';
import { EditDesignKey, useSceneEdit } from './EditDesignKey.tsx';
import { variantKey } from './LayoutChoices.tsx';
import { pagePicture, pickedPart } from './lookView.ts';
import { RaceDaySettings } from './RaceDaySettings.tsx';
import { SceneColours } from './SceneColours.tsx';
import { partsOf } from './usePartStyle.ts';
import { useSceneSurface } from './useSceneSurface.ts';
import { carriedVariant, setVariant, variantsOf } from './variants.ts';
import './sceneTexts.ts';
import './scenes.css';

/** What the look does to one built-in graphic. */
export function ScenePane({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const look = useLook((now) => now);
  // A look without a base is judged by the recommended theme; only the status below uses this
  // fallback.
  const { base = recommendedTheme } = look;
  const edit = useSceneEdit(overlayKey);
  const surface = useSceneSurface(overlayKey);
  // The status of a template is asked for only if the graphic is edited in layers. In every other
  // case 'missing' keeps the badge in the heading away.
  const status = edit === 'layers' ? templateStatus(base, overlayKey) : 'missing';
  // Colours and parts need a surface and a graphic that is not the look's own design. Where either
  // fails, both sections are left out and the hint says why.
  const isStyled = surface !== null && edit !== 'own';
  // Null until the large page shows something, so the colours below must do without measurements
  // at first.
  const picture = useStore(pagePicture, (root) => root);
  const stings = asStingOverlay(overlayKey);
  return (
    <>
      {stings && <StingsPanel overlay={stings} />}
      <PanelSection
        title={overlayDisplayName(overlayKey, undefined, t) ?? overlayKey}
        hint={t(
          isStyled
            ? 'control.te.studio.sceneHint'
            : whyNoParts(overlayKey as OverlayKey, look, edit === 'own'),
        )}
        end={
          status !== 'missing' && (
            <small
              className="sc-status"
              title={status === 'review' ? t('control.te.scenes.reviewHint') : undefined}
            >
              {t(status === 'verified' ? 'control.te.scenes.verified' : 'control.te.scenes.review')}
            </small>
          )
        }
      >
        {null}
      </PanelSection>
      {isStyled && <SceneColours overlayKey={overlayKey} surface={surface} root={picture} />}
      {isStyled && <Parts overlayKey={overlayKey} />}
      <Variants overlayKey={overlayKey} />
      <Design overlayKey={overlayKey} />
      <RaceDaySettings key={overlayKey} overlayKey={overlayKey} />
      <OnAir overlayKey={overlayKey} />
    </>
  );
}

const restyledKeys = { one: 'control.te.studio.partsRestyled.one', other: 'control.te.studio.partsRestyled' };

function Parts({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const language = useLanguage();
  const surface = useSceneSurface(overlayKey);
  // Several keys can lead to the same slot, and the set counts that slot once. Only the number
  // leaves the selector: a set would be a new object each time and look like a change.
  const restyled = useLook((look) => new Set(Object.keys(partsOf(look, overlayKey)).map(slotOf)).size);
  // The parent renders this only with a surface, but the surface is read again here and may be
  // null by its type.
  if (!surface) return null;
  return (
    <PanelSection
      title={t('control.te.studio.partsGroup')}
      hint={t('control.te.studio.partsHint')}
      end={
        restyled > 0 && <small className="sc-status">{pluralText(language, restyled, restyledKeys)}</small>
      }
    >
      <Select
        size="s"
        className="sc-wide"
        label={t('control.te.studio.partsGroup')}
        value=""
        options={[
          { value: '', label: t('control.te.studio.partsPick') },
          ...surface.slots.map(({ id, labelKey }) => ({ value: id, label: t(labelKey) })),
        ]}
        onChange={(id) => {
          // The select works as a menu: its value stays '', and the first option, which has that
          // value, finds no slot and so does nothing.
          const slot = surface.slots.find((one) => one.id === id);
          // A graphic that waits for its moment has parts, too.
          const root = pagePicture.get() ?? document.querySelector('.pv-page .picture-canvas');
          // The root goes along with the pick because the part is measured in it. With neither the
          // page's picture nor a canvas in the document, nothing is picked.
          if (slot && root) pickedPart.set({ overlayKey, slot, root });
        }}
      />
    </PanelSection>
  );
}

function Variants({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const editor = useLookEditor();
  // The whole look is needed, since both the list of variants and the value that each one carries
  // are worked out from it.
  const look = useLook((now) => now);
  const variants = variantsOf(overlayKey, look.base);
  // Many sections can be empty, so each decides for itself whether to show. In the selects below,
  // '' stands for "as in the settings" and is handed to setVariant as null.
  if (variants.length === 0) return null;
  return (
    <PanelSection title={t('control.studio.part.layout')} hint={t('control.studio.look.layoutHint')}>
      {variants.map((variant) => (
        <Line key={variant.id} label={t('control.te.studio.variantStyle')} size="s">
          <Select
            value={carriedVariant(look, variant) ?? ''}
            options={[
              { value: '', label: t('control.studio.part.layoutSettings') },
              ...variant.options.map((value) => ({ value, label: t(variantKey(variant, value)) })),
            ]}
            onChange={(value) => editor.edit(setVariant(variant.id, value || null))}
          />
        </Line>
      ))}
    </PanelSection>
  );
}

function Design({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  // With 'whole', the note with the look's name appears for any overlay, but the button to the
  // graphic editor only for scene keys. That button passes this overlay along as `back`, so the
  // editor knows where to return to.
  const edit = useSceneEdit(overlayKey);
  const lookName = useLook((look) => look.name);
  return (
    <PanelSection title={t('control.te.studio.designGroup')} hint={t('control.te.studio.designHint')}>
      <Line label={t('control.te.studio.designShows')} size="s">
        <DesignPicker overlayKey={overlayKey} />
      </Line>
      <div className="sc-keys">
        <EditDesignKey overlayKey={overlayKey} />
        {edit === 'whole' && isSceneKey(overlayKey) && (
          <Button
            kind="quiet"
            size="s"
            onClick={() =>
              void goTo({
                editor: {
                  kind: 'graphic',
                  design: designTypeOfOverlay(overlayKey),
                  back: { kind: 'broadcast', overlayKey },
                },
              })
            }
          >
            {t('control.te.studio.wantLayers')}
          </Button>
        )}
      </div>
      {edit === 'whole' && (
        <p className="ui-section-hint">{t('control.te.studio.engineEmbedNote', { name: lookName })}</p>
      )}
    </PanelSection>
  );
}

/** A look switches nothing on: these lead to where that is done. */
function OnAir({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  // Without the overlays page the section is gone, including the button for the scene settings,
  // which has a check of its own on top.
  if (!hasControlPage('overlays')) return null;
  return (
    <PanelSection title={t('control.te.studio.broadcastGroup')} hint={t('control.studio.look.notInLook')}>
      <div className="sc-keys">
        <Button
          size="s"
          onClick={() => {
            // The overlay is named first, so that the wish is already there when the page opens.
            focusOverlayOnOpen(overlayKey);
            openControlPage('overlays');
          }}
        >
          {t('control.te.studio.openInControl')}
        </Button>
        {hasControlPage('settings', 'scenes') && (
          <Button kind="quiet" size="s" onClick={() => openControlPage('settings', 'scenes')}>
            {t('control.te.studio.sceneConfig')}
          </Button>
        )}
      </div>
    </PanelSection>
  );
}
