import type { SourceSize } from '../../sourceSize.ts';

const MARKER = /^[0-9a-f]{16}$/i;

/**
 * A command for PowerShell that gives LIVE Studio's hidden windows this inner size: those whose title carries one of the
 * markers. It prints how many have it then.
 */
export function buildHwndResizePowerShellScript(
  markers: readonly string[],
  { width, height }: SourceSize,
): string {
  const list = markers
    .filter((marker) => MARKER.test(marker))
    .map((marker) => `'${marker.toLowerCase()}'`);
  return `$ErrorActionPreference = 'Stop'
Add-Type -TypeDefinition @'
${RESIZER}
'@
[QvlStudioHwndResizer]::ResizeAll([string[]]@(${list}), ${Math.round(width)}, ${Math.round(height)})`;
}

const RESIZER = `using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

public static class QvlStudioHwndResizer {
  [StructLayout(LayoutKind.Sequential)]
  public struct Rect { public int Left, Top, Right, Bottom; }
  delegate bool WindowVisitor(IntPtr window, IntPtr state);

  [DllImport("user32.dll")] static extern bool EnumWindows(WindowVisitor visitor, IntPtr state);
  [DllImport("user32.dll")] static extern bool IsWindowVisible(IntPtr window);
  [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out uint process);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)]
  static extern int GetWindowText(IntPtr window, StringBuilder text, int length);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)]
  static extern int GetClassName(IntPtr window, StringBuilder text, int length);
  [DllImport("user32.dll")] static extern bool GetClientRect(IntPtr window, out Rect rect);
  [DllImport("user32.dll")] static extern bool GetWindowRect(IntPtr window, out Rect rect);
  [DllImport("user32.dll")] static extern uint GetDpiForWindow(IntPtr window);
  [DllImport("user32.dll")] static extern IntPtr SetThreadDpiAwarenessContext(IntPtr context);
  [DllImport("user32.dll")]
  static extern bool SetWindowPos(IntPtr window, IntPtr after, int x, int y, int width, int height, uint flags);

  // No move, no change of order, no focus; and the same without asking the window, which may refuse.
  const uint Quiet = 0x0016, Forced = 0x0416;

  public static int ResizeAll(string[] markers, int width, int height) {
    if (markers.Length == 0) return 0;
    IntPtr before = SetThreadDpiAwarenessContext(new IntPtr(-4));
    try {
      var processes = new HashSet<uint>();
      foreach (Process process in Process.GetProcessesByName("TikTok LIVE Studio")) processes.Add((uint)process.Id);
      int count = 0;
      if (processes.Count == 0) return 0;
      EnumWindows((window, state) => {
        uint owner;
        GetWindowThreadProcessId(window, out owner);
        if (processes.Contains(owner) && IsOurs(window, markers) && Resize(window, width, height)) count++;
        return true;
      }, IntPtr.Zero);
      return count;
    } finally {
      if (before != IntPtr.Zero) SetThreadDpiAwarenessContext(before);
    }
  }

  static bool IsOurs(IntPtr window, string[] markers) {
    var text = new StringBuilder(128);
    GetClassName(window, text, text.Capacity);
    if (text.ToString() != "Chrome_WidgetWin_1" || IsWindowVisible(window)) return false;
    text = new StringBuilder(1024);
    GetWindowText(window, text, text.Capacity);
    string title = text.ToString();
    foreach (string marker in markers) {
      if (title.IndexOf("[QVL:" + marker + "]", StringComparison.OrdinalIgnoreCase) >= 0) return true;
    }
    return false;
  }

  static bool Resize(IntPtr window, int width, int height) {
    Rect inner, outer;
    if (!GetClientRect(window, out inner) || !GetWindowRect(window, out outer)) return false;
    uint dpi = GetDpiForWindow(window);
    if (dpi < 48 || dpi > 768) dpi = 96;
    int wantedWidth = (int)Math.Round(width * dpi / 96.0), wantedHeight = (int)Math.Round(height * dpi / 96.0);
    if (Fits(inner, wantedWidth, wantedHeight)) return true;

    int outerWidth = wantedWidth + (outer.Right - outer.Left) - inner.Right;
    int outerHeight = wantedHeight + (outer.Bottom - outer.Top) - inner.Bottom;
    foreach (uint flags in new[] { Quiet, Forced }) {
      SetWindowPos(window, IntPtr.Zero, 0, 0, outerWidth, outerHeight, flags);
      if (GetClientRect(window, out inner) && Fits(inner, wantedWidth, wantedHeight)) return true;
    }
    return false;
  }

  static bool Fits(Rect inner, int width, int height) {
    return Math.Abs(inner.Right - width) <= 1 && Math.Abs(inner.Bottom - height) <= 1;
  }
}`;
