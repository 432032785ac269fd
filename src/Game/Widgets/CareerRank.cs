using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>The career's badge beside a player's name: a medal, from level 60 on with its number, and at last the number alone on black.</summary>
public sealed class CareerRank : Component
{
    private const int FirstNumber = 60, Last = 100;

    private static readonly Color[] _textColors = [Color.Hex("#5A2A06"), Color.Hex("#26303C"), Color.Hex("#5B3A00")];

    private Image black = null!;

    public Image RankImage { get; private set; } = null!;
    public Label LevelText { get; private set; } = null!;

    public static CareerRank Make(float size)
    {
        var badge = New<CareerRank>("CareerRank").Size(size, size);
        badge.black = Shape(Color.Hex("#08090C"), size / 2, "black").Fill(size * 0.06f, size * 0.06f, size * 0.06f, size * 0.06f);
        (badge.black.Border, badge.black.Edge) = (size * 0.06f, Theme.Gold);
        badge.RankImage = Picture(null, name: "medal").Fill();
        badge.LevelText = Title("", size * 0.36f, align: Align.Middle, name: "level").Pin(Place.Middle);
        return badge.Holds(badge.black, badge.RankImage, badge.LevelText);
    }

    public void SetRankSprite(Sprite? sprite, int level, bool isAnimated = false)
    {
        var isLast = level == Last;
        black.Object.Active = isLast;
        RankImage.Sprite = isLast ? null : sprite;
        LevelText.Text = level is >= FirstNumber and <= Last ? level.ToString() : "";
        SetTextColor(level);
    }

    public void SetTextColor(int level) => LevelText.Color = level switch
    {
        Last => Theme.Gold,
        >= 90 and < Last => _textColors[1],
        >= 80 and < 90 => _textColors[2],
        >= 70 and < 80 => _textColors[1],
        >= FirstNumber and < 70 => _textColors[0],
        _ => Color.Clear,
    };
}
