using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>What the clan can buy: levels, and below each of them what it opens.</summary>
public sealed class ClanLevelTab : ClanTab
{
    private readonly List<LevelCard> cards = [];
    private Scroll view = null!;

    public override void Open(ScreenVisit visit)
    {
        var level = SocialServices.Now.Clan.UserClan.CurrentValue!.Level.Value;
        var card = visit.Screen switch
        {
            ScreenId.ClanMechanic => cards.Find(static card => card.Offers(AccessType.Mechanic)),
            ScreenId.ClanCar => cards.Find(card => card.Offers(AccessType.Car, visit.Payload)),
            _ => null,
        };
        card ??= cards.LastOrDefault(card => card.Offer.Parent is null && card.Offer.Value <= level) ?? cards.FirstOrDefault();
        if (card is not null) StartRoutine(GoTo(card));
    }

    protected override void OnWake()
    {
        var levels = Row(16, across: Align.Start, name: "Levels");
        foreach (var level in SocialServices.Now.MetaData.LevelConfig.Levels)
        {
            LevelCard[] branch = [LevelCard.Make(level), .. level.SubLevels.Select(LevelCard.Make)];
            cards.AddRange(branch);
            levels.Holds(Column(12, name: "Branch").Holds(branch));
        }
        this.Holds(view = Scroll(levels, horizontal: true, name: "Levels").Fill());
        view.Object.Add<PageTurner>();
    }

    // The cards are laid out only when they are shown, so this waits a frame.
    private IEnumerator GoTo(LevelCard card)
    {
        yield return null;
        view.Center(card.RectOf(), glide: false);
    }
}
