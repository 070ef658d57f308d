import { type ReactNode, useSyncExternalStore } from 'react';
import { currentThemeState, followTheme } from '../../core/theme/pageTheme.ts';
import { useStore } from '../state/store.ts';
import { InLook } from './InLook.tsx';
import { LookGround } from './LookGround.tsx';
import { LookContext } from './lookEditor.ts';
import { openLook } from './openLook.ts';

interface Props {
  /** The graphic that is edited. */
  id: string;
  /** Somebody has come to it from the open look. */
  isPart: boolean;
  children: ReactNode;
}

/** A part of the open look is edited within it: its picture, colours, font and logos. All others stand in the one on air. */
export function GraphicLook({ id, isPart, children }: Props) {
  const editor = openLook();
  const onAir = useSyncExternalStore(followTheme, currentThemeState).customThemeId;
  const isOnAir = useStore(editor, ({ history }) => history.now.look.id === onAir);
  const isNamed = useStore(editor, ({ history: { now } }) => {
    const { sceneOverrides, pageOverrides } = now.look;
    return Object.values({ ...sceneOverrides, ...pageOverrides }).includes(id);
  });
  const isWithin = isPart || isNamed;
  return (
    // Also beside the one on air its unpublished colours are offered.
    <LookContext value={isWithin || isOnAir ? editor : null}>
      {isWithin ? (
        <LookGround>
          <InLook>{children}</InLook>
        </LookGround>
      ) : (
        children
      )}
    </LookContext>
  );
}
