/*
 * Puts a string on the clipboard through the engine's Clipboard.Text.
 */
using Orvo.Engine.Input;

namespace Orvo.Game.Base;

public static class ClipboardExtension
{
    public static void CopyToClipboard(this string str) => Clipboard.Text = str;
}
