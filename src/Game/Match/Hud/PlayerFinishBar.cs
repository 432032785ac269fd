using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A player's row in the table at the end of a match.</summary>
public sealed class PlayerFinishBar : Component
{
    public const float Height = 60;

    // The headings over the last two columns use the same widths.
    internal const float PlaceWidth = 56, MedalWidth = 40, SecondWidth = 170, ValueWidth = 190;

    private Label place = null!, medal = null!, nickname = null!, more = null!, reached = null!;
    /// <summary>The sign that the player has gone.</summary>
    private Label online = null!;
    private Image back = null!;

    /// <summary>The room beside the name for the heart with which the player can be liked.</summary>
    public Flow Likes { get; private set; } = null!;

    /// <summary>"1 Raven 1:23.4".</summary>
    public string Read => $"{place.Text} {nickname.Text} {reached.Text}";

    /// <summary>The result that the row shows.</summary>
    public EndPlayer? Shown { get; set; }

    public Color TeamColor { set => back.Color = Color.Lerp(Theme.Raised, value, 0.3f); }

    /// <param name="myLinePlayer">The row is the player's own.</param>
    /// <param name="take">The text beside the result; empty where the match has none.</param>
    /// <param name="myTime">What the row's player has reached: a time, or points.</param>
    /// <param name="isPremium">He is a member of the club.</param>
    public void UpdateInfo(bool myLinePlayer, bool connected, Medal won, string nick, string take, string myTime, bool isPremium)
    {
        var color = isPremium && !myLinePlayer ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Text;
        (nickname.Text, nickname.Color, more.Text, reached.Text) = (nick, color, take, myTime);
        more.Object.Active = take.Length > 0;
        if (myLinePlayer) (back.Color, back.Edge) = (Color.Lerp(Theme.Raised, Theme.Accent, 0.3f), Theme.Accent);
        medal.Text = won == Medal.None ? "" : Icon.Star;
        medal.Color = HudLook.ColorOf(won);
        online.Object.Active = !connected;
    }

    public void UpdatePozition(string position) => place.Text = position;

    /// <summary>The player has gone.</summary>
    public void UpdateInfoDisconnected()
    {
        online.Object.Active = true;
        nickname.Color = Theme.Muted;
    }

    public static PlayerFinishBar Make()
    {
        var made = Row(12, new Edges(20, 0, 24, 0), name: "finishPlayer").On(Theme.Raised.WithAlpha(0.9f), Theme.CardRadius, 2).Height(Height)
            .Object.Add<PlayerFinishBar>();
        made.back = made.Object.Get<Image>()!;
        return made.Holds(
            made.place = Title("", Theme.Caption, Theme.Text, Align.Middle).Size(PlaceWidth, Height),
            made.medal = Sign("", Theme.Normal).Size(MedalWidth, Height),
            // Players choose their names: they are letters and never tags.
            made.nickname = Text("", Theme.Normal).With(static label => (label.Plain, label.Overflow) = (true, Overflow.Shrink)).Height(Height).Grow(),
            made.Likes = Row(0, along: Align.End, name: "Likes").Height(Height),
            made.online = Sign(Icon.Exit, Theme.Small, Theme.Bad, "Gone").Hidden(),
            made.more = Title("", Theme.Normal, Theme.Muted, Align.End).Size(SecondWidth, Height),
            made.reached = Title("", Theme.Caption, Theme.Text, Align.End).Size(ValueWidth, Height));
    }
}
