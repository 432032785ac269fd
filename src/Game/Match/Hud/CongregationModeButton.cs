/*
 * Builds a button from a car sign and a label, and ties it to one player: Make puts the parts
 * together, then Init must follow to name the player and say what a click opens.
 */
using Orvo.Engine.Ui;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>Opens the card of a player's parked car, wherever it stands.</summary>
public sealed class CongregationModeButton : Component
{
    private Button button = null!;

    public RoomPlayer? Player { get; private set; }

    public void Init(RoomPlayer player)
    {
        Player = player;
        button.Label!.Text = player.Name;
        // The screen and its mode are looked up at the click, not here; where either is missing,
        // the click does nothing.
        button.Clicked.Bind(_ => UIObject.instance?.congregationMode?.ShowPlayerView(player, myPanel: false));
    }

    /// <summary>Nothing in the game calls it.</summary>
    public void SetEnabled(bool shown) => Object.Active = shown;

    internal static CongregationModeButton Make()
    {
        var button = Button("", name: "Parked car");
        (button.Label!.Plain, button.Label.Overflow) = (true, Overflow.Dots);
        var sign = Sign(Icon.Car, Theme.Caption, Theme.Accent);
        button.Holds(sign);
        sign.Transform.ToFirst();
        button.Label.Grow();
        return button.Object.Add<CongregationModeButton>(made => made.button = button);
    }
}
