using System.Text;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Mirrors the log into its label, for hunting faults on a player's own computer. Every sixth message starts a new page.</summary>
// Nothing in the game uses it.
public class UIConsole : Component
{
    private const int MessagesOnPage = 5;

    private readonly StringBuilder messageLog = new();
    private Label logText = null!;
    private bool show;
    private int messagesShown;

    public void ShowOrCloseConsole() => logText.Enabled = show = !show;

    protected override void OnWake()
    {
        logText = Object.GetOrAdd<Label>();
        logText.Enabled = show;
    }

    protected override void OnEnabled() => Log.Written += HandleLog;
    protected override void OnDisabled() => Log.Written -= HandleLog;

    // Services log from their own threads.
    private void HandleLog(LogKind kind, string message, string? stack) => Loop.Post(() =>
    {
        if (IsDestroyed) return;
        if (++messagesShown > MessagesOnPage)
        {
            messagesShown = 0;
            messageLog.Clear();
        }
        else
        {
            messageLog.Append('\n');
        }
        var color = kind switch { LogKind.Error => Theme.Bad, LogKind.Warning => Theme.Gold, _ => Theme.Good };
        messageLog.Append($"<#{color.ToHex()}>{message}</color> \n{stack}");
        logText.Text = $"<#FFFFFF>Orvo ver. {App.Version}</color>\n{messageLog}";
    });
}
