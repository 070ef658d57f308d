// The program of the reader process. Windows compiles it with an old C#, and its command line holds some 11,000 characters
// of it at most. A warning of the compiler counts as an error there.
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { blockBytes } from './blocks.ts';

/**
 * The text is escaped for two languages: four backslashes here are two in C#, which stand for one.
 * `Run` polls until the parent process has exited. `Poll` wants exactly one "acr" process in its
 * own session and none of the rivals there; anything else ends in a status line, and `End` closes
 * the shared memory first. `Read` opens it anew when the process id or start time differs. A
 * counted block is copied up to three times until its counter is the same before, in and after the
 * copy; otherwise no line is printed.
 */
const source = `
using System;
using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading;

public sealed class QorRallyMemoryReader : IDisposable {
  static readonly string[] Rivals = { "acs", "acs_x86", "AC2-Win64-Shipping" };

  readonly Block physics = new Block("Local\\\\acpmf_physics", ${blockBytes.physics});
  readonly Block graphics = new Block("Local\\\\acpmf_graphics", ${blockBytes.graphics});
  readonly Block fixedData = new Block("Local\\\\acpmf_static", ${blockBytes.static});
  int processId;
  long processStartedAt;

  public static void Run(int intervalMs) {
    int parentId = int.Parse(Environment.GetEnvironmentVariable("QOR_RALLY_PARENT_PID"));
    if (parentId <= 0) throw new ArgumentException("No parent");
    using (Process parent = Process.GetProcessById(parentId))
    using (QorRallyMemoryReader reader = new QorRallyMemoryReader()) {
      // As long as it is held, no other process gets the parent's id.
      GC.KeepAlive(parent.Handle);
      while (!parent.HasExited) {
        string line = reader.Poll();
        if (line != null) {
          Console.Out.WriteLine(line);
          Console.Out.Flush();
        }
        Thread.Sleep(intervalMs);
      }
    }
  }

  // Null while the simulator writes faster than it can be read.
  public string Poll() {
    if (!Environment.Is64BitProcess) return End("unavailable");
    Process[] all = new Process[0];
    try {
      all = Process.GetProcesses();
      int session;
      using (Process self = Process.GetCurrentProcess()) session = self.SessionId;
      Process game = null;
      foreach (Process process in all) {
        if (!IsNamed(process, "acr") || process.SessionId != session) continue;
        if (game != null) return End("conflict");
        game = process;
      }
      if (game == null) return End("searching");
      foreach (Process process in all) {
        foreach (string rival in Rivals) {
          if (IsNamed(process, rival) && process.SessionId == session) return End("conflict");
        }
      }
      return Read(game.Id, game.StartTime.ToUniversalTime().Ticks);
    } catch (Win32Exception error) {
      return End(error.NativeErrorCode == 2 ? "searching" : "unavailable");
    } catch (InvalidOperationException) {
      return End("searching");
    } finally {
      foreach (Process process in all) process.Dispose();
    }
  }

  string Read(int id, long startedAt) {
    if (id != processId || startedAt != processStartedAt) {
      Dispose();
      processId = id;
      processStartedAt = startedAt;
    }
    physics.Open();
    graphics.Open();
    fixedData.Open();
    string first = physics.CopyCounted(), second = graphics.CopyCounted(), third = fixedData.Copy();
    if (first == null || second == null) return null;
    return "{\\"kind\\":\\"frame\\",\\"processId\\":" + id + ",\\"processStartedAt\\":\\"" + startedAt
      + "\\",\\"physics\\":\\"" + first + "\\",\\"graphics\\":\\"" + second + "\\",\\"static\\":\\"" + third + "\\"}";
  }

  string End(string state) {
    Dispose();
    return "{\\"kind\\":\\"status\\",\\"state\\":\\"" + state + "\\"}";
  }

  public void Dispose() {
    physics.Close();
    graphics.Close();
    fixedData.Close();
    processId = 0;
    processStartedAt = 0;
  }

  static bool IsNamed(Process process, string name) {
    try {
      return string.Equals(process.ProcessName, name, StringComparison.OrdinalIgnoreCase);
    } catch (InvalidOperationException) {
      // Any process may have ended meanwhile.
      return false;
    }
  }

  sealed class Block {
    const uint ReadAccess = 4;
    readonly string name;
    readonly byte[] copy;
    IntPtr mapping, view;

    public Block(string name, int length) {
      this.name = name;
      copy = new byte[length];
    }

    public void Open() {
      if (view != IntPtr.Zero) return;
      mapping = OpenFileMappingW(ReadAccess, false, name);
      if (mapping == IntPtr.Zero) throw new Win32Exception(Marshal.GetLastWin32Error());
      view = MapViewOfFile(mapping, ReadAccess, 0, 0, new UIntPtr((uint)copy.Length));
      if (view != IntPtr.Zero) return;
      int code = Marshal.GetLastWin32Error();
      Close();
      throw new Win32Exception(code);
    }

    public string Copy() {
      Marshal.Copy(view, copy, 0, copy.Length);
      return Convert.ToBase64String(copy);
    }

    // The block begins with a number that the simulator changes with every update.
    public string CopyCounted() {
      for (int attempt = 0; attempt < 3; attempt++) {
        int counter = Marshal.ReadInt32(view);
        string text = Copy();
        if (Marshal.ReadInt32(view) == counter && BitConverter.ToInt32(copy, 0) == counter) return text;
      }
      return null;
    }

    public void Close() {
      if (view != IntPtr.Zero) UnmapViewOfFile(view);
      if (mapping != IntPtr.Zero) CloseHandle(mapping);
      view = mapping = IntPtr.Zero;
    }

    [DllImport("kernel32.dll", CharSet = CharSet.Unicode, SetLastError = true)]
    static extern IntPtr OpenFileMappingW(uint access, bool inherit, string name);
    [DllImport("kernel32.dll", SetLastError = true)]
    static extern IntPtr MapViewOfFile(IntPtr mapping, uint access, uint high, uint low, UIntPtr length);
    [DllImport("kernel32.dll")]
    static extern bool UnmapViewOfFile(IntPtr view);
    [DllImport("kernel32.dll")]
    static extern bool CloseHandle(IntPtr handle);
  }
}`;

