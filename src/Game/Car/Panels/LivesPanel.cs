using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>How many lives another player has left: a heart each, and a dark one for each that he has lost.</summary>
public sealed class LivesPanel : CarUIPanel
{
    private static readonly Color Lost = Theme.Ink.WithAlpha(0.6f);

    private readonly List<Label> hearts = [];
    private Flow row = null!;
    private int shown;

    public override bool YieldsToEmoji => true;
    public override bool IsDue => shown > 0;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.TopCanvas);
        Transform.ToFirst();
        SetActive(false);
    }

    /// <param name="lives">With none there is no panel.</param>
    public void Show(int lives, int most)
    {
        if (lives == shown) return;
        if (lives > 0 != IsDue) SetActive(lives > 0);
        shown = lives;
        while (hearts.Count < most)
        {
            hearts.Add(Sign(Icon.Heart, 84));
            row.Holds(hearts[^1]);
        }
        for (var i = 0; i < hearts.Count; i++) hearts[i].Color = i < lives ? Theme.Bad : Lost;
    }

    internal static void Build(LivesPanel made) => made.Size(600, 100).Pin(Place.Middle, 0, 115).Holds(made.row = Row(10, along: Align.Middle, name: "Hearts").Fill());
}
