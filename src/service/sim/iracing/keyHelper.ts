// What the helper process runs to reach the simulator's window.

const WINDOW_TITLE = 'iRacing.com Simulator';

/**
 * C# that PowerShell compiles. Press and TypeLine both go through ToWindow, which looks the window
 * up by its title at each call and answers "ok", "denied" or "missing", the same words as
 * PostResult. Send throws at the first message that Windows refuses, so the rest of that key or
 * line is not posted: error 5 ends as "denied", any other as "missing". TypeLine takes its text as
 * base64 of UTF-16, so quotes and accents in a chat line can't break the command that carries it.
 * Messages must stay in the order of a keyboard: modifier down, key down, key up, modifier up.
 */
const source = `
using System;
using System.Runtime.InteropServices;
using System.Text;

public static class QorKeys {
  const uint KeyDown = 0x100, KeyUp = 0x101, Letter = 0x102, AltDown = 0x104, AltUp = 0x105;
  const uint Enter = 0x0D, Alt = 0x12;
  const int AccessDenied = 5;

  [DllImport("user32.dll", CharSet = CharSet.Unicode)]
  static extern IntPtr FindWindowW(string type, string title);
  [DllImport("user32.dll", SetLastError = true)]
  static extern bool PostMessageW(IntPtr window, uint message, IntPtr first, IntPtr second);
  [DllImport("user32.dll")]
  static extern uint MapVirtualKeyW(uint key, uint kind);

  public static string Press(uint key, uint modifier) {
    return ToWindow(window => {
      bool withAlt = modifier == Alt;
      if (modifier != 0) Post(window, withAlt ? AltDown : KeyDown, modifier, withAlt);
      Post(window, withAlt ? AltDown : KeyDown, key, withAlt);
      Post(window, withAlt ? AltUp : KeyUp, key, withAlt);
      if (modifier != 0) Post(window, KeyUp, modifier, false);
    });
  }

  public static string TypeLine(string encoded) {
    string text = Encoding.Unicode.GetString(Convert.FromBase64String(encoded));
    return ToWindow(window => {
      foreach (char letter in text) Send(window, Letter, letter, 1);
      Post(window, KeyDown, Enter, false);
      Post(window, KeyUp, Enter, false);
    });
  }

  static string ToWindow(Action<IntPtr> act) {
    IntPtr window = FindWindowW(null, "${WINDOW_TITLE}");
    if (window == IntPtr.Zero) return "missing";
    try {
      act(window);
      return "ok";
    } catch (UnauthorizedAccessException) {
      return "denied";
    } catch (InvalidOperationException) {
      return "missing";
    }
  }

  // The second figure holds the repeat count, the scan code and how the key was before.
  static void Post(IntPtr window, uint message, uint key, bool withAlt) {
    uint state = 1 | (MapVirtualKeyW(key, 0) << 16);
    if (withAlt) state |= 1u << 29;
    if (message == KeyUp || message == AltUp) state |= 3u << 30;
    Send(window, message, key, unchecked((int)state));
  }

  static void Send(IntPtr window, uint message, uint first, int second) {
    if (PostMessageW(window, message, new IntPtr(first), new IntPtr(second))) return;
    if (Marshal.GetLastWin32Error() == AccessDenied) throw new UnauthorizedAccessException();
    throw new InvalidOperationException();
  }
}
`;

/** One line, as the helper's input takes it. */
export function keyHelperScript(): string {
  // Base64 has neither line breaks nor quotes, so the source of many lines fits between single
  // quotes on one line.
  const encoded = Buffer.from(source).toString('base64');
  // Buffer.from writes UTF-8, so it must be decoded as UTF-8 here. Once Add-Type has run, the
  // class stays available to later commands of the same PowerShell session.
  return `Add-Type -TypeDefinition ([Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('${encoded}')))`;
}
