/*
 * Takes the id of the graphic to be opened from the current place, looks up its name among the
 * drafts, and shows it in a short bar above a loading sign. Both are read through useStore, so the
 * name appears once the drafts hold that id.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Loading } from '../../core/ui/Empty.tsx';
import { designs } from '../graphic/designs.ts';
import { goTo, place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { WindowLamp } from './WindowLamp.tsx';
import './studioTexts.ts';
import './studio.css';

/** The studio until its design is there: what is opened, what viewers see, and the way back. */
export function Opening() {
  const t = useTranslate();
  // Not every place has an editor, hence the test with 'in'. For another kind of editor the id is
  // undefined, and the bar stays without a name.
  const id = useStore(place, (now) =>
    'editor' in now && now.editor.kind === 'graphic' ? now.editor.docId : undefined,
  );
  const name = useStore(designs, ({ drafts }) => drafts.find((draft) => draft.id === id)?.name);
  return (
    <div className="studio">
      <section className="studio-bar" aria-label={t('control.studio.bar.label')}>
        <WindowLamp />
        <div>
          <Button
            kind="quiet"
            icon="home"
            label={t('control.studio.nav.home')}
            onClick={() => void goTo({ page: 'home' })}
          />
        </div>
        <div>
          <b className="ui-cut">{name}</b>
        </div>
        <div />
      </section>
      <Loading />
    </div>
  );
}
