/*
 * Builds the result panel of a shared task or a delivery: headline, one row per PartyResult in the
 * order given, and a block of rewards. Make keeps the medal because OnStart needs it for the sound
 * when the panel slides in. AddClanPoints can append to the rewards afterwards.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Parties;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The results of a task for several players, or of a delivery, and what this player has earned.</summary>
public sealed class PartyFinishPanel : Component
{
    /// <summary>
    /// Created even when nothing was brought, so that AddClanPoints has a place for its line.
    /// </summary>
    private Component rewards = null!;
    private Medal medal;

    /// <param name="medal">Decides the headline's colour and the sound.</param>
    public static PartyFinishPanel Make(string task, string headline, RewardTableElement? brought, Medal medal, IReadOnlyList<PartyResult> rows)
    {
        var made = Column(16, (32, 28), name: "Task is over").OnPanel().Width(560).Pin(Place.Left, 40, -40).Object.Add<PartyFinishPanel>();
        made.medal = medal;
        return made.Holds(
            Title(task, Theme.Caption, Theme.Muted, Align.Middle),
            Title(headline, Theme.Title, HudLook.ColorOf(medal), Align.Middle, "Headline")
                .With(static label => label.Overflow = Overflow.Shrink),
            Column(6, name: "Results").Holds([.. rows.Select(RowOf)]),
            made.rewards = Column(4, across: Align.Middle, name: "Rewards").Holds(
                brought is null ? null : Text(MedalElement.Tell(brought, "  "), Theme.Normal, align: Align.Middle)));
    }

    public void AddClanPoints(int points, bool isLimitReached)
    {
        // The limit goes first: once it is reached, the notice appears whatever the points are.
        // Otherwise 0 points add nothing. Each call appends another line and replaces none, so one
        // result needs one call.
        if (isLimitReached) rewards.Holds(Text("", Theme.Small, Theme.Muted).Says("youReachedDayLimitCP"));
        else if (points > 0) rewards.Holds(Text($"+{points} {OrvoSettings.Instance.GetCurrencyVisual(nameof(Contract.Currency.CC)).IconCode}", Theme.Caption));
    }

    protected override void OnStart()
    {
        Sound.Play(OrvoSettings.Instance.GetFinishMedalSound(medal));
        var rect = this.RectOf();
        // Taken before the tween moves the panel, as each step is measured from it: when t is 0.25
        // the panel is still 480 to the left.
        var home = rect.Position;
        Tween.Run(Theme.Calm, t => rect.Position = home - new Vector2(640 * (1 - t), 0), this).With(Ease.OutCubic);
    }

    private static Component RowOf(PartyResult row)
    {
        var isOwn = row.Player.IsLocal;
        // A place of 0 means that the row has no rank, and the number is left out. Places start at
        // 1 but AtPlace is asked from 0, so the first place takes the colour of AtPlace(0).
        return Row(14, (18, 6), name: "Result").On(isOwn ? Color.Lerp(Theme.Raised, Theme.Accent, 0.3f) : Theme.Raised, Theme.CardRadius).Holds(
            row.Place > 0 ? Title(row.Place.ToString(), Theme.Caption, HudLook.ColorOf(Medal.AtPlace(row.Place - 1))).Width(36) : null,
            Text(PlayerLabel.NameOf(row.Player), Theme.Normal, PlayerLabel.ColorOf(row.Player)).With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)).Width(180).Grow(),
            Title(row.Result, Theme.Caption));
    }
}
