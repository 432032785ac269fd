using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>A player in one of a clan's lists: who and where he is, and for a member the points that he has brought. A press opens his profile.</summary>
public sealed class MemberRow : LiveView
{
    public const float Height = 84;

    private readonly PlaceBadge place = PlaceBadge.Make();
    private readonly CareerRank medal = CareerRank.Make(56);
    private readonly Label name = Text(name: "Nickname").WithClanSigns(), whereabouts = Text(size: Theme.Small).Typed();
    private readonly Label points = Title("", Theme.Normal, align: Align.End, name: "Points").WithClanSigns();
    private readonly Image light = Shape(Theme.Good, 7, "Online").Size(14, 14);
    private Image back = null!;
    private ClanMember? member;

    /// <summary>Whose row it is.</summary>
    public string Id { get; private set; } = "";

    private static SocialServices Services => SocialServices.Now;

    /// <param name="end">Each makes something that stands at the row's end, such as a button for the player whom the row shows.</param>
    public static MemberRow Make(params ReadOnlySpan<Func<MemberRow, Component>> end)
    {
        var row = Row(16, (16, 0), name: "Member").OnCard();
        var made = row.Object.Add<MemberRow>();
        made.back = row.Object.Get<Image>()!;
        // During a match there is no garage, and so no profile to open.
        if (UiController.instance is { } screens) row.Object.Add<Button>().Clicked.Bind(_ => screens.SwitchScreen(ScreenId.Profile, made.Id));
        made.name.Overflow = Overflow.Dots;
        made.Holds(made.place, made.medal, Column(0).Grow().Holds(made.name, Row(10).Holds(made.light, made.whereabouts.Grow())), made.points);
        foreach (var make in end) made.Holds(make(made));
        return made;
    }

    public void Show(ClanMember shown)
    {
        member = shown;
        Show(shown.Id);
        Follow(shown.Points);
        Follow(shown.Position);
        Follow(shown.Role);
        place.Object.Active = points.Object.Active = true;
        Draw();
    }

    /// <summary>Shows a player who is no member.</summary>
    public void ShowStranger(string id)
    {
        member = null;
        Show(id);
        place.Object.Active = points.Object.Active = false;
        Draw();
    }

    protected override void Draw()
    {
        Services.Profile.TryGetProfile(Id, out var profile);
        var called = profile?.Called ?? Id;
        name.Text = member is null ? RichText.Escape(called) : ClanViewConfig.GetNameWithRole(called, member.Role.Value);
        var standing = CareerManager.CalculateLevel(profile?.CareerExperience.Value ?? 0);
        medal.SetRankSprite(CareerManager.GetMedalSprite(standing.Medal), standing.Level);
        if (member is not null)
        {
            place.Show(member.Position.Value);
            points.Text = ClanViewConfig.GetPointsFormatted(member.Points.Value);
        }
        var isOwn = Id == Data.Identity.Now.Id;
        (back.Edge, back.Border) = isOwn ? (Theme.Accent, 3) : (Theme.Line, 2);
        (whereabouts.Text, whereabouts.Color, _) = Whereabouts.Of(Id);
        light.Color = whereabouts.Color;
    }

    private void Show(string id)
    {
        Id = id;
        var status = OnlineStatusService.Now.GetOrCreateStatus(id);
        Forget();
        Follow(status.IsKnown);
        Follow(status.IsOnline);
        Follow(status.RoomName);
        Follow(status.DrivesAlone);
        if (Services.Profile.TryGetProfile(id, out var profile)) Follow(profile);
        else Load(id).ByItself("A player of a clan");
    }

    private void Follow(Profile profile)
    {
        Follow(profile.DisplayName);
        Follow(profile.CareerExperience);
    }

    private async Task Load(string id)
    {
        var answer = await Services.Profile.LoadProfile(id, ProfileConstraints.Default);
        if (answer.Value is { } profile && id == Id && !IsDestroyed) Follow(profile);
    }
}

/// <summary>A clan's members, those who have brought the most points first.</summary>
public sealed class MemberList : LiveView
{
    private Engine.Ui.ListView<MemberRow> rows = null!;
    private ClanMember[] members = [];

    public Clan Clan { get; private set; } = null!;

    public static MemberList Make(params Func<MemberRow, Component>[] end)
    {
        MemberList made = null!;
        var list = List(() => MemberRow.Make(end), (row, place) => row.Show(made.members[place]), rowHeight: MemberRow.Height, name: "Members");
        made = list.Object.Add<MemberList>();
        made.rows = list;
        list.Object.Add<PlayerWatch>();
        return made;
    }

    public void Show(Clan clan)
    {
        Clan = clan;
        Forget();
        Follow(clan.Members.ObserveCountChanged(notifyCurrentCount: true)
            .Select(_ => Observable.Merge(clan.Members.Select(static member => member.Points.AsUnitObservable()))).Switch());
        Draw();
    }

    protected override void Draw()
    {
        members = [.. Clan.Members.OrderByDescending(static member => member.Points.Value)];
        rows.Count = members.Length;
    }
}
