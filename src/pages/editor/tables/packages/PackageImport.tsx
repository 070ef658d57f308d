/*
 * Takes templates of tables and graphics into the user's own data in three steps: load lists them
 * and chooses the first, check works out a review without storing anything, and apply stores it.
 * The review is a snapshot of the tables and graphics to be written, so whatever changes a choice
 * drops it and check has to run again. On apply the tables are saved before the graphics, which
 * read columns that must exist by then. Messages and failures go through the one state that say
 * sets.
 */
import { useState } from 'react';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { type CustomDataTemplate, editorApi } from '../../api/editorApi.ts';
import { editCustomData, saveCustomData, useTables } from '../../data/customData.ts';
import { customData, type Tables } from '../../data/customDataStore.ts';
import { scopeText } from '../../data/dataWords.ts';
import {
  foreignTablesFault,
  type ImportChoices,
  type ImportedTables,
  mapImportedCollections,
} from '../../data/foreignTables.ts';
import { reloadDesigns } from '../../graphic/designs.ts';
import { FieldChoices } from './FieldChoices.tsx';
import { importedGraphic } from './importedGraphic.ts';
import '../tablesTexts.ts';

/**
 * The finished result of check, which apply writes without working it out again. The counts and
 * the new tables come from ImportedTables.
 */
interface Review extends ImportedTables {
  /** The tables that it was made for. */
  readonly before: Tables;
  /**
   * Already turned into drafts whose references point at the own columns, so apply sends them as
   * they are.
   */
  readonly graphics: readonly GraphicDoc[];
}

interface Said {
  readonly text: string;
  readonly isAlert?: true;
}

