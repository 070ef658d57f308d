/*
 * Shows how the system speaks to the operator: banners of three levels, toasts, a question, empty
 * places and a loading sign. Banners and empty places are fixed, while the toasts are raised by a
 * call and leave no trace in this component's state. The question is the only thing that opens and
 * closes from here.
 */
import { useState } from 'react';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { showToast } from '../../core/ui/toasts.ts';

export function Notices() {
  // The dialog is in the tree only while this is true, so each Ask mounts a fresh one with nothing
  // left over from the last. Confirm and cancel do the same here, as the sample has no league to
  // switch; a real caller does its work in onConfirm and still has to close the dialog itself,
  // because it stays as long as it is drawn.
  const [asks, setAsks] = useState(false);
  // Both toasts go through showToast and not through an element here, so they aren't tied to this
  // component's render. The first carries an action with an empty handler; the second has none and
  // is marked as a warning.
  return (
    <div className="kit-stack">
      <Banner level="hard" fact="Connection lost.">
        Graphics keep their last state. Trying again.
      </Banner>
      <Banner
        level="warn"
        fact="CPU at 97 %."
        actions={
          <>
            <Button kind="quiet" size="s">
              Hide
            </Button>
            <Button kind="quiet" size="s">
              Never show
            </Button>
          </>
        }
      >
        Lower the simulator’s frame limit.
      </Banner>
      <Banner level="note" fact="New qualifying session." actions={<Button size="s">Start</Button>}>
        Let the show caller run it?
      </Banner>
      <div className="kit-line">
        <Button
          onClick={() => showToast({ text: 'Clip saved', action: { label: 'Show', onPress: () => {} } })}
        >
          Show a toast
        </Button>
        <Button
          onClick={() => showToast({ text: 'The clip wasn’t saved: the disk is full.', isWarning: true })}
        >
          Show a warning
        </Button>
        <Button onClick={() => setAsks(true)}>Ask</Button>
        {asks && (
          <ConfirmDialog
            title="Switch to Northern GT League?"
            text="Its names, colours and points replace the ones on air."
            confirmWords="Switch"
            onAir={6}
            onConfirm={() => setAsks(false)}
            onCancel={() => setAsks(false)}
          />
        )}
      </div>
      <div className="kit-halves">
        <div className="kit-well">
          <Empty icon="car-crash" fact="No incidents yet">
            They appear here as they happen.
          </Empty>
        </div>
        <div className="kit-well">
          <Empty isError fact="The clips didn’t load" action={<Button>Choose folder</Button>}>
            This folder is missing: D:\Clips
          </Empty>
        </div>
        <Loading />
      </div>
    </div>
  );
}
