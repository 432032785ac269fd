using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Tells what friends at other computers have to type to play with the player. It can be copied, to be sent to them.</summary>
public sealed class WayForFriends : Component
{
    private Label text = null!;

    /// <summary>How the game is started: by the script that belongs to its sources, or by its own name.</summary>
    private static string Program => Path.GetFileName(Environment.ProcessPath) switch
    {
        null or "dotnet" or "dotnet.exe" => "./play",
        // Only Windows finds a program in the current folder without "./".
        var file => OperatingSystem.IsWindows() ? Path.GetFileNameWithoutExtension(file) : "./" + file,
    };

    private static string ToJoin => $"{Program} --server {OnlineServices.AddressForOthers()}";

    public static WayForFriends Make(float width)
    {
        var made = Row(12, name: "Way for friends").Object.Add<WayForFriends>();
        return made.Holds(
            IconButton(Icon.Copy, Copy, "Copy the address").Tells("copyMessage").With(static button => button.IsAside = true),
            made.text = Text(size: Theme.Small, color: Theme.Muted).Wrapped().Width(width - Theme.Touch - 12));
    }

    protected override void OnEnabled() => text.Text = OnlineServices.IsShared
        ? Say("friendsCanCome", ToJoin)
        : $"{Say("friendsNeedHost", $"{Program} --host {OnlineServices.UsualPort}")}\n{Say("friendsThenCome", ToJoin)}";

    private static void Copy()
    {
        ToJoin.CopyToClipboard();
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("copied"));
    }

    // The command to type stands on a line of its own.
    private static string Say(string key, string command) =>
        $"{LocalizationService.Instance.GetTextByKey(key)}\n<color=#{Theme.Accent.ToHex()}>{command}</color>";
}
