/*
 * Gathers the public description of a look and hands it to `onSend` in one piece; sending, busy
 * state and faults belong to the caller. The look gives the starting name, and the packages shared
 * before give the possible targets for an update. Below the fields, a separate part checks the
 * graphics that the look uses and adds notes on the oversized ones, which do not hold back the
 * send key.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { OwnPackage, SubmissionMeta } from '#common/domain/bridge/community.ts';
import { communityCategories, communityLimits as limits } from '#common/domain/community.ts';
import { languageName } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextArea } from '../../../core/ui/TextArea.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { editorApi } from '../../api/editorApi.ts';
import { overLimitKinds } from '../../doc/capacity.ts';
import type { CustomTheme } from '../../state/look.ts';
import { TagChips } from './TagChips.tsx';

interface Props {
  /**
   * Read for the starting name and the graphics check; the fields below never write back to it.
   */
  look: CustomTheme;
  /** Those that the operator has shared before. */
  packages: readonly OwnPackage[];
  isBusy: boolean;
  /**
   * `packageId` is present only when an update target is chosen. The name goes out as typed,
   * though its trimmed length must reach `limits.nameMin` before the key works.
   */
  onSend: (meta: SubmissionMeta) => void;
  /** Beside its key. */
  children: ReactNode;
}

/** What others read about the look. */
export function ShareForm({ look, packages, isBusy, onSend, children }: Props) {
  const t = useTranslate();
  // A package can take an update only if it is not delisted and has no version pending. One with
  // `pendingVersion` 2 is left out, one with null is offered; if none is left, the choice is not
  // shown at all.
  const targets = packages.filter(
    ({ status, pendingVersion }) => status !== 'delisted' && pendingVersion === null,
  );
  // The empty string stands for a new package, because a select needs a value for that entry too.
  // It is dropped on sending.
  const [target, setTarget] = useState('');
  // Cut here because a field's `maxLength` limits typing but does not shorten a value set from
  // code. With a limit of 60, a name of 86 characters starts out with its first 60.
  const [name, setName] = useState(look.name.slice(0, limits.name));
  const [description, setDescription] = useState('');
  const [tags, setTags] = useState<readonly string[]>([]);
  // Starts with one language, which `toggleLanguage` relies on to keep the list from ever being
  // empty.
  const [languages, setLanguages] = useState<readonly string[]>(['en']);
  const [changelog, setChangelog] = useState('');
  const tagsLabel = t('control.studio.community.share.tags', { n: limits.tags });
  // Adds or removes one language, but ignores a change that would leave none. With ['en'],
  // unticking 'en' gives an empty list, the state stays as it was, and so the box remains ticked.
  // Added languages go to the end, so the order is that of the ticking.
  const toggleLanguage = (id: string, isOn: boolean) => {
    const chosen = isOn ? [...languages, id] : languages.filter((one) => one !== id);
    if (chosen.length > 0) setLanguages(chosen);
  };

  return (
    <div className="cm-form">
      {targets.length > 0 && (
        <Line label={t('control.studio.community.share.target')}>
          <Select
            value={target}
            options={[
              { value: '', label: t('control.studio.community.share.targetNew') },
              ...targets.map((own) => ({
                value: own.id,
                label: t('control.studio.community.share.targetUpdate', { name: own.name }),
              })),
            ]}
            onChange={setTarget}
          />
        </Line>
      )}
      <Line label={t('control.studio.community.share.name')}>
        <TextField value={name} maxLength={limits.name} onChange={setName} />
      </Line>
      <Line label={t('control.studio.community.share.description')}>
        <TextArea rows={3} value={description} maxLength={limits.description} onChange={setDescription} />
      </Line>
      <div>
        <span>{tagsLabel}</span>
        <TagChips label={tagsLabel} chosen={tags} max={limits.tags} onChange={setTags} />
      </div>
      <fieldset>
        <legend>{t('control.studio.community.share.languages')}</legend>
        {communityCategories.languages.map((id) => (
          <Check key={id} checked={languages.includes(id)} onChange={(isOn) => toggleLanguage(id, isOn)}>
            {languageName(id)}
          </Check>
        ))}
      </fieldset>
      <Line label={t('control.studio.community.share.changelog')}>
        <TextArea rows={2} value={changelog} maxLength={limits.changelog} onChange={setChangelog} />
      </Line>
      <UnusualGraphics look={look} />
      <div className="cm-send">
        <span>{t('control.studio.community.share.review')}</span>
        {children}
        <Button
          kind="primary"
          busy={isBusy}
          disabled={name.trim().length < limits.nameMin}
          onClick={() =>
            onSend({
              ...(target && { packageId: target }),
              name,
              description,
              tags: [...tags],
              languages: [...languages],
              changelog,
            })
          }
        >
          {t(`control.studio.community.${isBusy ? 'working' : 'share.send'}`)}
        </Button>
      </div>
    </div>
  );
}

/** A word about graphics that are larger than most: those who take the look have to live with them. */
function UnusualGraphics({ look }: { look: CustomTheme }) {
  const t = useTranslate();
  // Stays empty until the drafts are loaded and some exceed a limit, so at first nothing is drawn.
  const [notes, setNotes] = useState<readonly { readonly name: string; readonly kinds: readonly string[] }[]>(
    [],
  );
  useEffect(() => {
    // Ids of the graphics that the look puts in place of scenes and pages. The set merges a
    // graphic used in several places, and a missing group of overrides counts as empty.
    const owned = new Set(
      [look.sceneOverrides, look.pageOverrides].flatMap((places) => Object.values(places ?? {})),
    );
    // Entries can be there without an id. If none has one, for example with no overrides at all,
    // the drafts are not requested.
    if (![...owned].some(Boolean)) return;
    // Keeps the drafts that the look uses, works out which kinds exceed their limit in each, and
    // drops those with none. Of two used drafts with kinds [] and ['a'], only the second leaves a
    // note.
    void editorApi.listOverlayDrafts().then((drafts) =>
      setNotes(
        drafts
          .filter(({ id }) => owned.has(id))
          .map((doc) => ({ name: doc.name, kinds: overLimitKinds(doc) }))
          .filter(({ kinds }) => kinds.length > 0),
      ),
    );
  }, [look]);
  // One paragraph for each graphic, naming all its exceeded kinds together.
  return notes.map(({ name, kinds }) => (
    <p key={name}>
      {t('control.studio.community.share.unusual', {
        name,
        what: kinds.map((kind) => t(`control.builder.capacity.legacy.${kind}`)).join(', '),
      })}
    </p>
  ));
}
