using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>A clan at a glance: its emblem, what it is called, what it says of itself, how large it is.</summary>
public sealed class ClanCard : LiveView
{
    private readonly ClanEmblem emblem = ClanEmblem.Make(150);
    private readonly Label name = Title("", 44, name: "Clan name").With(static name => (name.Plain, name.Overflow) = (true, Overflow.Shrink));
    private readonly Label tag = Text(color: Theme.Gold).Typed(), description = Text(size: Theme.Small, color: Theme.Muted, name: "Description").Wrapped();
    private readonly Label level = Title("", Theme.Normal), members = Text().WithClanSigns();

    public Clan Clan { get; private set; } = null!;

    /// <summary>Leaves the description out, for pages that show it elsewhere.</summary>
    public bool HidesDescription { set => description.Object.Active = !value; }

    public static ClanCard Make()
    {
        var made = Column(14, name: "About the clan").Object.Add<ClanCard>();
        made.description.Plain = true;
        return made.Holds(
            Row(24).Holds(made.emblem, Column(2).Grow().Holds(made.name, made.tag, Row(28).Holds(made.level, made.members))),
            made.description);
    }

    public void Show(Clan clan)
    {
        Clan = clan;
        Forget();
        Follow(clan.Changed);
        Draw();
    }

    protected override void Draw()
    {
        emblem.Show(Clan);
        var called = Clan.Name.Value;
        (name.Text, tag.Text) = (called.DisplayName, $"{ClanViewConfig.GetTagFormatted(called.Tag)}  {CountryList.NameOf(Clan.Region.Value)}");
        description.Text = string.IsNullOrEmpty(called.Description) ? ClanLabels.Say("emptyClanDescription") : called.Description;
        level.Text = $"{ClanLabels.Say("level")} {Clan.Level.Value}";
        members.Text = ClanViewConfig.GetMembersFormatted(Clan.MembersCounter.Value);
    }
}
