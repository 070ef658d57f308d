import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { goTo } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { AllSettings } from './AllSettings.tsx';
import '../editorTexts.ts';

/** One graphic, and all that changes it. */
export function GraphicStudio({ builder }: { builder: BuilderController }) {
  const t = useTranslate();
  const { past, future } = useStore(builder, ({ history }) => history);
  return (
    <BuilderContext value={builder}>
      <header data-region>
        <Button
          icon="home"
          label={t('control.studio.nav.home')}
          onClick={() => void goTo({ page: 'home' })}
        />
        <Button
          icon="arrow-back-up"
          label={t('control.te.undo')}
          disabled={past.length === 0}
          onClick={builder.undo}
        />
        <Button
          icon="arrow-forward-up"
          label={t('control.te.redo')}
          disabled={future.length === 0}
          onClick={builder.redo}
        />
        <Button kind="primary" onClick={() => void builder.publish()}>
          {t('control.publish.button')}
        </Button>
      </header>
      <AllSettings />
    </BuilderContext>
  );
}
