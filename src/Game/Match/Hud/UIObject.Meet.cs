using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    /// <summary>Showing cars to each other; none where one does not stop for that.</summary>
    public CongregationMode? congregationMode { get; private set; }

    public void AddCongregationMode()
    {
        const float BelowIt = -130;
        this.Holds(congregationMode = CongregationMode.Make(menuForCar.Get<Rect>()!));
        // The names of those who speak stand below its button.
        leftTopPlayersLabelsParent.Get<Rect>()!.Position = new Vector2(40, BelowIt);
    }
}
