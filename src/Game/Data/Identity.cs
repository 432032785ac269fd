using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Who plays, and how much of his data is loaded.</summary>
public sealed class Identity : PlayerState<Identity>
{
    /// <summary>Who has signed in here last.</summary>
    public const string LastKey = "PlayFabId";

    private const string FirstKey = "firstPlayer";

    static Identity() => Loop.Restarted += static () =>
    {
        PlayerChanged = null;
        Loaded.Clear();
    };

    /// <summary>Another player plays from now on, and all state is new. Nothing in the game listens to it.</summary>
    public static event Action? PlayerChanged;
    /// <summary>Raised once for each player, when everything about him has arrived.</summary>
    public static Signal Loaded { get; } = new();

    /// <summary>The backend's id of the player; none before the first sign-in.</summary>
    public string? Id { get; private set; }
    /// <summary>Nothing in the game reads it: <see cref="Id"/> is the one that counts.</summary>
    public string? EntityId { get; set; }
    /// <summary>The player's name as others see it.</summary>
    public string? DisplayName { get; set; }
    /// <summary>An account begins without a name, or with its number.</summary>
    public bool HasName => !string.IsNullOrEmpty(DisplayName) && DisplayName != Id;
    /// <summary>The answer to the last sign-in.</summary>
    public SignInAnswer? SignInAnswer { get; set; }
    public PlayerProfile? Profile { get; set; }
    /// <summary>The age of the account; that of a settled player until it is known.</summary>
    public int DaysSinceCreation { get; set; } = 30;
    /// <summary>0 for a newcomer, 2 for a player who has played before. How far a newcomer is in the garage's training is stored elsewhere.</summary>
    public byte TutorialStep { get; set; }
    /// <summary>The choice that his account knows, see <see cref="MoneyOffers.Wanted"/>.</summary>
    public bool? WantsMoneyOffers { get; set; }

    /// <summary>The steps of loading that are done.</summary>
    public HashSet<string> LoadedSteps { get; } = [];
    public bool IsLoaded { get; private set; }

    /// <summary>The same player may sign in again and keeps everything; another one starts with nothing.</summary>
    public static void SignIn(string? id)
    {
        var renewed = Now.Id is { } before && before != id ? RenewAll() : [];
        Now.Id = id;
        if (id is not null && !Store.Main.Has(FirstKey)) Store.Main.Set(FirstKey, id);
        AnnounceAll(renewed);
    }

    /// <summary>
    /// The key under which this computer keeps something that is the player's own. Its first player has the plain keys. Everybody else has keys of his own, and
    /// so begins without what the first player has earned.
    /// </summary>
    public static string Own(string key) => Own(key, Now.Id);

    /// <summary>The same for what is shown before anybody has signed in. It then belongs to the player who was here last.</summary>
    public static string OwnAtStart(string key) => Own(key, Now.Id ?? (Store.Main.Has(LastKey) ? Store.Main.GetText(LastKey) : null));

    private static string Own(string key, string? player) => player is null || Store.Main.GetText(FirstKey, player) == player ? key : $"{player}_{key}";

    public void FinishLoading()
    {
        if (IsLoaded) return;
        IsLoaded = true;
        Loaded.Raise();
    }

    protected override void Announce() => PlayerChanged?.Invoke();
}
