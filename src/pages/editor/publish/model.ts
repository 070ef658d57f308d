// What the publish menu shows, for a graphic and for a look.
import type { ReactNode } from 'react';
import type { IconName } from '../../core/ui/icons.ts';

/** One thing that changes, translated. Lines of a group are shown and counted as one. */
export interface ChangeLine {
  readonly id: string;
  readonly text: string;
  readonly group?: string;
}

export interface PublishTile {
  readonly id: string;
  readonly icon: IconName;
  readonly label: string;
  readonly title: string;
  readonly disabled?: boolean;
  /** It goes on elsewhere, and the menu closes. */
  readonly leads?: boolean;
  /** What the graphic is made for, rather than to be published. */
  readonly isMain?: boolean;
  readonly onSelect: () => void;
}

export interface PublishModel {
  readonly subject: 'graphic' | 'look';
  readonly changes: readonly ChangeLine[];
  readonly isFirst: boolean;
  /** There is a change, and viewers see it at once. */
  readonly isOnAir: boolean;
  readonly airText?: string;
  /** In place of the usual sentence. */
  readonly summary?: string;
  /** Why it can't be published. */
  readonly blockers: readonly string[];
  /** Leads to where they can be mended. */
  readonly onCheck?: () => void;
  /** Something in `extra` waits for the operator. */
  readonly isHeld?: boolean;
  readonly isBusy: boolean;
  readonly extra?: (close: () => void) => ReactNode;
  readonly tiles: readonly PublishTile[];
  /** What the last tile did. */
  readonly status?: string;
  readonly onPublish: () => Promise<void>;
  readonly onOpenChange?: (isOpen: boolean) => void;
}
