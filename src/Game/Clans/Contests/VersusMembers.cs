using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>What each member of a clan has brought it in a contest, the best first.</summary>
internal sealed class VersusMembers : LiveView
{
    private const float RowHeight = 60;

    private Engine.Ui.ListView<VersusMemberRow> rows = null!;
    private VersusParticipant side = null!;
    private VersusParticipant[] order = [];

    /// <param name="color">The clan's colour.</param>
    public static VersusMembers Make(Color color)
    {
        VersusMembers made = null!;
        var list = List(() => VersusMemberRow.Make(color), (row, place) => row.Show(made.order[place], place), rowHeight: RowHeight, name: "Members");
        made = list.Object.Add<VersusMembers>();
        made.rows = list;
        return made;
    }

    /// <summary>The most points first. Members with the same points stay in the order of the list.</summary>
    internal static VersusParticipant[] Rank(VersusParticipant side) => [.. side.SubParticipants.OrderByDescending(static member => member.Points.Value)];

    public void Show(VersusParticipant shown)
    {
        side = shown;
        Forget();
        Follow(side.SubParticipants.ObserveCountChanged(notifyCurrentCount: true)
            .Select(_ => Observable.Merge(side.SubParticipants.Select(static member => member.Points.AsUnitObservable()))).Switch());
    }

    protected override void Draw()
    {
        order = Rank(side);
        rows.Count = order.Length;
    }

    private sealed class VersusMemberRow : Component
    {
        private readonly PlaceBadge place = PlaceBadge.Make();
        private readonly Label name = Text(name: "Nickname").Typed();
        private readonly Label points = Title("", Theme.Normal, align: Align.End, name: "Points");
        private Image back = null!;

        public static VersusMemberRow Make(Color color)
        {
            var row = Row(14, (12, 0), name: "Member").OnCard();
            var made = row.Object.Add<VersusMemberRow>();
            (made.back, made.points.Color) = (row.Object.Get<Image>()!, color);
            return made.Holds(made.place, made.name.Grow(), made.points);
        }

        public void Show(VersusParticipant member, int at)
        {
            place.Show(at);
            name.Text = SocialServices.Now.Profile.TryGetProfile(member.Id, out var profile) ? profile.Called : "";
            points.Text = NumberFormatter.NiceNumber(member.Points.Value);
            var isOwn = member.Id == Identity.Now.Id;
            (back.Edge, back.Border) = isOwn ? (Theme.Accent, 3) : (Theme.Line, 2);
        }
    }
}
