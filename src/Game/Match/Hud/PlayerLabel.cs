using System.Text.RegularExpressions;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A player's row in the list of places.</summary>
public sealed partial class PlayerLabel : Component
{
    private Label number = null!, nickname = null!, value0 = null!, connectionIndicator = null!;

    public LerpCar? ownerCar { get; private set; }
    public RoomPlayer? player { get; private set; }

    /// <summary>False marks a player whose line broke.</summary>
    public bool connection { set => connectionIndicator.Object.Active = !value; }
    public string TimeGame { set => value0.Text = value; }

    public void SetPosition(int place)
    {
        number.Text = (place + 1).ToString();
        Transform.SiblingIndex = place;
    }

    internal static PlayerLabel Make(LerpCar car)
    {
        var (mine, settings) = (car.IsMine, OrvoSettings.Instance);
        var name = car.Bot?.Name ?? Markup().Replace(car.Owner?.Name ?? "", "");
        var isMember = car.Owner?.Properties.Get<bool>("premium") == true;
        var color = mine ? Theme.Text : isMember ? settings.clubMembershipNickColor : Theme.Muted;
        var row = New<PlayerLabel>("leftTopPlayerLabel").Size(420, 46);
        (row.ownerCar, row.player) = (car, car.Owner);
        row.Holds(Row(12, new Edges(14, 4, 14, 4)).On(mine ? Theme.Accent.WithAlpha(0.35f) : Theme.Ink.WithAlpha(0.4f), 6).Fill().Holds(
            row.number = Text("", Theme.Normal, Theme.Text, Align.Middle).With(static label => (label.Font, label.FixedDigits) = (Font.Title, true))
                .Size(36, 38),
            row.nickname = Text(name, Theme.Small, color).With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)).Grow(),
            row.connectionIndicator = Sign(Icon.Warning, Theme.Normal, Theme.Bad).Hidden(),
            row.value0 = Text("", Theme.Small, Theme.Text, Align.End).With(static label => label.FixedDigits = true).Size(90, 38)));
        return row;
    }

    /// <summary>What some players write into their names to colour them.</summary>
    [GeneratedRegex(@"(\[\/?\w{1,5}\])|(\[\w{7,}\])")]
    private static partial Regex Markup();
}

public sealed partial class UIObject
{
    private Flow leftTopPlayersLabelsParent = null!;

    /// <summary>By the number of the player, or of the bot.</summary>
    public readonly Dictionary<int, PlayerLabel> playerLabels = [];

    public void AddLabel(LerpCar car)
    {
        var key = car.BotDataInstance?.viewID ?? car.Owner?.Number ?? 0;
        if (playerLabels.ContainsKey(key)) return;
        var label = playerLabels[key] = PlayerLabel.Make(car);
        leftTopPlayersLabelsParent.Holds(label);
        label.SetPosition(playerLabels.Count - 1);
    }

    public void RemoveLabels(Func<PlayerLabel, bool> which)
    {
        foreach (var (key, label) in playerLabels.Where(entry => which(entry.Value)).ToArray())
        {
            playerLabels.Remove(key);
            label.Object.Destroy();
        }
    }
}
