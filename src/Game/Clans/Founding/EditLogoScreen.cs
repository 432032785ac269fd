using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Shop;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Founding;

/// <summary>Puts an emblem together, for a clan that is being founded or the player's own. An older clan pays for changes from its bank.</summary>
[OnScreens(ScreenId.NewClanLogo, ScreenId.NewClanLogoAgain, ScreenId.ClanLogo, ScreenId.ClanLook, ScreenId.ClanVisuals)]
public sealed class EditLogoScreen : LiveView, IScreenPart
{
    private readonly ClanEmblem preview = ClanEmblem.Make(380);
    private readonly Label name = Title("", 44, align: Align.Middle, name: "Clan name").With(static name => (name.Plain, name.Overflow) = (true, Overflow.Shrink));
    private readonly ShopCartModel cart = new();
    private readonly Label bank = Text(name: "Clan bank");
    private readonly List<(Image Picture, string Path)> pictures = [];
    private Component bill = null!, sum = null!, free = null!;
    private Selector logos = null!, shapes = null!, colors = null!;
    private Button save = null!;
    private Setting<Avatar> avatar = null!;
    private Clan? clan;
    private int screen;

    private static ClanLookConfig Prices => SocialServices.Now.MetaData.LookConfig;

    /// <summary>A founder puts the emblem together before he names the clan. When he comes back from the name to change it, this is false.</summary>
    private bool IsFirstStep => screen is ScreenId.NewClanLogo or ScreenId.ClanVisuals;

    /// <summary>Where a clan changes its emblem: for nothing while it is young, later for a price.</summary>
    public static int ScreenFor(Clan clan) => Prices.IsFree(clan.CreationDate, OnlineServices.Now) ? ScreenId.ClanLogo : ScreenId.ClanLook;

    public void Open(ScreenVisit visit)
    {
        screen = visit.Screen;
        var form = ClanFormBuilder.Now;
        // The player's own clan gets the new emblem when it is saved. For a clan that is being founded, the form keeps it.
        clan = screen is ScreenId.ClanLogo or ScreenId.ClanLook ? SocialServices.Now.Clan.UserClan.CurrentValue : null;
        // What was tried and not kept is forgotten.
        if (clan is not null) avatar = new(clan.Avatar.Value);
        else (avatar = form.Avatar).ResetToApplied();
        name.Text = clan is not null ? clan.Name.Value.DisplayName : form.Name.Current;
        save.Says(IsFirstStep ? "clanNext" : screen == ScreenId.ClanLook ? "buy" : "clanSave");
        (bill.Object.Active, free.Object.Active) = (screen == ScreenId.ClanLook, screen == ScreenId.ClanLogo);
        Forget();
        if (clan is not null) Follow(clan.Changed);
    }

    protected override void OnWake()
    {
        const int Columns = 12, ColorColumns = 16;
        const float Tile = 88, ColorTile = 64;
        Object.Add<ScreenGround>();
        var parts = ClanViewConfig.Emblems;
        this.Holds(Row(24, across: Align.Stretch, name: "Emblem").Fill().Holds(
            Column(20, 32, Align.Middle, Align.Middle, name: "Preview").OnPanel().Width(560).Holds(
                preview, name.Width(480),
                free = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says("clanLookFree").Wrapped().Width(480),
                bill = Column(12, name: "Bill").Width(480).Holds(
                    sum = ShopCartView.Make(cart),
                    Row(padding: (24, 0)).Holds(Text(color: Theme.Muted).Says("clanBank").Grow(), bank)),
                save = MainButton(" ", Save, "Save the emblem").Width(480)),
            Column(18, 28, name: "Parts").OnPanel().Grow().Holds(
                Text(color: Theme.Muted).Says("clanEmblemLogo"),
                logos = Selector.Make(parts.Logos.Length, Columns, Tile, logo => Part(ClanViewConfig.LogoPath(logo)), logo => Try(avatar.Current with { LogoId = logo })),
                Text(color: Theme.Muted).Says("clanEmblemShape"),
                shapes = Selector.Make(parts.Backgrounds.Length, Columns, Tile, shape => Part(ClanViewConfig.LogoBackPath(shape)), shape => Try(avatar.Current with { BackgroundId = shape })),
                Text(color: Theme.Muted).Says("clanEmblemColor"),
                colors = Selector.Make(parts.Colors.Length, ColorColumns, ColorTile, static color => Shape(ClanViewConfig.GetLogoColor(color), 6).Size(46, 46), color => Try(avatar.Current with { ColorId = color })))));
    }

