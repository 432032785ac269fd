using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The backend's own records about the signed-in player.
public partial class PlayfabController
{
    public static SignInAnswer? loginResult { get => Identity.Now.SignInAnswer; private set => Identity.Now.SignInAnswer = value; }
    public static PlayerProfile? userPlayerProfile => Identity.Now.Profile;
    public static PlayerStatistics? playerStatisticsResult => Social.Now.Statistics;

    /// <summary>The player has bought something that has a price in real money. He sees no adverts between screens.</summary>
    public bool DonatedAtLeastOnce => Inventory.Now.HasNoAds || userPlayerProfile is { TotalValueToDateInUSD: not 0 };
}
