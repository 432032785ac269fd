using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Founding;

/// <summary>The last step to a clan of one's own: its name, its tag and whether everybody may join.</summary>
[OnScreens(ScreenId.ClanName)]
public sealed class CreateClanScreen : Component, IScreenPart
{
    private const int NameLimit = 17, TagLimit = 4;

    private readonly ClanEmblem emblem = ClanEmblem.Make(340);
    private CheckedField name = null!, tag = null!;
    private Toggle closed = null!;
    private Button create = null!;

    private static IClanService Clans => SocialServices.Now.Clan;
    private static ClanFormBuilder Form => ClanFormBuilder.Now;

    public void Open(ScreenVisit visit)
    {
        emblem.Show(Form.Avatar.Applied);
        closed.SetSilently(Form.Visibility == ClanVisibility.Closed);
        name.Show(Form.Name);
        tag.Show(Form.Tag);
    }

    protected override void OnWake()
    {
        Object.Add<ScreenGround>();
        this.Holds(Row(24, across: Align.Stretch, name: "New clan").Fill().Holds(
            Column(24, 32, Align.Middle, Align.Middle, name: "Emblem").OnPanel().Width(560).Holds(
                emblem, Button("", static () => UiController.instance!.SwitchScreen(ScreenId.NewClanLogoAgain), "Change the emblem").Says("clanChangeEmblem")),
            Column(20, 36, name: "Form").OnPanel().Grow().Holds(
                name = CheckedField.Make("clanName", NameLimit, text => Clans.LocalNameValidation(text), static text => Clans.ValidateName(text)),
                tag = CheckedField.Make("clanTag", TagLimit, text => Clans.LocalTagValidation(text), static text => Clans.ValidateTag(text)),
                closed = Toggle(ClanLabels.Say("clanByRequest"), changed: static isClosed => Form.Visibility = isClosed ? ClanVisibility.Closed : ClanVisibility.Open, name: "By request"),
                Text(size: Theme.Small, color: Theme.Muted).Says("clanByRequestText").Wrapped(),
                Space(),
                create = MainButton("", Create, "Found the clan").Says("foundClan").Disabled())));
        name.Settled += Ready;
        tag.Settled += Ready;
    }

    private void Ready() => create.Usable = name.IsFree && tag.IsFree;

    // ClanMembership then leads the player into his new clan.
    private static async Task Create() => await Clans.CreateClan(new(Form.Name.Applied, Form.Tag.Applied, ""), Form.Avatar.Applied, Form.Visibility).Told();
}