    // Pictures that were not ready when the player left the screen are drawn when he comes back.
    protected override void OnEnabled() => StartRoutine(ShowPictures());

    private Image Part(string path)
    {
        var picture = Picture(null, 68, 68);
        pictures.Add((picture, path));
        return picture;
    }

    // Pictures are drawn on another thread, and reach the graphics card a few at a time: all in one frame would make the game stutter.
    private IEnumerator ShowPictures()
    {
        const int Handful = 6;
        foreach (var some in pictures.Where(static part => part.Picture.Sprite is null).Chunk(Handful))
        {
            var drawn = Task.Run(() => Array.ConvertAll(some, static part => Assets.Load<Sprite>(part.Path)));
            yield return drawn;
            for (var i = 0; i < some.Length; i++) some[i].Picture.Sprite = drawn.Result[i];
        }
    }

    private void Try(Avatar tried)
    {
        avatar.SetCurrentValue(tried);
        Refresh();
    }

    protected override void Draw()
    {
        // Another member may have changed the clan's emblem meanwhile.
        var (now, kept) = (avatar.Current, clan?.Avatar.Value ?? avatar.Applied);
        preview.Show(now);
        logos.Show(now.LogoId, kept.LogoId);
        shapes.Show(now.BackgroundId, kept.BackgroundId);
        colors.Show(now.ColorId, kept.ColorId);
        var price = screen == ScreenId.ClanLook ? FillCart(kept, now) : 0;
        sum.Object.Active = now != kept;
        var saved = clan?.Balance.Value ?? 0;
        bank.Text = $"{NumberFormatter.NiceNumber(saved)} <sprite=CC>";
        bank.Color = price > saved ? Theme.Bad : Theme.Gold;
        // At the first step of founding a clan the player may keep the emblem that chance has drawn.
        save.Usable = IsFirstStep || (now != kept && price <= saved);
    }

    /// <summary>Lists each changed part with its price.</summary>
    /// <returns>What they cost together.</returns>
    private int FillCart(Avatar kept, Avatar now)
    {
        cart.Clear();
        foreach (var (part, other) in (ReadOnlySpan<(string, Avatar)>)[("clanEmblemLogo", kept with { LogoId = now.LogoId }),
            ("clanEmblemShape", kept with { BackgroundId = now.BackgroundId }), ("clanEmblemColor", kept with { ColorId = now.ColorId })])
            if (other != kept) cart.AddItem(new(part, new(Currency.CC, Prices.PriceOf(kept, other))));
        return cart.TotalPrice?.amount ?? 0;
    }

    private async Task Save()
    {
        if (clan is not null)
        {
            var wanted = avatar.Current;
            var payment = screen == ScreenId.ClanLook ? cart.TotalPrice?.amount ?? 0 : 0;
            if ((await SocialServices.Now.Clan.Customize(new() { LogoId = wanted.LogoId, BackgroundId = wanted.BackgroundId, ColorId = wanted.ColorId, Payment = payment }).Told()).IsFailure
                || IsDestroyed) return;
            AnimationManager.instance?.ShowPopUpMessage(ClanLabels.Say("clanEmblemSaved"));
            return;
        }
        var isFirst = IsFirstStep;
        avatar.ApplyChanges();
        // The first step drops out of the way back: from the name, it leads to where the founding began.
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
