using Orvo.Engine.Ui;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>How a contest stands: both clans with their points, and a bar that is divided as the points are.</summary>
public sealed class VersusScore : LiveView
{
    /// <summary>The colours of the player's clan and of its opponent, in all pictures of a contest.</summary>
    internal static readonly Color Own = Theme.Accent, Rival = Theme.Info;

    private Side own = null!, rival = null!;
    private Progress bar = null!;
    private Versus? contest;

    /// <param name="emblem">The size of the clans' emblems; the rest goes by it.</param>
    public static VersusScore Make(float emblem)
    {
        var made = Column(emblem / 8, name: "Score").Object.Add<VersusScore>();
        (made.own, made.rival) = (new Side(emblem, Own, Align.Start), new Side(emblem, Rival, Align.End));
        made.Holds(
            Row(emblem / 5).Holds(made.own.Emblem, made.own.Texts.Share(), made.rival.Texts.Share(), made.rival.Emblem),
            made.bar = Progress(0.5f, Own, emblem / 5));
        made.bar.Object.Get<Image>()!.Color = Rival;
        return made;
    }

    /// <summary>The part of the bar that belongs to the player's clan, 0 to 1.</summary>
    internal static float ShareOf(int own, int rival) => own == rival ? 0.5f : own / ((float)own + rival);

    public void Show(Versus shown)
    {
        if (contest == shown) return;
        contest = shown;
        Forget();
        foreach (var clan in shown.Participants) Follow(clan.Points);
        Follow(SocialServices.Now.Clan.UserClan);
        foreach (var clan in shown.Participants)
            if (!SocialServices.Now.Clan.TryGetClan(clan.Id, out _)) Load(clan.Id).ByItself("The clan of a contest");
    }

    protected override void Draw()
    {
        if (contest?.GetSides(SocialServices.Now.Clan.UserClan.CurrentValue?.Id) is not var (ours, theirs)) return;
        own.Show(ours);
        rival.Show(theirs);
        bar.RunTo(ShareOf(ours.Points.Value, theirs.Points.Value));
    }

    private async Task Load(string clan)
    {
        await SocialServices.Now.Clan.LoadClan(clan, Contract.Social.ClanConstraints.ForList);
        Refresh();
    }

    private sealed class Side
    {
        private readonly Label name, points;

        public Side(float emblem, Color color, Align align)
        {
            Emblem = ClanEmblem.Make(emblem);
            name = Text(size: MathF.Max(Theme.Small, emblem / 3.6f), align: align, name: "Clan name").Typed();
            points = Title("", emblem / 2.1f, color, align, "Points").WithClanSigns();
            Texts = Column(0).Holds(name, points);
        }

        public ClanEmblem Emblem { get; }
        public Flow Texts { get; }

        public void Show(VersusParticipant side)
        {
            // A clan that has ended has no name any more.
            var isKnown = SocialServices.Now.Clan.TryGetClan(side.Id, out var clan);
            if (isKnown) Emblem.Show(clan!);
            name.Text = isKnown ? clan!.Name.Value.DisplayName : "";
            points.Text = Base.NumberFormatter.NiceNumber(side.Points.Value);
        }
    }
}
