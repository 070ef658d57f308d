/*
 * Offers the stings that a moment can have, as two lists of pictures: the band with the takeover
 * styles, and the operator's own graphics. Each option carries a function that builds the scene
 * patch for choosing it. One shared preview uses that function both to try an option out and to
 * apply it, so what is tried is what gets stored. Both lists are drawn by Choices, which binds the
 * preview to its buttons.
 */
import { useRef } from 'react';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { stingForMoment } from '#common/domain/stingChoice.ts';
import {
  builtInStingId,
  designStingId,
  isTakeoverStyle,
  type StingId,
  type StingKind,
  takeoverStingId,
} from '#common/domain/stings.ts';
import { styleName } from '../../../control/stings/styleName.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import type { ShownPlay } from '../../../overlays/program/stings/useStingStage.ts';
import { designStingOf } from '../../doc/stingTiming.ts';
import { useLook } from '../../look/lookEditor.ts';
import { chooseDesign, chooseSting } from '../../look/stingEdits.ts';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import { LookScope } from '../../preview/LookScope.tsx';
import { StingThumbnail } from './StingThumbnail.tsx';
import { playAgain } from './stingStage.ts';
import { type StingDesigns, useTryStings } from './useStingLook.ts';

interface Choice {
  readonly id: StingId;
  /**
   * Takes the scene when it is needed instead of holding a finished patch, because a patch may
   * depend on what the scene contains by then.
   */
  readonly patch: (config: SceneConfig) => ScenePatch;
}

interface Option extends Choice {
  readonly name: string;
  readonly picture: React.ReactNode;
}

/** The styles and the operator's own designs that the moment can have, as they look in this look. */
export function StingChoices({ moment, designs }: { moment: StingKind; designs: StingDesigns }) {
  const t = useTranslate();
  const store = useSceneStore();
  const tryOut = useTryStings();
  const current = useSceneValue((config) => stingForMoment(config, moment));
  const presets = useSceneValue((config) => config.stings.takeoverPresets);
  const look = useLook((now) => now);
  // Applying and trying both read the store at that moment. Without a choice, null goes to tryOut,
  // so nothing is tried. The id decides which option counts as current.
  const preview = useChoicePreview<Choice>({
    onApply: ({ patch }) => void store.change(patch(store.read())),
    onTry: (choice) => tryOut(choice?.patch(store.read()) ?? null),
    isCurrent: ({ id }) => id === current,
  });
  // Builds an option for the band or a takeover. Its patch needs nothing from the scene, so it
  // ignores the argument, unlike that of a design.
  const style = (id: StingId, name: string, play: ShownPlay): Option => ({
    id,
    name,
    patch: () => chooseSting(moment, id),
    picture: <StingThumbnail moment={moment} play={play} label={name} />,
  });
  // The band comes first, so this list is never empty. Presets whose style is not a takeover style
  // are left out, and a preset with a blank name goes by the name of its style.
  const styles = [
    style(builtInStingId(moment), t('control.studio.stings.band'), { kind: 'band', moment }),
    ...presets
      .filter((preset) => isTakeoverStyle(preset.style))
      .map((preset) =>
        style(takeoverStingId(preset.id), preset.name.trim() || styleName(preset.style, t), {
          kind: 'takeover',
          preset,
          moment,
        }),
      ),
  ];
  const own = designs.docs.map((doc): Option => {
    const name = doc.name.trim() || t('control.stings.unnamed');
    return {
      id: designStingId(doc.id),
      name,
      // The graphic is measured when the patch is built, and chooseDesign also gets the scene, as
      // the measured design goes in together with the choice. DesignTools later compares against
      // those stored times.
      patch: (config) => chooseDesign(config, moment, designStingOf(doc)),
      picture: <GraphicThumbnail graphic={doc} label={name} whole />,
    };
  });
  // Both lists get the same preview object, so trying an option in one list replaces what was
  // tried from the other.
  const list = (options: readonly Option[]) => (
    <Choices label={t('control.studio.stings.styles')} {...{ options, current, preview }} />
  );
  return (
    <>
      <div className="ls-watch">
        {preview.tried === null ? (
          <span>{t('control.studio.stings.watchOnCanvas')}</span>
        ) : (
          <PreviewPill name={preview.tried} />
        )}
        <Button size="s" icon="player-play" onClick={playAgain}>
          {t('control.studio.stings.stagePlay')}
        </Button>
      </div>
      <LookScope look={look}>{list(styles)}</LookScope>
      <h4 className="ls-own">{t('control.studio.stings.designs')}</h4>
      {own.length > 0 ? (
        <LookScope look={look}>{list(own)}</LookScope>
      ) : (
        designs.ready && <p className="ui-section-hint">{t('control.studio.stings.designsNone')}</p>
      )}
    </>
  );
}

interface ChoicesProps {
  label: string;
  options: readonly Option[];
  current: StingId;
  preview: ReturnType<typeof useChoicePreview<Choice>>;
}

/**
 * Draws one list box, with a ref to its element for moving by arrow keys in a grid. The picture is
 * inert, so nothing inside it takes focus or clicks and the button acts as a whole. The name is
 * compared with preview.tried, which holds a name and not an id; undefined removes the data
 * attribute, where false would be written out as text.
 */
function Choices({ label, options, current, preview }: ChoicesProps) {
  const list = useRef<HTMLDivElement>(null);
  return (
    <div ref={list} role="listbox" aria-label={label} className="ls-styles" {...useArrowKeys(list, 'grid')}>
      {options.map(({ id, patch, name, picture }) => (
        <button
          key={id}
          type="button"
          role="option"
          aria-selected={id === current}
          data-tried={preview.tried === name || undefined}
          {...preview.bind({ id, patch }, name, id)}
        >
          <span className="ls-picture" inert>
            {picture}
          </span>
          <span className="ui-cut">{name}</span>
        </button>
      ))}
    </div>
  );
}
