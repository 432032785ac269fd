using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>Puts an emblem together: for a clan that is being founded, or for the player's own.</summary>
[OnScreens(ScreenId.LogoAtCreation, ScreenId.LogoWhileCreating, ScreenId.ClanLogo, ScreenId.ClanLook, ScreenId.ClanVisuals)]
public sealed class EditLogoScreen : Component, IScreenPart
{
    private readonly ClanEmblem preview = ClanEmblem.Make(380);
    private readonly Label name = Title("", 44, align: Align.Middle, name: "Clan name").With(static name => (name.Plain, name.Overflow) = (true, Overflow.Shrink));
    private Selector logos = null!, shapes = null!, colors = null!;
    private Button save = null!;
    private Setting<Avatar> avatar = null!;
    private int screen;

    /// <summary>The player's clan gets the new emblem at once; that of a new one stands in its form.</summary>
    private bool IsOfClan => screen is ScreenId.ClanLogo or ScreenId.ClanLook;

    public void Open(ScreenVisit visit)
    {
        screen = visit.Screen;
        var (form, clan) = (ClanFormBuilder.Now, SocialServices.Now.Clan.UserClan.CurrentValue);
        // What was tried and not kept is forgotten.
        if (IsOfClan && clan is not null) avatar = new(clan.Avatar.Value);
        else (avatar = form.Avatar).ResetToApplied();
        name.Text = IsOfClan && clan is not null ? clan.Name.Value.DisplayName : form.Name.Current;
        save.Says(screen is ScreenId.LogoAtCreation or ScreenId.ClanVisuals ? "clanNext" : "clanSave");
        Draw();
    }

    protected override void OnWake()
    {
        const int Columns = 12, ColorColumns = 16;
        const float Tile = 88, ColorTile = 64;
        Object.Add<ScreenGround>();
        var parts = ClanViewConfig.Emblems;
        this.Holds(Row(24, across: Align.Stretch, name: "Emblem").Fill().Holds(
            Column(24, 32, Align.Middle, Align.Middle, name: "Preview").OnPanel().Width(560).Holds(preview, name.Width(480), save = MainButton(" ", Save, "Save the emblem").Width(480)),
            Column(18, 28, name: "Parts").OnPanel().Grow().Holds(
                Text(color: Theme.Muted).Says("clanEmblemLogo"),
                logos = Selector.Make(parts.Logos.Length, Columns, Tile, static logo => Picture(ClanViewConfig.GetLogoSprite(logo), 68, 68), logo => Try(avatar.Current with { LogoId = logo })),
                Text(color: Theme.Muted).Says("clanEmblemShape"),
                shapes = Selector.Make(parts.Backgrounds.Length, Columns, Tile, static shape => Picture(ClanViewConfig.GetLogoBackSprite(shape), 68, 68), shape => Try(avatar.Current with { BackgroundId = shape })),
                Text(color: Theme.Muted).Says("clanEmblemColor"),
                colors = Selector.Make(parts.Colors.Length, ColorColumns, ColorTile, static color => Shape(ClanViewConfig.GetLogoColor(color), 6).Size(46, 46), color => Try(avatar.Current with { ColorId = color })))));
    }

    private void Try(Avatar tried)
    {
        avatar.SetCurrentValue(tried);
        Draw();
    }

    private void Draw()
    {
        var (now, kept) = (avatar.Current, avatar.Applied);
        preview.Show(now);
        logos.Show(now.LogoId, kept.LogoId);
        shapes.Show(now.BackgroundId, kept.BackgroundId);
        colors.Show(now.ColorId, kept.ColorId);
        // At the first step the one that chance has drawn will do.
        save.Usable = avatar.HasCurrentChanges || screen is ScreenId.LogoAtCreation or ScreenId.ClanVisuals;
    }

    private async Task Save()
    {
        if (IsOfClan)
        {
            var wanted = avatar.Current;
            if ((await SocialServices.Now.Clan.Customize(new() { LogoId = wanted.LogoId, BackgroundId = wanted.BackgroundId, ColorId = wanted.ColorId }).Told()).IsFailure || IsDestroyed) return;
            avatar.SetDefaultValue(wanted);
            Draw();
            AnimationManager.instance?.ShowPopUpMessage(ClanLabels.Say("clanEmblemSaved"));
            return;
        }
        var isFirst = screen is ScreenId.LogoAtCreation or ScreenId.ClanVisuals;
        avatar.ApplyChanges();
        UiController.instance!.BackButtonClick();
        if (isFirst) UiController.instance.SwitchScreen(ScreenId.ClanName);
    }
}

/// <summary>Tiles of which one is chosen; a small check marks the one that is kept.</summary>
internal sealed class Selector : Component
{
    private readonly List<Component> marks = [];
    private ToggleGroup tiles = null!;

    public static Selector Make(int count, int columns, float size, Func<int, Component> draw, Action<int> chosen)
    {
        var grid = Grid(columns, size, size, 10, name: "Selector");
        var made = grid.Object.Add<Selector>();
        made.tiles = grid.OneOf(chosen);
        for (var i = 0; i < count; i++)
        {
            var mark = Sign(Icon.Check, 18, Theme.Good, "Kept").Pin(Place.TopRight, -5, -5).Hidden();
            made.marks.Add(mark);
            var tile = ChoiceCard(name: $"Tile {i}", padding: 0);
            tile.Object.Get<Flow>()!.With(static flow => (flow.Along, flow.Across) = (Align.Middle, Align.Middle));
            grid.Holds(tile.Holds(draw(i), mark));
        }
        return made;
    }

    public void Show(int chosen, int kept)
    {
        tiles.SetSilently(chosen);
        for (var i = 0; i < marks.Count; i++) marks[i].Object.Active = i == kept;
    }
}
