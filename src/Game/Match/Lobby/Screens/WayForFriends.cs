using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>What friends at other computers need to play with the player, and what they type. It can be copied, to be sent to them.</summary>
public sealed class WayForFriends : Component
{
    private Label text = null!;

    /// <summary>How the game is started: by the script that belongs to its sources, or by its own name.</summary>
    private static string Program => Path.GetFileNameWithoutExtension(Environment.ProcessPath) is { } name and not "dotnet" ? name : "./play";

    public static WayForFriends Make(float width)
    {
        var made = Row(12, name: "Way for friends").Object.Add<WayForFriends>();
        return made.Holds(
            IconButton(Icon.Copy, Copy, "Copy the address").Tells("copyMessage"),
            made.text = Text(size: Theme.Small, color: Theme.Muted).Wrapped().Width(width - Theme.Touch - 12));
    }

    protected override void OnEnabled() => text.Text = OnlineServices.IsShared
        ? Say("friendsCanCome")
        : $"{Say("friendsNeedHost")}\n{Say("friendsThenCome")}";

    private static void Copy()
    {
        $"{Program} --server {OnlineServices.AddressForOthers()}".CopyToClipboard();
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("copied"));
    }

    private static string Say(string key) => string.Format(LocalizationService.Instance.GetTextByKey(key), Program, OnlineServices.AddressForOthers());
}
