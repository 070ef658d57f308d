import { useEffect, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { Select } from '../../../core/ui/Select.tsx';
import { usePublishedGraphics } from '../../../overlays/custom/usePublishedGraphics.ts';
import { findBuiltinDesign } from '../../doc/builtinDesign.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { setDesign } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useStore } from '../../state/store.ts';
import '../broadcastTexts.ts';

/** All graphics of the operator's own, by name. */
export function useOwnGraphics(): readonly GraphicDoc[] {
  const { drafts, published } = useStore(designs, (all) => all);
  useEffect(() => {
    if (!designs.get().ready) void reloadDesigns();
  }, []);
  return useMemo(() => {
    const byId = new Map([...published, ...drafts].map((doc) => [doc.id, doc]));
    return [...byId.values()].sort((a, b) => a.name.localeCompare(b.name));
  }, [drafts, published]);
}

/** The graphic that the look puts in the overlay's place; empty while the built-in one stands there. */
export function useLinkedId(overlayKey: string): string {
  return useLook(
    ({ sceneOverrides = {}, pageOverrides }) =>
      sceneAndPageOverrides({ sceneOverrides, pageOverrides })[overlayKey] ?? '',
  );
}

/** Whether a graphic that a look names was deleted. */
export function useIsGone(id: string): boolean {
  const isOwn = useStore(designs, ({ drafts, published }) =>
    [...drafts, ...published].some((graphic) => graphic.id === id),
  );
  const isReady = useStore(designs, ({ ready }) => ready);
  // It may have come in a pack with its look, without a project here.
  const onAir = usePublishedGraphics();
  // Looks can name what a theme draws itself, too.
  if (id === '' || isOwn || findBuiltinDesign(id) !== null) return false;
  return isReady && onAir !== null && !onAir.some((graphic) => graphic.id === id);
}

interface Props {
  overlayKey: string;
  label?: string;
}

/** The built-in graphic, or one of the operator's own in its place. */
export function DesignPicker({ overlayKey, label }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const graphics = useOwnGraphics();
  const id = useLinkedId(overlayKey);
  const isGone = useIsGone(id);
  const brought = usePublishedGraphics()?.find((graphic) => graphic.id === id);
  const isListed = id === '' || graphics.some((graphic) => graphic.id === id);
  return (
    <Select
      fillsLate
      size="s"
      label={label}
      value={id}
      options={[
        { value: '', label: t('control.te.scenes.builtin') },
        ...graphics.map((graphic) => ({ value: graphic.id, label: graphic.name })),
        ...(brought && !isListed ? [{ value: id, label: brought.name }] : []),
        ...(isGone ? [{ value: id, label: t('control.te.scenes.gone') }] : []),
      ]}
      onChange={(chosen) => editor.edit(setDesign(overlayKey, chosen || null))}
    />
  );
}
