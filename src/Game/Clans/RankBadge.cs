using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>How high a clan has climbed in a season: the metal tells the rarity, the number the step within it, or at the top the last place that still earns the rank.</summary>
public sealed class RankBadge : Component
{
    private Image medal = null!;
    private Label number = null!;

    public static RankBadge Make(float size)
    {
        var made = New<RankBadge>("Rank").Size(size, size);
        return made.Holds(
            made.medal = Picture(null, name: "Medal").Fill(),
            made.number = Title("", size * 0.34f, Color.White, Align.Middle).Pin(Place.Middle, 0, -size * 0.02f)
                .With(number => (number.Outline, number.OutlineWidth) = (Theme.Ink.WithAlpha(0.75f), size * 0.05f)));
    }

    public void Show(SeasonRank rank)
    {
        medal.Sprite = ClanViewConfig.GetRankBackground(rank.Rarity);
        number.Text = rank.Rarity == RankRarity.Empty ? "" : $"{ClanViewConfig.GetRankNumber(rank)}";
    }
}
