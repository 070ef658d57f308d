import type { ReactNode } from 'react';
import { useTheme } from '../../core/theme/useTheme.ts';
import { useStore } from '../state/store.ts';
import { InLook } from './InLook.tsx';
import { OpenLookGround } from './LookGround.tsx';
import { LookContext } from './lookEditor.ts';
import { openLook } from './openLook.ts';

interface Props {
  /** The graphic that is edited. */
  id: string;
  /** Somebody has come to it from the open look. */
  isPart: boolean;
  children: ReactNode;
}

/** A part of the open look is edited within it: its picture, colours, font and logos. All others show what is around. */
export function GraphicLook({ id, isPart, children }: Props) {
  const editor = openLook();
  const { customThemeId } = useTheme().theme;
  const isAround = useStore(editor, ({ history }) => history.now.look.id === customThemeId);
  const isNamed = useStore(editor, ({ history: { now } }) => {
    const { sceneOverrides, pageOverrides } = now.look;
    return Object.values({ ...sceneOverrides, ...pageOverrides }).includes(id);
  });
  const isWithin = isPart || isNamed;
  return (
    // What is published of the look is around; its newer colours are offered, too.
    <LookContext value={isWithin || isAround ? editor : null}>
      {isWithin ? (
        <OpenLookGround>
          <InLook>{children}</InLook>
        </OpenLookGround>
      ) : (
        children
      )}
    </LookContext>
  );
}
