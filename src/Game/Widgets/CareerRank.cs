using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>The badge of somebody's career: a medal, from level 60 on with its number, and at last the number alone on black.</summary>
public sealed class CareerRank : Component
{
    private const int FirstNumber = 60, Last = 100;

    // White, pale gold and pale violet.
    private static readonly Color[] _textColors = [Theme.Text, Color.Hex("#FFE08A"), Color.Hex("#E3D2FF")];

    private Image black = null!;
    private float side;

    public Image RankImage { get; private set; } = null!;
    public Label LevelText { get; private set; } = null!;

    public static CareerRank Make(float size)
    {
        var badge = New<CareerRank>("CareerRank").Size(size, size);
        badge.side = size;
        badge.black = Shape(Color.Hex("#08090C"), size / 2, "black").Fill(size * 0.06f, size * 0.06f, size * 0.06f, size * 0.06f);
        (badge.black.Border, badge.black.Edge) = (size * 0.06f, Theme.Gold);
        badge.RankImage = Picture(null, name: "medal").Fill();
        badge.LevelText = Title("", size * 0.4f, align: Align.Middle, name: "level").Pin(Place.Middle)
            .With(level => (level.Outline, level.OutlineWidth) = (Theme.Ink, size * 0.07f));
        return badge.Holds(badge.black, badge.RankImage, badge.LevelText);
    }

    /// <param name="isAnimated">Has no effect.</param>
    public void SetRankSprite(Sprite? sprite, int level, bool isAnimated = false)
    {
        var isLast = level == Last;
        black.Object.Active = isLast;
        RankImage.Sprite = isLast ? null : sprite;
        LevelText.Text = level is >= FirstNumber and <= Last ? level.ToString() : "";
        // Over the medal's foot, where it hides no stripe.
        LevelText.Rect.Position = new Vector2(0, isLast ? 0 : -0.4f * side);
        SetTextColor(level);
    }

    public void SetTextColor(int level) => LevelText.Color = level switch
    {
        Last => Theme.Gold,
        > Last => Color.Clear,
        >= 90 => _textColors[1],
        >= 80 => _textColors[2],
        >= 70 => _textColors[1],
        >= FirstNumber => _textColors[0],
        _ => Color.Clear,
    };
}
