/*
 * Draws the rail's template section: a form that saves the open graphic, a button that opens the
 * large gallery, and a compact browser to begin from. Saving goes from the form through
 * saveTemplate, while the number of own templates and the error state are read from the
 * myTemplates store. A pick in the browser takes the same path as in the gallery, through
 * startFromChoice with the shared builder.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { myTemplates, reloadTemplates, saveTemplate } from '../graphic/myTemplates.ts';
import { useStore } from '../state/store.ts';
import { showGallery } from './galleryPlace.ts';
import { startFromChoice } from './startFromChoice.ts';
import { TemplateBrowser } from './TemplateBrowser.tsx';
import './templateTexts.ts';
import './templates.css';

/** Keeps the open graphic as a template, and begins others from those that there are. */
export function TemplateStorage() {
  const t = useTranslate();
  const builder = useBuilder();
  // The notice is added above the browser and doesn't replace it, so the browser is rendered after
  // a failed load too. Its button asks for the list again.
  const hasFailed = useStore(myTemplates, ({ state }) => state === 'error');
  return (
    <>
      <SaveTemplate />
      <PanelSection>
        <Button icon="layout-grid" onClick={() => showGallery(true)}>
          {t('control.builder.library.browsePreviews')}
        </Button>
      </PanelSection>
      {hasFailed && (
        <Empty
          isError
          fact={t('control.builder.library.templatesError')}
          action={
            <Button size="s" onClick={() => void reloadTemplates()}>
              {t('control.studio.save.retry')}
            </Button>
          }
        >
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      <TemplateBrowser view="rail" onPick={(choice) => void startFromChoice(builder, choice)} />
    </>
  );
}

/**
 * Holds the typed name and the last outcome as local state; the graphic itself stays in the
 * builder and is read when the form is sent.
 */
function SaveTemplate() {
  const t = useTranslate();
  const builder = useBuilder();
  const ownName = useGraphic((draft) => draft.name);
  // Disables the submit button, which also keeps the Enter key in the name field from sending the
  // form: browsers don't submit implicitly through a disabled default button.
  const isEmpty = useGraphic(({ elements }) => elements.length === 0);
  const count = useStore(myTemplates, ({ own }) => own.length);
  const [name, setName] = useState('');
  const [status, setStatus] = useState('');
  async function save() {
    // A name of nothing but spaces trims to '' and falls back to the name of the draft, the same
    // one that the field shows as its placeholder.
    const answer = await saveTemplate(name.trim() || builder.draft.name, builder.draft);
    // After a failure the typed name stays in the field, so that saving can be tried again without
    // typing it anew.
    if (answer.ok) setName('');
    setStatus(
      answer.ok
        ? t('control.builder.myTemplates.saved')
        : `${t('control.builder.myTemplates.saveFailed')}: ${answer.error}`,
    );
  }
  return (
    <PanelSection title={t('control.builder.myTemplates.title')} hint={t('control.builder.myTemplates.note')}>
      <form
        className="tp-save"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          void save();
        }}
      >
        <TextField
          label={t('control.builder.myTemplates.name')}
          placeholder={ownName}
          value={name}
          onChange={setName}
          wide
        />
        <Button type="submit" disabled={isEmpty}>
          {t('control.builder.myTemplates.save')}
        </Button>
      </form>
      <p role="status" className="ui-section-hint">
        {status} {count > 0 && `(${count})`}
      </p>
    </PanelSection>
  );
}