/** For Windows PowerShell: prints one line a poll, and ends with the process that QOR_RALLY_PARENT_PID names. */
export function rallyReaderScript(intervalMs: number): string {
  // The number goes into the script as the argument of `Run`, so it is checked before any text is
  // made. It is the sleep between two polls, not their period: at 50 the reader prints at most 20
  // lines a second, at 1000 at most one. It also delays the end, since the parent is looked at
  // only once a round. At 0 the loop would poll without a rest.
  if (!isWholeWithin(intervalMs, 50, 1000)) {
    throw new RangeError('Rally reader interval must be 50-1000 milliseconds');
  }
  // 'Stop' turns the errors of a cmdlet into exceptions, so a failed `Add-Type` reaches the
  // `catch`, which prints a status line that `parseRallyReaderLine` accepts and exits with 1.
  // UTF-8 without a byte order mark keeps the first line plain JSON. The here-string has single
  // quotes so that PowerShell leaves `$` and quotes in the C# alone, and its closing '@ must stand
  // at the very start of a line, so it can't be indented. The exit code is 0 when `Run` returns
  // because the parent has ended.
  return `$ProgressPreference = 'SilentlyContinue'
$ErrorActionPreference = 'Stop'
try {
  [Console]::OutputEncoding = New-Object Text.UTF8Encoding $false
  Add-Type -TypeDefinition @'
${source.trim()}
'@
  [QorRallyMemoryReader]::Run(${intervalMs})
} catch {
  [Console]::Out.WriteLine('{"kind":"status","state":"unavailable"}')
  [Console]::Out.Flush()
  exit 1
}
exit 0
`;
}
