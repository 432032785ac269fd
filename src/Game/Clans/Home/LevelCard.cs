using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>Whether a clan has an offer already, or can get it. An offer is a level, or something that a level opens.</summary>
internal enum OfferState
{
    Owned,
    /// <summary>The mechanic, once the clan has him: it then pays for his time.</summary>
    Rentable,
    Buyable,
    /// <summary>Other levels come first.</summary>
    Locked,
}

/// <summary>A level, or something that a level opens: what it brings, and what it costs.</summary>
internal sealed class LevelCard : LiveView
{
    /// <summary>The emblems' shape that lies behind a level's number, or behind the sign of what it opens.</summary>
    private const int Backdrop = 2;
    private const float Width = 300, Height = 386, PictureWidth = Width - 28, PictureHeight = 156;

    private readonly Label about = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "About").Wrapped();
    private readonly Label state = Text(color: Theme.Good, align: Align.Middle, name: "State").Wrapped();
    private readonly Label price = Title("", Theme.Caption, Theme.Muted, Align.Middle, "Price").WithClanSigns();
    private Button buy = null!;
    private Image back = null!;

    public ClanLevelInfo Offer { get; private set; } = null!;

    private static IClanService Clans => SocialServices.Now.Clan;
    private static ClanMechanicConfig Mechanic => SocialServices.Now.MetaData.MechanicConfig;

    private Access Access => Offer.Accesses.FirstOrDefault();

    public static LevelCard Make(ClanLevelInfo offer)
    {
        var column = Column(8, 14, name: offer.Parent is null ? $"Level {offer.Value}" : $"Extra {offer.Accesses[0].Type} {offer.Parent}").OnPanel().Size(Width, Height);
        var made = column.Object.Add<LevelCard>();
        (made.Offer, made.back) = (offer, column.Object.Get<Image>()!);
        made.buy = MainButton(" ", () => made.Buy(), "Buy");
        made.buy.Height(Theme.Touch).Label!.WithClanSigns();
        return made.Holds(
            made.Picture(),
            // A car's picture tells its name.
            made.Offers(AccessType.Car) ? null : Title(made.GetTitle(), Theme.Caption, align: Align.Middle).With(static title => title.Overflow = Overflow.Shrink),
            made.about.With(about => about.Text = made.GetDescription()),
            Space(), made.state, made.price, made.buy);
    }

    /// <param name="car">A pack or its model; null for any car.</param>
    public bool Offers(AccessType type, string? car = null) => Offer.Parent is not null && Access.Type == type && (car is null || IsCar(car));

    public static OfferState StateOf(ClanLevelInfo offer, Clan clan)
    {
        if (offer.Parent is not { } parent)
            return clan.Level.Value >= offer.Value ? OfferState.Owned : clan.Level.Value == offer.Value - 1 ? OfferState.Buyable : OfferState.Locked;
        if (clan.HasAccess(parent, offer.Value)) return offer.Accesses.Exists(static access => access.Type == AccessType.Mechanic) ? OfferState.Rentable : OfferState.Owned;
        return clan.Level.Value >= parent ? OfferState.Buyable : OfferState.Locked;
    }

    protected override void OnWake()
    {
        Follow(Clans.UserClanMember.Select(static member => member?.Role.AsUnitObservable() ?? Observable.Empty<Unit>()).Switch());
        Follow(Clans.UserClan.Select(static clan => clan is null ? Observable.Empty<Unit>()
            : Observable.Merge(clan.Changed, clan.Mechanic.AsUnitObservable(), clan.AccessLevels.ObserveCountChanged().AsUnitObservable())).Switch());
        // The time that the mechanic still works is written anew each second.
        if (Offers(AccessType.Mechanic)) Follow(Observable.Interval(TimeSpan.FromSeconds(1), Streams.RealTime));
    }

    protected override void Draw()
    {
        if (Clans.UserClan.CurrentValue is not { } clan) return;
        var now = StateOf(Offer, clan);
        var isAtWork = now == OfferState.Rentable && clan.Mechanic.Value.IsActive(OnlineServices.Now);
        var isOpen = now == OfferState.Owned || isAtWork;
        var cost = now == OfferState.Rentable ? Mechanic.Price : Offer.Price;
        var mayBuy = now is OfferState.Buyable or OfferState.Rentable && Clans.HasLocalPermission(RolePermission.BuyLevel);
        state.Object.Active = isOpen;
        state.Text = isAtWork ? $"{ClanLabels.Say("clanMechanicLeft")}\n{clan.Mechanic.Value.Period!.Value.EndDate.ToTimerText()}" : ClanLabels.Say("clanOpened");
        price.Object.Active = !isOpen && !mayBuy;
        price.Text = (now == OfferState.Locked ? "<size=26><alpha=#99>" : "") + ClanViewConfig.GetPointsFormatted(cost);
        buy.Object.Active = mayBuy;
        // The time that the mechanic still works and the button leave no room for his description.
        about.Object.Active = !(isAtWork && mayBuy);
        buy.Usable = clan.Balance.Value >= cost;
        buy.Label!.Text = ClanViewConfig.GetPointsFormatted(cost);
        (back.Edge, back.Border) = now switch
        {
            _ when isOpen => (Theme.Good.WithAlpha(0.6f), 2),
            _ when mayBuy => (Theme.Accent, 3),
            OfferState.Locked => (Theme.GlassEdge, 1.5f),
            _ => (Theme.Muted, 2),
        };
    }

    private bool IsCar(string car) => string.Equals(Access.Value, car, StringComparison.OrdinalIgnoreCase)
        || string.Equals(Data.OrvoSettings.Economy.Pack(Access.Value!)?.GetCarId(), car, StringComparison.OrdinalIgnoreCase);

    private Task Buy() => Offer.Parent is null ? ClanPurchases.BuyLevel(Offer.Value)
        : StateOf(Offer, Clans.UserClan.CurrentValue!) == OfferState.Rentable ? ClanPurchases.ExtendMechanic()
        : ClanPurchases.BuyAccess(Offer);

    private Component Picture()
    {
        if (Offers(AccessType.Car)) return RewardTile.Make(new Reward(RewardKind.CarPack, Access.Value!), PictureWidth, PictureHeight + 40);
        return Area(PictureWidth, PictureHeight, "Picture").Holds(
            Kit.Picture(ClanViewConfig.GetLogoBackSprite(Backdrop), PictureHeight, PictureHeight).Pin(Place.Middle).With(shape => shape.Color = Offer.Parent is null ? Theme.Accent : Theme.Info),
            Offer.Parent is null
                ? Title($"{Offer.Value}", 76, align: Align.Middle).Pin(Place.Middle).With(static number => (number.Outline, number.OutlineWidth) = (Theme.Ink.WithAlpha(0.6f), 8))
                : Sign(Icon.Tools, 68).Pin(Place.Middle));
    }

    private string GetTitle() => Offer.Parent is null ? $"{ClanLabels.Say("level")} {Offer.Value}"
        : ClanLabels.Say(Access.Type == AccessType.Mechanic ? "clanMechanic" : "clanPlaces");

    private string GetDescription() => string.Join('\n', Offer.Accesses.Select(static access => access.Type switch
    {
        AccessType.MembersCount => ClanLabels.Say("membersCountDescription").Replace("{0}", access.Value),
        AccessType.Car => ClanLabels.Say("carDescription"),
        _ => ClanLabels.Say("mechanicDescription").Replace("{0}", TimeSpan.FromMinutes(Mechanic.Duration).ToTimerText(useOnlyHour: false)),
    }));
}
