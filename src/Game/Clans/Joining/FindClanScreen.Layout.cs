using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Joining;

public partial class FindClanScreen
{
    private Engine.Ui.ListView<ClanRow> rows = null!;
    private ServerPage page = null!;
    private Component nobody = null!;
    private Label count = null!, whyNobody = null!, levelsText = null!;
    private TextInput name = null!;
    private Button searchButton = null!;
    private readonly CountryList countries = new();
    private SelectiveDropdown region = null!;
    private RangeSlider levels = null!;
    private RangeSlider? ranks;
    private Label? ranksText;
    private Toggle full = null!, closed = null!;

    protected override void OnWake()
    {
        Object.Add<ScreenGround>();
        var list = Area(name: "Clans").Holds(
            (rows = List(MakeRow, Fill, rowHeight: ClanRow.Height, name: "Clans")).View.Fill(),
            nobody = Column(16, 32, across: Align.Middle, name: "No clans").Pin(Place.Middle).Hidden().Holds(
                Sign(Icon.Search, Theme.Big, Theme.Muted),
                whyNobody = Text(color: Theme.Muted, align: Align.Middle).Wrapped().Width(700)));
        this.Holds(Row(24, across: Align.Stretch, name: "Search").Fill().Holds(
            Column(18, 28, name: "Filter").OnPanel().Width(480).Holds(
                Row(12).Holds(
                    name = TextInput(submitted: _ => Search(), maxLength: 17, name: "Name or tag").Says("clanNameOrTag").Width(0).Grow().With(static field => field.IsLatin = true),
                    searchButton = IconButton(Icon.Search, Search, "Search").Tells("findClan").Disabled()),
                Text(size: Theme.Small, color: Theme.Muted).Says("clanRegion"),
                region = SelectiveDropdown.Make([ClanLabels.Say("any"), .. countries.Names], name: "Region"),
                Row().Holds(Text(size: Theme.Small, color: Theme.Muted).Says("clanLevels").Grow(), levelsText = Title("", Theme.Normal)),
                levels = RangeSlider(1, 10, (1, 10), ChooseLevels, whole: true, name: "Levels"),
                IsToJoin ? null : Text(size: Theme.Small, color: Theme.Muted).Says("clanRanks"),
                IsToJoin ? null : ranksText = Title("", Theme.Normal),
                IsToJoin ? null : ranks = RangeSlider((int)RankRarity.Empty, (int)RankRarity.Top, AllRanks, ChooseRanks, whole: true, name: "Ranks"),
                closed = Toggle(ClanLabels.Say("showClosedClans"), value: true, ChooseClosed, "Closed clans"),
                full = Toggle(ClanLabels.Say("showFullClans"), value: false, ChooseFull, "Full clans")),
            Column(16, 24, name: "Found").OnPanel().Grow().Holds(
                count = Title("", Theme.Caption),
                (page = ServerPage.Make(list, Load)).Grow())));
        name.Changed.Bind(TypeName);
        region.OnParamChanged.Bind(ChooseRegion);
    }

    private void ResetFilter()
    {
        var highest = Math.Max(2, Services.MetaData.LevelConfig.Levels.Count);
        name.SetSilently("");
        searchButton.Usable = false;
        region.SetValue(0, notify: false);
        levels.Ends = (1, highest);
        levels.SetSilently((1, highest));
        levelsText.Text = $"1 – {highest}";
        ranks?.SetSilently(AllRanks);
        ranksText?.Text = WriteRanks(AllRanks);
        closed.SetSilently(true);
        full.SetSilently(!IsToJoin);
    }
}
