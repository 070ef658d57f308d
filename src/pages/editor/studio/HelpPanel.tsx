/*
 * Lists the ways to get help on a surface: the tour, the missions, the learning page and the
 * shortcuts. Apart from the learning page, which is a change of place, a press only sets an id in
 * openFileEntry. The dialog itself is drawn by the FileMenu, so one for the same surface has to be
 * mounted.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { useNewStudioFlag } from '../../core/windows/newStudio.ts';
import { hubPages } from '../hub/hubPages.ts';
import { goTo } from '../state/intent.ts';
import type { Surface } from '../state/panels.ts';
import { fileMenu } from './bar.ts';
import { openFileEntry } from './fileEntries.ts';

/**
 * Each fixes the surface, so it can be rendered without props.
 */
export const GraphicHelp = () => <HelpPanel surface="graphic" />;
export const LookHelp = () => <HelpPanel surface="broadcast" />;

/** How the studio works, and where it is explained. */
function HelpPanel({ surface }: { surface: Surface }) {
  const t = useTranslate();
  // A link is shown only if the surface has a dialog for it; without one, setting its id would
  // open nothing.
  const dialogs = fileMenu[surface];
  // The learning page needs this flag as well as an entry in hubPages.
  const [hasHome] = useNewStudioFlag();
  return (
    <div className="studio-help">
      <p>{t('control.studio.frame.help.body')}</p>
      {dialogs.help && (
        <HelpLink
          icon="sparkles"
          words={t('control.studio.tour.editor')}
          onPress={() => openFileEntry.set('help')}
        />
      )}
      {dialogs.missions && (
        <HelpLink
          icon="route"
          words={t('control.builder.mission.chooser.title')}
          onPress={() => openFileEntry.set('missions')}
        />
      )}
      {hasHome && hubPages.learn && (
        <HelpLink
          icon="library"
          words={t('control.studio.frame.help.learn')}
          onPress={() => void goTo({ page: 'learn' })}
        />
      )}
      {dialogs.shortcuts && (
        <HelpLink
          icon="keyboard"
          words={t('control.studio.frame.help.shortcuts')}
          onPress={() => openFileEntry.set('shortcuts')}
        />
      )}
    </div>
  );
}

function HelpLink({ icon, words, onPress }: { icon: IconName; words: string; onPress: () => void }) {
  return (
    <button type="button" className="studio-help-link" onClick={onPress}>
      <Icon name={icon} />
      <span>{words}</span>
    </button>
  );
}
