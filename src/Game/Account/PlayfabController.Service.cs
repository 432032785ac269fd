using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// What the backend service tells in records of its own.
public partial class PlayfabController
{
    public static SignInAnswer? loginResult { get => Identity.Now.SignInAnswer; private set => Identity.Now.SignInAnswer = value; }
    public static PlayerProfile? userPlayerProfile { get => Identity.Now.Profile; private set => Identity.Now.Profile = value; }
    public static Dictionary<string, CatalogItemBundle> bundlesInfo { get => Catalogue.Now.Bundles; private set => Catalogue.Now.Bundles = value; }
    public static List<Friend> userFriends { get => Social.Now.Friends; set => Social.Now.Friends = value; }
    public static PlayerStatistics? playerStatisticsResult { get => Social.Now.Statistics; private set => Social.Now.Statistics = value; }

    public bool DonatedAtLeastOnce => _hasNoADSItem || userPlayerProfile is { TotalValueToDateInUSD: not 0 };
}
