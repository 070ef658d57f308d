/*
 * Lets the user pick another canvas format, compare the open graphic with a resized copy, and save
 * that copy as a graphic of its own. The chosen format alone decides which of two steps is shown,
 * so going back just clears it. In the second step the name, the resized document and the purpose
 * are worked out in that order, each from what came before, and the same finished copy feeds the
 * picture, the notes and the saving. The source itself is only read here; a successful save closes
 * the dialog and opens the copy in the editor.
 */
import { type CSSProperties, useMemo, useState } from 'react';
import { canvasOffAir, docCanvas, isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Radios } from '../../core/ui/Check.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { useGraphic } from '../graphic/builder.ts';
import { designs, saveCopy } from '../graphic/designs.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { goTo } from '../state/intent.ts';
import { notify } from '../state/notice.ts';
import { type Format, formatOf, formats, hasPurpose, type Purpose, usualPurpose } from './formats.ts';
import { type ResizeReport, resizeToCanvas } from './resizeToCanvas.ts';
import './sizesTexts.ts';

/**
 * Each key stands for two texts, since the hint is looked up under the same key with "Hint" added.
 */
const purposes = [
  { value: 'stream', key: 'control.te.resize.purposeStream' },
  { value: 'social', key: 'control.te.resize.purposeSocial' },
] as const;

interface Props {
  onClose: () => void;
}

/** Makes a copy of the graphic for a picture of another shape. */
export function ResizeDialog({ onClose }: Props) {
  const source = useGraphic((draft) => draft);
  // Null is the picking step. Going back unmounts the review, so its purpose, its failure and its
  // list of names start afresh with the next format.
  const [format, setFormat] = useState<Format | null>(null);
  return format ? (
    <Review source={source} format={format} onBack={() => setFormat(null)} onClose={onClose} />
  ) : (
    <Pick source={source} onPick={setFormat} onClose={onClose} />
  );
}

interface PickProps extends Props {
  source: GraphicDoc;
  onPick: (format: Format) => void;
}

function Pick({ source, onPick, onClose }: PickProps) {
  const t = useTranslate();
  // Undefined for a canvas that is not among the formats: then the text gives its width and
  // height, and the list leaves nothing out.
  const now = formatOf(source);
  const size = docCanvas(source);
  return (
    <Dialog
      title={t('control.te.resize.title')}
      wide
      onClose={onClose}
      actions={
        <Button kind="quiet" onClick={onClose}>
          {t('control.te.resize.cancel')}
        </Button>
      }
    >
      <p>{t('control.te.resize.pickSub')}</p>
      <p>
        {t('control.te.resize.current', {
          format: now ? t(`control.te.resize.format.${now.id}`) : t('control.te.resize.size', { ...size }),
        })}
      </p>
      <ul className="siz-formats" aria-label={t('control.te.resize.formatsAria')}>
        {formats
          .filter((format) => format !== now)
          .map((format) => (
            <li key={format.id}>
              <button type="button" onClick={() => onPick(format)}>
                <i style={{ '--w': format.w, '--h': format.h } as CSSProperties} />
                <b>{t(`control.te.resize.format.${format.id}`)}</b>
                <span>{t(`control.te.resize.use.${format.id}`)}</span>
                <small>{t('control.te.resize.size', { w: format.w, h: format.h })}</small>
              </button>
            </li>
          ))}
      </ul>
    </Dialog>
  );
}

interface ReviewProps extends Props {
  source: GraphicDoc;
  format: Format;
  onBack: () => void;
}

