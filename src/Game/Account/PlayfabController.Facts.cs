using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

public delegate void VirtualCurrencyStateChanged(int casePoints, int goldPoints, int silverPoints, int pumpkinPoints, int eventPoints, int clanPoints);

// What follows from the state, and the news of its changes.
public partial class PlayfabController
{
    public static event VirtualCurrencyStateChanged? OnVirtualCurrencyStateChanged;
    public static event Action? OnInventoryChangedEvent;
    public static event Action? OnExtensionLoadedEvent;
    /// <summary>Once, when everything about the player has arrived.</summary>
    public static event Action? OnAllUserDataLoadedEvent;
    public static event Action? OnSpecialEventEnded;
    public static event Action<VIP?>? UserVipStatusChanged;

    /// <summary>Once a second while an offer of car packs runs: the time left.</summary>
    public event Action<ChangeType, TimeSpan>? CarPackTimerChanged;
    public event Action? CarPackInShopUpdate;
    /// <summary>A new car's tuning has arrived.</summary>
    public event Action<string, CarInstanceTuning>? OnUserCarDataAdded;

    public static Dictionary<string, ItemSettings> UserInvertory
    {
        get => userInvertory;
        set
        {
            userInvertory = value;
            RaiseInventoryChanged();
        }
    }

    /// <summary>Places in use: cards, tuning parts, and cars and discounts from the daily spin.</summary>
    public static int UserInvertoryCount =>
        userInvertory.Count + inventoryExtraItemsCount + allUserTunning.Count + dailySpinCars.Count + dailySpinCarsDiscount.Count;

    /// <summary>A membership adds places by its weeks, also after its end.</summary>
    public static int UserInvertoryLimit
    {
        get
        {
            var settings = OrvoSettings.Instance;
            var weeks = Math.Min(clubMembersipStatus?.weeks ?? 0, settings.playerItemsLimitTable.Length);
            return settings.playerItemsLimit + (weeks > 0 ? settings.playerItemsLimitTable[weeks - 1] : 0);
        }
    }

    /// <summary>Negative when the player owns more than fits.</summary>
    public static int UserInvertoryFreeSpace => UserInvertoryLimit - UserInvertoryCount;

    public static float VIPCurrencyMultiplier =>
        _userVipStatus is { status: true } vip && vip.GetVIPLevel() is { } level ? level.currencyCoef : 1;

    public static VIP? userVIPStatus
    {
        get => _userVipStatus;
        set
        {
            _userVipStatus = value;
            UserVipStatusChanged?.Invoke(value);
        }
    }

    public static bool specialGameEvent => currentSpecialEvent != SpecialEvent.None;

    public bool CanBuyStarterBundle => !_hasStarterBundleItem;

    public static int SelectedCharacterConfigId
    {
        get => CharacterSamples!.SelectedId;
        set => CharacterSamples!.SelectedId = value;
    }

    public static List<CharacterConfig> CharacterConfigs => CharacterSamples!.Configs;

    public static CharacterConfig SelectedCharacterConfig => CharacterConfigs[SelectedCharacterConfigId];

    /// <summary>A balance. Adverts have none, and clan points are not for buying.</summary>
    public static int GetUserVirtualCurrency(Currency currency) => currency switch
    {
        Currency.SL => userSilverPoints,
        Currency.GL => userGoldPoints,
        Currency.CP => userCasePoints,
        Currency.RK => userRareKeys,
        Currency.LK => userLegendaryKeys,
        Currency.SP => userSpecialPoints,
        Currency.EP => userEventPoints,
        _ => 0,
    };

    private static void RaiseCurrencyChanged() => OnVirtualCurrencyStateChanged?.Invoke(
        userCasePoints, userGoldPoints, userSilverPoints, userSpecialPoints, userEventPoints, userClanPoints);

    private static void RaiseInventoryChanged() => OnInventoryChangedEvent?.Invoke();
    private static void RaiseExtensionsLoaded() => OnExtensionLoadedEvent?.Invoke();
    private static void RaiseAllUserDataLoaded() => OnAllUserDataLoadedEvent?.Invoke();
    private static void RaiseSpecialEventEnded() => OnSpecialEventEnded?.Invoke();
    private void RaiseCarPackTimer(ChangeType pack, TimeSpan left) => CarPackTimerChanged?.Invoke(pack, left);
    private void RaiseCarPacksUpdated() => CarPackInShopUpdate?.Invoke();
    private void RaiseCarDataAdded(string carId, CarInstanceTuning tuning) => OnUserCarDataAdded?.Invoke(carId, tuning);
}
