using System.Diagnostics.CodeAnalysis;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Account;

// What follows from the state, and the news of its changes. Followers stay when another player signs in, and are told of his state.
public partial class PlayfabController
{
    public static Signal<VirtualCurrencyStateChanged> OnVirtualCurrencyStateChanged => Purse.Changed;
    public static Signal OnInventoryChangedEvent => Inventory.Changed;
    public static Signal OnExtensionLoadedEvent => CarPark.ExtensionsLoaded;
    /// <summary>Once a player, when everything about him has arrived.</summary>
    public static Signal OnAllUserDataLoadedEvent => Identity.Loaded;
    public static Signal OnSpecialEventEnded => ServerRules.SpecialEventEnded;
    public static Signal<VIP?> UserVipStatusChanged => Passes.VipChanged;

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
            Inventory.Now.Tell();
        }
    }

    public static int UserInvertoryCount => Inventory.Now.Count;
    public static int UserInvertoryLimit => Inventory.Now.Limit;
    public static int UserInvertoryFreeSpace => Inventory.Now.FreeSpace;

    public static VIP? _userVipStatus => Passes.Now.Vip;
    public static VIP? userVIPStatus { get => Passes.Now.Vip; set => Passes.Now.Vip = value; }
    public static float VIPCurrencyMultiplier => Passes.Now.CurrencyMultiplier;

    public static bool specialGameEvent => currentSpecialEvent != SpecialEvent.None;

    public bool CanBuyStarterBundle => !_hasStarterBundleItem;

    public static int SelectedCharacterConfigId { get => CharacterSamples!.SelectedId; set => CharacterSamples!.SelectedId = value; }
    public static List<CharacterConfig> CharacterConfigs => CharacterSamples!.Configs;
    public static CharacterConfig SelectedCharacterConfig => CharacterConfigs[SelectedCharacterConfigId];

    /// <summary>The account is younger than so many days. False while its age is unknown.</summary>
    public static bool IsNewUser(int checkDays) => userPlayerProfile?.Created is { } created && (int)(OnlineServices.Now - created).TotalDays < checkDays;

    /// <summary>The country from which the player came last.</summary>
    public static bool TryGetUserCountryCode([NotNullWhen(true)] out string? code) =>
        !string.IsNullOrEmpty(code = userPlayerProfile?.Locations?.LastOrDefault()?.CountryCode);

    /// <summary>What can be paid with: adverts have no balance, and clan points are not for buying.</summary>
    public static int GetUserVirtualCurrency(Currency currency) => Purse.Now.Spendable(currency);

    private void RaiseCarPackTimer(ChangeType pack, TimeSpan left) => CarPackTimerChanged?.Invoke(pack, left);
    private void RaiseCarPacksUpdated() => CarPackInShopUpdate?.Invoke();
    private void RaiseCarDataAdded(string carId, CarInstanceTuning tuning) => OnUserCarDataAdded?.Invoke(carId, tuning);
}
