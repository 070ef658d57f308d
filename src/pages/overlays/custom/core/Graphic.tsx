import { type CSSProperties, type ReactNode, use, useMemo, useState } from 'react';
import type { GraphicDesign, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { PartsLeaveContext } from '../../../core/frame/LayerOffContext.ts';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { isStillRender, motionReduced } from '../../../core/page/pageKind.ts';
import { useLanguage } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { GraphicIdContext, MotionSwitchContext, SequenceContext, StaggerStepContext } from '../contexts.ts';
import type { Assets } from '../elements/registry.ts';
import { surroundings } from '../surroundings.ts';
import { ExitLayer } from './ExitLayer.tsx';
import { renderGated } from './renderElement.tsx';
import { useDrawableGraphic } from './useDrawableGraphic.ts';
import { wordsOnAir } from './wordsOnAir.ts';

interface Props {
  def: GraphicDoc;
  /** In place of the graphic's own. */
  motion?: GraphicDesign['motion'];
  /** Off: the host decides where it lies. */
  anchored?: boolean;
  /** Everything shows its exit. */
  previewExit?: boolean;
  /** Elements that leave at once when they are taken out. */
  suppressExitIds?: ReadonlySet<string>;
  /** Of a host that watches the values that the elements see. */
  previewObserver?: ReactNode;
  /** The host has set the theme. */
  themeScoped?: boolean;
}

/** Draws a graphic that an operator has built. */
export function Graphic({ def: wanted, ...props }: Props) {
  const language = useLanguage();
  const worded = useMemo(() => wordsOnAir(wanted, language), [wanted, language]);
  const def = useDrawableGraphic(worded);
  return def && <Drawn {...props} def={def} />;
}

function Drawn({
  def,
  motion = def.motion,
  anchored = true,
  previewExit = false,
  suppressExitIds,
  previewObserver,
  themeScoped = false,
}: Props) {
  const moves = motion !== 'reduced' && motion !== 'off' && !motionReduced(isStillRender());
  const theme = useThemeAttributes(themeScoped);
  const { w, h } = def.box;
  const { x = 0, y = 0 } = (anchored && def.anchor) || {};
  const box: CSSProperties = { position: 'fixed', left: x, top: y, width: w, height: h };
  return (
    <GraphicIdContext value={def.id}>
      <MotionSwitchContext value={moves}>
        <StaggerStepContext value={moves ? (def.stagger?.stepMs ?? 0) : 0}>
          <div className="custom-overlay lay-themed" style={box} {...theme}>
            <Surroundings def={def}>
              {previewObserver}
              <Elements def={def} previewExit={previewExit} />
              <Leaving def={def} moves={moves} suppressed={suppressExitIds} />
            </Surroundings>
          </div>
        </StaggerStepContext>
      </MotionSwitchContext>
    </GraphicIdContext>
  );
}

/** None where something around the graphic has a theme already. */
function useThemeAttributes(isScoped: boolean) {
  const isFramed = use(OverlayKeyContext) !== null;
  const id = useOverlayThemeId();
  if (isScoped || isFramed) return undefined;
  const family = themeFamily(id);
  return { 'data-theme': family, 'data-theme-id': id === family ? undefined : id };
}

function Surroundings({ def, children }: { def: GraphicDoc; children: ReactNode }) {
  return surroundings
    .filter(({ isNeeded }) => isNeeded(def))
    .reduceRight((inner, { load }) => {
      const Around = lazyPage(load);
      return <Around def={def}>{inner}</Around>;
    }, children);
}

function Elements({ def, previewExit }: { def: GraphicDoc; previewExit: boolean }) {
  const stepMs = use(StaggerStepContext);
  const sequence = use(SequenceContext);
  const leaves = use(PartsLeaveContext) && def.elements.some(hasExit);
  return def.elements.map((el, index) => {
    const phase = sequence?.phases.get(el.id);
    const isTimed = sequence?.targeted.has(el.id) ?? false;
    if (isTimed && !phase) return null;
    if (leaves)
      return renderGated(hasExit(el) ? el : { ...el, exit: fadeAlong }, def.assets ?? noAssets, 0, true);
    const staggerMs = previewExit || isTimed ? 0 : stepMs * index;
    return renderGated(el, def.assets ?? noAssets, staggerMs, previewExit || phase === 'exiting');
  });
}

/** Of what has no exit of its own, where others do: it would hang in the air until they are gone. */
const fadeAlong = { kind: 'fade', durationMs: 150 } as const;

interface LeavingProps {
  def: GraphicDoc;
  moves: boolean;
  suppressed?: ReadonlySet<string> | undefined;
}

/** Elements that have been taken out of the graphic, until they have moved out of the picture. */
function Leaving({ def, moves, suppressed }: LeavingProps) {
  const { elements, assets = noAssets, box } = def;
  const [before, setBefore] = useState(elements);
  const [leaving, setLeaving] = useState<readonly GraphicElement[]>([]);
  const isGone = ({ id }: GraphicElement) => !elements.some((el) => el.id === id) && !suppressed?.has(id);
  const leftOver = leaving.filter(isGone);
  if (elements !== before) {
    setBefore(elements);
    const taken = moves ? before.filter((el) => isGone(el) && hasExit(el)) : [];
    setLeaving([...leftOver.filter(({ id }) => !taken.some((el) => el.id === id)), ...taken]);
  } else if (leftOver.length < leaving.length) {
    // What is back, or is to leave at once, must not move out again later.
    setLeaving(leftOver);
  }
  return leftOver.map((el) => (
    <ExitLayer
      key={el.id}
      style={{ width: box.w, height: box.h }}
      onGone={() => setLeaving((all) => all.filter((other) => other !== el))}
    >
      {renderGated(el, assets, 0, true)}
    </ExitLayer>
  ));
}

function hasExit({ exit }: GraphicElement): boolean {
  return exit !== undefined && exit.kind !== 'none';
}

const noAssets: Assets = [];