function Review({ source, format, onBack, onClose }: ReviewProps) {
  const t = useTranslate();
  // The usual purpose is only a first suggestion, worked out once; after that the choice of the
  // user stands.
  const [purpose, setPurpose] = useState<Purpose>(() => usualPurpose(source, format));
  // An object means that the last attempt failed; its code goes into the message, and saving can
  // be tried again.
  const [state, setState] = useState<'ready' | 'saving' | { readonly failed: string }>('ready');
  const called = (name: string, { id }: Format) =>
    t('control.te.resize.copyName', { name, format: t(`control.te.resize.format.${id}`) });
  const now = formatOf(source);
  // With an empty name only what the text adds for this format is left, which is the ending that
  // an earlier copy of this size carries.
  const ownSize = now ? called('', now) : '';
  // A copy of a copy is called after the first graphic.
  const isCopy = ownSize !== '' && source.name.endsWith(ownSize);
  // The check for an empty ending matters here: every name ends with '', and slice(0, -0) would
  // leave nothing of it. If the ending were " Story", "Race Story" would become "Race".
  const first = isCopy ? source.name.slice(0, -ownSize.length) : source.name;
  // Read once on mounting. If the list were read again after the copy had joined it, the name
  // would count as taken, and another name would mean another resized document.
  const [others] = useState(() => [...designs.get().drafts, ...designs.get().published]);
  const name = uniqueDesignName(called(first, format), others);
  const { w, h } = format;
  // Depends on the two numbers, as the object passed in is new at each render. The result has to
  // stay the same one between renders, because its id is both saved and opened.
  const resized = useMemo(() => resizeToCanvas(source, { w, h }, name), [source, w, h, name]);
  // The purpose changes nothing but this flag, so switching it needs no new resizing. Formats
  // without a choice never get the flag here, whatever the purpose says.
  const copy = useMemo(
    (): GraphicDoc =>
      purpose === 'stream' && hasPurpose(format) ? { ...resized.doc, canvasOnAir: true } : resized.doc,
    [resized, purpose, format],
  );
  const isSaving = state === 'saving';
  // Also given to the dialog itself, so that its own ways of closing do nothing during a save
  // either.
  const close = () => {
    if (!isSaving) onClose();
  };
  // A failure keeps the dialog open with everything chosen so far. After a success it closes
  // first; the name and the copy used below still come from the render in which the button was
  // pressed.
  async function save() {
    setState('saving');
    const answer = await saveCopy(copy, source);
    if (!answer.ok) return setState({ failed: answer.error });
    onClose();
    notify('control.te.resize.saved', { name });
    // What was changed in this one last is saved on the way.
    await goTo({ editor: { kind: 'graphic', design: null, docId: copy.id } });
  }
  return (
    <Dialog
      title={t('control.te.resize.title')}
      onClose={close}
      actions={
        <>
          <Button kind="quiet" icon="chevron-left" disabled={isSaving} onClick={onBack}>
            {t('control.te.resize.back')}
          </Button>
          <Button kind="quiet" disabled={isSaving} onClick={close}>
            {t('control.te.resize.cancel')}
          </Button>
          <Button kind="primary" busy={isSaving} onClick={() => void save()}>
            {t(`control.te.resize.${isSaving ? 'saving' : 'save'}`)}
          </Button>
        </>
      }
    >
      <p>{t('control.te.resize.reviewSub')}</p>
      <div className="siz-compare">
        <Figure doc={source} title={t('control.te.resize.original')} />
        <Figure doc={copy} title={t('control.te.resize.resized')} />
      </div>
      <p className="siz-name">{name}</p>
      {hasPurpose(format) && (
        <Radios
          name="resize-purpose"
          label={t('control.te.resize.purpose')}
          value={purpose}
          choices={purposes.map(({ value, key }) => ({
            value,
            label: t(key),
            hint: t(`${key}Hint`),
            disabled: isSaving,
          }))}
          onChange={setPurpose}
        />
      )}
      <Notes doc={copy} report={resized.report} />
      {typeof state === 'object' && (
        <Message>{t('control.te.resize.failed', { code: state.failed })}</Message>
      )}
    </Dialog>
  );
}

function Figure({ doc, title }: { doc: GraphicDoc; title: string }) {
  const t = useTranslate();
  const { w, h } = docCanvas(doc);
  const { width, height } = useSceneValue((config) => config.outputResolution);
  // Only a graphic on the default canvas is compared with the configured output. One of 1920x1080
  // with an output of 1280x720 shows both sizes; a graphic with a canvas of its own shows just
  // that.
  const isOtherSize = isDefaultCanvas(doc) && (width !== w || height !== h);
  return (
    <figure style={{ '--w': w, '--h': h } as CSSProperties}>
      <GraphicThumbnail
        graphic={doc}
        whole
        label={t('control.te.resize.frameAria', {
          label: title,
          format: t('control.te.resize.size', { w, h }),
        })}
      />
      <figcaption>
        <b>{title}</b> {t('control.te.resize.size', { w, h })}
        {isOtherSize && <small>{t('control.te.resize.outputSize', { w: width, h: height })}</small>}
      </figcaption>
    </figure>
  );
}

/** What had to give way, and where the copy can be shown. */
function Notes({ doc, report }: { doc: GraphicDoc; report: ResizeReport }) {
  const t = useTranslate();
  const { minScale, textHeld } = report;
  // The last entry holds one note at most: a canvas that can't go on air gets the export note,
  // another one that isn't the default gets the one about its own source. Each key thus occurs
  // once and can serve as the React key.
  const notes = [
    minScale < 1 && 'noteScaled',
    textHeld > 0 && 'noteText',
    canvasOffAir(doc) ? 'noteExport' : !isDefaultCanvas(doc) && 'noteOwnSource',
  ].filter((note) => note !== false);
  if (notes.length === 0) return null;
  return (
    <ul className="siz-notes">
      {notes.map((note) => (
        <li key={note}>{t(`control.te.resize.${note}`)}</li>
      ))}
    </ul>
  );
}
