using Orvo.Engine.Ui;
using Orvo.Game.Match.Cars;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// Who drives, in the order of their places.
public sealed partial class UIObject
{
    private Flow labels = null!;

    /// <summary>By the number of the player, or of the bot.</summary>
    public readonly Dictionary<int, PlayerLabel> playerLabels = [];

    /// <summary>What holds the rows. Free roam takes it away while it changes them.</summary>
    public SceneObject leftTopPlayersLabels => labels.Object;
    public SceneObject leftTopPlayersLabelsParent { get; private set; } = null!;

    public void AddLabel(LerpCar car)
    {
        var key = car.Owner?.Number ?? car.botsId;
        if (playerLabels.ContainsKey(key)) return;
        var label = playerLabels[key] = PlayerLabel.Make(car);
        labels.Holds(label);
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

    private Component Standings()
    {
        var standings = Area(name: "Standings").Size(430, 760).Pin(Place.TopLeft, 40, -40).Holds(
            labels = Column(6, name: "Players").Size(430, 640).Pin(Place.TopLeft, 0, -110));
        leftTopPlayersLabelsParent = standings.Object;
        return standings;
    }
}
