using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>
/// A clan in a list, whatever it is listed for. What can be done with it stands at its end:
/// <code>List(() => ClanRow.Make(Open, row => Button("", () => Accept(row.Clan)).Says("accept")), (row, place) => row.Show(clans[place]), rowHeight: ClanRow.Height)</code>
/// </summary>
public sealed class ClanRow : LiveView
{
    public const float Height = 104;

    private readonly ClanEmblem emblem = ClanEmblem.Make(80);
    private readonly RankBadge rank = RankBadge.Make(72);
    private readonly Label name = Text(name: "Clan name").Typed();
    private readonly Label tagAndRegion = Text(size: Theme.Small, color: Theme.Muted, name: "Tag").Typed();
    private readonly Label level = Title("", Theme.Caption, align: Align.Middle, name: "Level").Width(130);
    private readonly Label members = Text(align: Align.Middle, name: "Members").WithClanSigns().Width(130);
    private readonly Label points = Title("", Theme.Caption, align: Align.End, name: "Points").WithClanSigns().Width(220);
    private readonly Component locked = Sign(Icon.Lock, Theme.Normal, Theme.Muted, "Closed").Width(40);
    private readonly PlaceBadge place = PlaceBadge.Make();
    private Image back = null!;

    public Clan Clan { get; private set; } = null!;

    /// <param name="open">What a press on the row does.</param>
    /// <param name="end">Buttons for this very row.</param>
    public static ClanRow Make(Action<Clan>? open, params ReadOnlySpan<Func<ClanRow, Component>> end)
    {
        var row = Row(20, (20, 0), name: "Clan").OnCard();
        var made = row.Object.Add<ClanRow>();
        made.back = row.Object.Get<Image>()!;
        if (open is not null) row.Object.Add<Button>().Clicked.Bind(_ => open(made.Clan));
        made.Holds(made.place.Hidden(), made.emblem, Column(2).Grow().Holds(made.name, made.tagAndRegion),
            made.locked, made.rank, made.level, made.members, made.points.Hidden());
        foreach (var make in end) made.Holds(make(made));
        return made;
    }

    public void Show(Clan clan)
    {
        var seasons = SocialServices.Now.Season;
        Clan = clan;
        Forget();
        Follow(clan.Changed);
        Follow(seasons.CurrentSeason);
        if (seasons.CurrentSeason.CurrentValue?.GetParticipant(clan.Id) is { } line) Follow(line.Rank);
        Draw();
    }

    /// <summary>Shows the clan in a table, with its place and points.</summary>
    /// <param name="place">From 0.</param>
    public void Show(Clan clan, int place, long points)
    {
        this.place.Show(place);
        this.place.Object.Active = this.points.Object.Active = true;
        this.points.Text = ClanViewConfig.GetPointsFormatted(points);
        Show(clan);
    }

    /// <summary>The clan's rank in the running season, or else in the last one.</summary>
    public static SeasonRank RankOf(Clan clan)
    {
        var seasons = SocialServices.Now.Season;
        if (seasons.IsSeasonActive.CurrentValue) return seasons.GetRank(clan) ?? default;
        return seasons.TryGetPrevSeason(out var last) && clan.TryGetSeasonRank(last.Id, out var rank) ? rank : default;
    }

    protected override void Draw()
    {
        emblem.Show(Clan);
        rank.Show(RankOf(Clan));
        name.Text = Clan.Name.Value.DisplayName;
        tagAndRegion.Text = $"{ClanViewConfig.GetTagFormatted(Clan.Name.Value.Tag)}  {CountryList.NameOf(Clan.Region.Value)}";
        level.Text = $"{ClanLabels.Say("lvlShort")} {Clan.Level.Value}";
        members.Text = ClanViewConfig.GetMembersFormatted(Clan.MembersCounter.Value);
        locked.Object.Active = Clan.Visibility.Value == ClanVisibility.Closed;
        var isOwn = SocialServices.Now.Clan.UserClan.CurrentValue == Clan;
        (back.Edge, back.Border) = isOwn ? (Theme.Accent, 3) : (Theme.Line, 2);
    }
}

/// <summary>The place in a table; the first ones shine.</summary>
public sealed class PlaceBadge : Component
{
    private Image back = null!;
    private Label number = null!;

    public static PlaceBadge Make()
    {
        var row = Row(0, (8, 0), Align.Middle, name: "Place").On(Theme.Line, 6).Size(64, 52);
        var made = row.Object.Add<PlaceBadge>();
        made.back = row.Object.Get<Image>()!;
        made.back.Lean = Theme.Lean;
        return made.Holds(made.number = Title("", Theme.Normal, align: Align.Middle));
    }

    /// <param name="place">From 0. A negative number means that there is no place yet.</param>
    public void Show(int place)
    {
        back.Color = ClanViewConfig.Instance.GetPlaceColor(place);
        (number.Text, number.Color) = (place < 0 ? "–" : $"{place + 1}", back.Color == Theme.Line ? Theme.Text : Theme.Ink);
    }
}
