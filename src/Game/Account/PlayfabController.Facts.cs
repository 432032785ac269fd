using System.Diagnostics.CodeAnalysis;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Account;

// Values that follow from the player's state, and events for its changes. Listeners stay when another player signs in, and hear of his state.
public partial class PlayfabController
{
    /// <summary>Once a second while an offer of car packs runs: the time left.</summary>
    public event Action<ChangeType, TimeSpan>? CarPackTimerChanged;
    /// <summary>An offer of car packs has run out.</summary>
    public event Action? CarPackInShopUpdate;
    /// <summary>The tuning of a car that is new, or was not shown before, has arrived. Nothing in the game listens.</summary>
    public event Action<string, CarInstanceTuning>? OnUserCarDataAdded;

    /// <summary>An event runs, as the server said when it was last asked. EventService.IsEventActive goes by the dates of the events' passes.</summary>
    public static bool specialGameEvent => ServerRules.Now.SpecialEvent != SpecialEvent.None;

    public static int SelectedCharacterConfigId { get => Wardrobe.Now.Looks!.SelectedId; set => Wardrobe.Now.Looks!.SelectedId = value; }
    public static List<CharacterConfig> CharacterConfigs => Wardrobe.Now.Looks!.Configs;
    public static CharacterConfig SelectedCharacterConfig => CharacterConfigs[SelectedCharacterConfigId];

    /// <summary>The account is younger than so many days. False while its age is unknown.</summary>
    public static bool IsNewUser(int checkDays) => userPlayerProfile?.Created is { } created && (int)(OnlineServices.Now - created).TotalDays < checkDays;

    /// <summary>The country from which the player came last.</summary>
    public static bool TryGetUserCountryCode([NotNullWhen(true)] out string? code) =>
        !string.IsNullOrEmpty(code = userPlayerProfile?.Locations?.LastOrDefault()?.CountryCode);

    private void RaiseCarPackTimer(ChangeType pack, TimeSpan left) => CarPackTimerChanged?.Invoke(pack, left);
    private void RaiseCarPacksUpdated() => CarPackInShopUpdate?.Invoke();
    private void RaiseCarDataAdded(string carId, CarInstanceTuning tuning) => OnUserCarDataAdded?.Invoke(carId, tuning);
}