/** Tables with graphics that a bundle has brought: each of their columns joins one that is there, or comes as a new one. */
export function PackageImport({ onTaken }: { onTaken: () => void }) {
  const t = useTranslate();
  const tables = useTables();
  const [isOpen, setOpen] = useState(false);
  const [packages, setPackages] = useState<readonly CustomDataTemplate[]>([]);
  const [chosen, setChosen] = useState<CustomDataTemplate | null>(null);
  const [choices, setChoices] = useState<ImportChoices>({});
  const [copyRows, setCopyRows] = useState(false);
  const [graphics, setGraphics] = useState<ReadonlySet<string>>(new Set());
  const [review, setReview] = useState<Review | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [said, say] = useState<Said | null>(null);
  // Takes the last part of a text key under control.myData.bundle, not a text.
  const alert = (key: string) => say({ text: t(`control.myData.bundle.${key}`), isAlert: true });

  // Starts afresh for another template: choices, ticks and review belong to the one before, and
  // their keys would mean nothing here.
  const choose = (next: CustomDataTemplate) => {
    setChosen(next);
    const refs = next.collections.flatMap(({ id, fields }) =>
      fields.map((field) => fieldRefKey({ collectionId: id, fieldId: field.id })),
    );
    // Each incoming column gets an entry from the start. Null makes it a new column unless the
    // user connects it to one of his own.
    setChoices(Object.fromEntries(refs.map((key) => [key, null])));
    setCopyRows(false);
    // All graphics are ticked to begin with. A template without overlays gives undefined here,
    // which makes an empty set.
    setGraphics(new Set(next.overlays?.map(({ id }) => id)));
    setReview(null);
    say(null);
  };
  const load = async () => {
    setBusy(true);
    say(null);
    const found = await editorApi.listCustomDataTemplates();
    setBusy(false);
    setPackages(found);
    // The fieldset needs a chosen template to be drawn at all, so the first is taken at once. An
    // empty list only leaves a message.
    if (found[0]) choose(found[0]);
    else say({ text: t('control.myData.bundle.empty') });
  };
  const check = () => {
    if (!chosen) return;
    say(null);
    // Goes first, so that a fault found below doesn't leave an older review ready to be applied.
    setReview(null);
    // Kept in the review as well: apply compares it by identity to see whether the tables were
    // edited in between.
    const before = customData.get().working ?? [];
    const result = mapImportedCollections(before, chosen.collections, choices, { copyRows });
    if (!result.ok) return say({ text: foreignTablesFault(result.error, t), isAlert: true });
    const taken = (chosen.overlays ?? []).filter(({ id }) => graphics.has(id));
    // The mappings come from the same run that made the new tables, so the graphics refer to the
    // ids that these tables really have.
    setReview({ ...result, before, graphics: taken.map((doc) => importedGraphic(doc, result.mappings)) });
  };
  // Writes a review in two stages that can fail separately. If the tables can't be saved, the
  // graphics aren't sent. If only the graphics fail, the tables stay saved and the review stays
  // open for another press.
  const apply = async ({ before, tables: next, graphics: made, newFields, connectedFields }: Review) => {
    // Both are read before the first wait: the league is compared again afterwards, to tell
    // whether a failed save may still be undone here.
    const { working, league } = customData.get();
    // The second time its graphics alone may have been missing.
    if (working !== before && working !== next && JSON.stringify(working) !== JSON.stringify(next)) {
      // The tables are neither those the review was made from nor its result, so writing it would
      // overwrite edits made since. The user has to run the check again.
      setReview(null);
      return alert('stale');
    }
    // Also disables the fieldset, so no choice can change while the review is being written.
    setBusy(true);
    say(null);
    // On a second try the result is in place already and only has to be saved again.
    if (working === before) editCustomData(next);
    const isStored = await saveCustomData();
    const now = customData.get();
    if (!isStored) {
      // Another league may have come up meanwhile, or somebody may have typed on.
      if (now.league === league && now.working === next) editCustomData(before);
      setBusy(false);
      return alert('stageFailed');
    }
    const answer = await editorApi.saveOverlayDrafts(made);
    setBusy(false);
    // The review isn't dropped here. On the next press the tables equal its result, the comparison
    // above lets them through, and the graphics are sent again.
    if (!answer.ok) return alert('overlayFailed');
    // Not waited for: the import is done whether or not the list of designs is up to date yet.
    if (made.length > 0) void reloadDesigns();
    setReview(null);
    say({ text: t('control.myData.bundle.applied', { newFields, connectedFields, overlays: made.length }) });
    onTaken();
  };
  const dropReview = () => setReview(null);
  return (
    <Disclosure title={t('control.myData.bundle.title')} open={isOpen} onToggle={setOpen}>
      <p className="mydata-hint">{t('control.myData.bundle.intro')}</p>
      <div>
        <Button busy={isBusy && !chosen} disabled={isBusy} onClick={() => void load()}>
          {t('control.myData.bundle.load')}
        </Button>
      </div>
      {chosen && (
        <fieldset className="mydata-package" disabled={isBusy}>
          <Line label={t('control.myData.bundle.choose')}>
            <Select
              value={chosen.id}
              options={packages.map(({ id, name }) => ({ value: id, label: name }))}
              onChange={(id) => {
                // The select hands back only the id, so the template is looked up in the list that
                // load has fetched.
                const next = packages.find((one) => one.id === id);
                if (next) choose(next);
              }}
            />
          </Line>
          {chosen.collections.map((table) => (
            <div key={table.id}>
              <h4>
                {table.name} <small>({scopeText(table.scope, 'row', t)})</small>
              </h4>
              <FieldChoices
                {...{ table, choices }}
                own={tables}
                onChoose={(key, ref) => {
                  // A new object instead of a change in place, since React compares state by
                  // identity. The key holds both table and column, so columns of different tables
                  // don't get in each other's way.
                  setChoices({ ...choices, [key]: ref });
                  dropReview();
                }}
              />
            </div>
          ))}
          <Check
            checked={copyRows}
            onChange={(on) => {
              // Whether rows are copied is part of what check works out, so the old review no
              // longer fits.
              setCopyRows(on);
              dropReview();
            }}
          >
            {t('control.myData.bundle.copyRows')}
          </Check>
          <p className="mydata-hint">{t('control.myData.bundle.keepsHelp')}</p>
          {chosen.overlays && chosen.overlays.length > 0 && (
            <>
              <h4>{t('control.myData.bundle.overlays')}</h4>
              <p className="mydata-hint">{t('control.myData.bundle.overlaysHelp')}</p>
              {chosen.overlays.map(({ id, name }) => (
                <Check
                  key={id}
                  checked={graphics.has(id)}
                  onChange={(on) => {
                    // Builds a new set, because React would take the same one for unchanged.
                    setGraphics(new Set(on ? [...graphics, id] : [...graphics].filter((one) => one !== id)));
                    dropReview();
                  }}
                >
                  {name}
                </Check>
              ))}
            </>
          )}
          <div>
            <Button onClick={check}>{t('control.myData.bundle.review')}</Button>
          </div>
          {review && (
            <section className="mydata-review" aria-label={t('control.myData.bundle.reviewRegion')}>
              <p>
                {t('control.myData.bundle.reviewSummary', {
                  newFields: review.newFields,
                  connectedFields: review.connectedFields,
                  overlays: review.graphics.length,
                })}
              </p>
              <p className="mydata-hint">{t('control.myData.bundle.reviewHelp')}</p>
              <Button kind="primary" busy={isBusy} onClick={() => void apply(review)}>
                {t('control.myData.bundle.apply')}
              </Button>
            </section>
          )}
        </fieldset>
      )}
      {said && (said.isAlert ? <Message>{said.text}</Message> : <p role="status">{said.text}</p>)}
    </Disclosure>
  );
}
