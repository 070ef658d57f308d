/*
 * Shows a list of shortcuts as a table in a dialog, keys on the left and their meaning on the
 * right. The two exported sheets differ just in the list they pass on.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { keyWord } from './keyWords.ts';
import { graphicShortcuts, lookShortcuts, type Shortcut } from './shortcuts.ts';
import './toolbar.css';

interface Props {
  onClose: () => void;
}

export const GraphicShortcuts = (props: Props) => <ShortcutSheet {...props} shortcuts={graphicShortcuts} />;
export const LookShortcuts = (props: Props) => <ShortcutSheet {...props} shortcuts={lookShortcuts} />;

/** What can be done by keyboard and pointer. */
function ShortcutSheet({ onClose, shortcuts }: Props & { shortcuts: readonly Shortcut[] }) {
  const t = useTranslate();
  return (
    <Dialog wide title={t('control.builder.shortcuts.title')} onClose={onClose}>
      <Button
        kind="quiet"
        icon="x"
        className="tb-sheet-close"
        label={t('control.builder.shortcuts.close')}
        onClick={onClose}
      />
      <table className="tb-sheet">
        <tbody>
          {shortcuts.map((shortcut) => (
            <tr key={shortcut.labelKey}>
              <td>
                <Keys shortcut={shortcut} />
              </td>
              <td>{t(shortcut.labelKey)}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </Dialog>
  );
}

/**
 * The keys are written as one string, with spaces between the parts. "A + B or C" is split into
 * five: three are drawn as keys, while "+" and "or" are plain text between them. Without the
 * spaces a combination would be taken for a single key.
 */
function Keys({ shortcut: { keys, shift } }: { shortcut: Shortcut }) {
  const t = useTranslate();
  return (
    <>
      {keys.split(' ').map((part, index) => {
        // The index can serve as React's key, because the parts of a shortcut don't change places.
        if (part === '+') return <span key={index}>+</span>;
        if (part === 'or') return <span key={index}>{t('control.builder.shortcuts.or')}</span>;
        return <kbd key={index}>{keyWord(part, t)}</kbd>;
      })}
      {shift && <span>{t('control.builder.shortcuts.key.plusShift')}</span>}
    </>
  );
}
