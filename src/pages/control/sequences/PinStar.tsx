/*
 * Toggles one id in the scene's list of quick sequences and shows by its star whether it is there.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';

/** Puts it among the keys above the desk. */
export function PinStar({ id, name }: { id: string; name?: string }) {
  const t = useTranslate();
  const { setQuickSequences } = useSceneControls().setters;
  const pinned = useSceneValue((config) => config.quickSequences);
  // The id may also be that of the grid walk, which shares this list with the sequences. A new pin
  // goes to the end, and removing one keeps the order of the rest.
  const isPinned = pinned.includes(id);
  const words = t(isPinned ? 'control.seq.unpin' : 'control.seq.pin');
  return (
    <Button
      kind="quiet"
      size="s"
      icon="star"
      on={isPinned}
      label={name ? `${words}: ${name}` : words}
      onClick={() => setQuickSequences(isPinned ? pinned.filter((other) => other !== id) : [...pinned, id])}
    />
  );
}
