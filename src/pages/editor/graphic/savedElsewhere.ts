// Windows of this browser tell each other which graphics they have stored.
import { windowNews } from '../../core/windows/windowNews.ts';

export interface SavedElsewhere {
  readonly id: string;
  /** Viewers have it, too. */
  readonly isPublished: boolean;
  /** It went to the trash instead. */
  readonly isTrashed?: true;
}

export const { tell: tellSaved, hear: onSavedElsewhere } = windowNews<SavedElsewhere>('qor.studio.saved');
