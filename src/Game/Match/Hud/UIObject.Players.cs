using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// Who drives, in the order of their places.
public sealed partial class UIObject
{
    private static readonly CacheIntString Places = new(static place => place, static place => place.ToString(), initMin: 1, initMax: 16, initStep: 1);
    private static readonly CacheIntString Totals = new(static total => total, static total => "/" + total, initMin: 1, initMax: 16, initStep: 1);

    private Component placeBlock = null!;
    private Label placeText = null!, totalText = null!;
    private Flow labels = null!;

    /// <summary>By the number of the player, or of the bot.</summary>
    public readonly Dictionary<int, PlayerLabel> playerLabels = [];
    public SceneObject leftTopPlayersLabelsParent { get; private set; } = null!;

    public void AddLabel(LerpCar car)
    {
        var key = car.BotDataInstance?.viewID ?? car.Owner?.Number ?? 0;
        if (playerLabels.ContainsKey(key)) return;
        var label = playerLabels[key] = PlayerLabel.Make(car);
        labels.Holds(label);
        // Until the match sorts them, the players stand in the order in which they came to the room. It is the same on all screens.
        var place = 0;
        foreach (var number in playerLabels.Keys.Order()) playerLabels[number].SetPosition(place++);
        ShowName(car);
    }

    public void RemoveLabels(Func<PlayerLabel, bool> which)
    {
        foreach (var (key, label) in playerLabels.Where(entry => which(entry.Value)).ToArray())
        {
            playerLabels.Remove(key);
            label.Object.Destroy();
        }
    }

    /// <summary>The player's own place, large. It is hidden when he drives alone.</summary>
    /// <param name="place">From 0.</param>
    public void ShowPlace(int place, int total)
    {
        placeBlock.Object.Active = total > 1;
        if (total < 2) return;
        placeText.Text = Places[place + 1];
        totalText.Text = Totals[total];
        placeText.Color = place == 0 ? Theme.Accent : Theme.Text;
    }

    private void FollowPlace()
    {
        if (GameManager.Instance is not { Card.IsEndless: false }) return;
        foreach (var (_, label) in playerLabels)
            if (label.ownerCar.Alive() is { IsMine: true }) ShowPlace(label.Place, playerLabels.Count);
    }

    private Component Standings() => Column(10, name: "Standings").Width(400).Pin(Place.TopLeft, 40, -32)
        .With(column => leftTopPlayersLabelsParent = column.Object).Holds(
            placeBlock = Row(name: "Place").Hidden().Holds(
                Row(4, new Edges(24, 0, 30, 0), across: Align.End).On(HudLook.Glass, Theme.CardRadius)
                    .With(static plate => plate.Object.Get<Image>()!.Lean = Theme.Lean).Height(116).Holds(
                        placeText = Title("", 124, Theme.Text).With(HudLook.Digits).Shadowed().Height(116),
                        totalText = Title("", 60, Theme.Muted).Shadowed().Height(88))),
            labels = Column(6, name: "Players"),
            LeftList());
}
