using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    /// <summary>Lets players park their cars and show them to each other; null in matches in which nobody stops for that.</summary>
    public CongregationMode? congregationMode { get; private set; }

    public void AddCongregationMode()
    {
        const float BelowIt = -130;
        this.Holds(congregationMode = CongregationMode.Make(menuForCar.Get<Rect>()!));
        // The names of players who speak, and the panels of tasks, stand below the button for showing the car.
        leftTopPlayersLabelsParent.Get<Rect>()!.Position = new Vector2(40, BelowIt);
    }
}
