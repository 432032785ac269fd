using Orvo.Contract;

namespace Orvo.Game.Account;

// What the backend service tells in records of its own.
public partial class PlayfabController
{
    public static SignInAnswer? loginResult;
    public static PlayerProfile? userPlayerProfile;
    /// <summary>By catalogue item.</summary>
    public static Dictionary<string, CatalogItemBundle> bundlesInfo = [];
    public static List<Friend> userFriends = [];
    public static PlayerStatistics? playerStatisticsResult;

    public bool DonatedAtLeastOnce => _hasNoADSItem || userPlayerProfile is { TotalValueToDateInUSD: not 0 };
}
