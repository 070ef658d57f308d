/*
 * Lists the fonts it is given, uploads a picked .woff2 file and deletes fonts that are not marked
 * isBrought. The list belongs to the caller, so a successful upload or deletion ends by awaiting
 * refresh. Before a deletion the themes, drafts and graphics are read and searched for the font:
 * no use leads straight to the request, some use opens a dialog first, and a list that can't be
 * read stops it. One note at a time reports how it went.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import type { CustomFont } from '../../core/theme/loadFont.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { postJson, readList } from '../api/requests.ts';
import type { CustomTheme } from '../state/look.ts';
import { type FontUsage, fontUsages } from './fontUsages.ts';
import { uploadFont } from './uploadFont.ts';

interface Props {
  fonts: readonly CustomFont[];
  refresh: () => Promise<void>;
}

/**
 * Set only when the search found at least one use, so the dialog has something to name.
 */
interface Asked {
  readonly font: CustomFont;
  readonly usages: readonly FontUsage[];
}

/** All fonts that were uploaded: each of the operator's own can go, and says first what is set in it. */
export function UploadedFonts({ fonts, refresh }: Props) {
  const t = useTranslate();
  const [note, setNote] = useState<{ readonly ok: boolean; readonly text: string } | null>(null);
  const [asked, setAsked] = useState<Asked | null>(null);

  const upload = async (file: File) => {
    setNote(null);
    const answer = await uploadFont(file);
    setNote({
      ok: answer.ok,
      text: answer.ok
        ? t(answer.isNewer ? 'control.themes.fontRenewed' : 'control.themes.fontUploaded')
        : whyNot(answer.error, t),
    });
    // A refused upload leaves the list as it was, so only a stored font makes it be read again.
    if (answer.ok) await refresh();
  };
  // Reached from the dialog or straight from askToRemove. It does no check of its own, so call it
  // only once the usages are known.
  const remove = async ({ id }: CustomFont) => {
    // The dialog closes before the request is sent, so its confirm key can't be pressed again
    // while the answer is awaited.
    setAsked(null);
    const answer = await postJson('/font/delete', { id });
    if (!answer.ok) return sayNotDeleted(answer.error);
    setNote(null);
    await refresh();
  };
  const sayNotDeleted = (error: string) =>
    setNote({ ok: false, text: `${t('control.themes.fontDeleteFailed')}: ${error}` });
  const askToRemove = async (font: CustomFont) => {
    setNote(null);
    // Null and an empty list mean different things: null is a failed read and must not count as
    // unused, while an empty list lets the font go without a question.
    const usages = await usagesOf(font.id);
    if (!usages) sayNotDeleted('network');
    else if (usages.length > 0) setAsked({ font, usages });
    else await remove(font);
  };

  return (
    <>
      <div className="bd-end">
        <FileButton size="s" icon="upload" accept=".woff2" onPick={([file]) => void upload(file)}>
          {t('control.themes.fontUpload')}
        </FileButton>
      </div>
      {note && (note.ok ? <p role="status">{note.text}</p> : <Message>{note.text}</Message>)}
      {fonts.map((font) => {
        const name = font.family || font.id;
        return (
          <div key={font.id} className="bd-font">
            <Icon name="typography" />
            <span className="ui-cut">{name}</span>
            {!font.isBrought && (
              <Button
                kind="quiet"
                size="s"
                icon="trash"
                aria-label={`${t('control.themes.remove')}: ${name}`}
                title={t('control.themes.remove')}
                onClick={() => void askToRemove(font)}
              />
            )}
          </div>
        );
      })}
      {asked && (
        <DeleteDialog {...asked} onDelete={() => void remove(asked.font)} onClose={() => setAsked(null)} />
      )}
    </>
  );
}

/**
 * Two known error codes get a text of their own; another one is shown as it came, after the
 * general failure text.
 */
function whyNot(error: string, t: Translate): string {
  if (error === 'not_woff2') return t('control.themes.fontUploadErrType');
  if (error === 'font_too_large') return t('control.themes.fontUploadErrSize');
  return `${t('control.themes.fontUploadFailed')}: ${error}`;
}

/** Null when not all designs can be read: one of them may use it. */
async function usagesOf(fontId: string): Promise<readonly FontUsage[] | null> {
  const [themes, drafts, overlays, published] = await Promise.all([
    readList<CustomTheme>('/themes', 'themes'),
    readList<CustomTheme>('/drafts', 'drafts'),
    readList<GraphicDoc>('/overlays', 'overlays'),
    readList<GraphicDoc>('/overlays/published', 'overlays'),
  ]);
  if (!themes || !drafts || !overlays || !published) return null;
  const publishedIds = new Set(published.map(({ id }) => id));
  // Published graphics go first and those from /overlays fill in the ids not yet there: published
  // a with overlays a and b gives a and b, so no graphic is listed twice.
  const documents = [...published, ...overlays.filter(({ id }) => !publishedIds.has(id))];
  return fontUsages(fontId, { themes, drafts, documents, publishedIds });
}

const bodyKeys = {
  one: 'control.themes.fontDeleteBody.one',
  other: 'control.themes.fontDeleteBody.other',
};
const publishedKeys = {
  one: 'control.themes.fontDeletePublished.one',
  other: 'control.themes.fontDeletePublished.other',
};

interface DialogProps extends Asked {
  onDelete: () => void;
  onClose: () => void;
}

function DeleteDialog({ font, usages, onDelete, onClose }: DialogProps) {
  const t = useTranslate();
  const language = useLanguage();
  const say = (keys: { one: string; other: string }, users: readonly FontUsage[]) => {
    // A theme and its draft may share a name: Main and Main become one name, and as the count is
    // taken after that, it is 1 and not 2.
    const names = [...new Set(users.map(({ name }) => name))];
    return pluralText(language, names.length, keys, { names: names.join(', ') });
  };
  // Only graphics can carry this flag, so themes are named in the first text but not in the
  // warning.
  const published = usages.filter((usage) => usage.published);
  return (
    <Dialog
      title={t('control.themes.fontDeleteTitle', { name: font.family || font.id })}
      onClose={onClose}
      actions={
        <>
          <Button kind="quiet" onClick={onClose}>
            {t('control.themes.fontDeleteCancel')}
          </Button>
          <Button kind="warn" onClick={onDelete}>
            {t('control.themes.fontDeleteConfirm')}
          </Button>
        </>
      }
    >
      <p>{say(bodyKeys, usages)}</p>
      {published.length > 0 && <Message>{say(publishedKeys, published)}</Message>}
    </Dialog>
  );
}
