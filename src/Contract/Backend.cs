using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>Why the backend did not do what it was asked.</summary>
public enum BackendErrorCode
{
    None = 0,
    AccountBanned = 1002,
    AccountAlreadyLinked = 1011,
    LinkedAccountAlreadyClaimed = 1012,
    InvalidRequest = 1071,
    NotAuthenticated = 1074,
    InvalidSessionTicket = 1100,
    InternalServerError = 1110,
    ServiceUnavailable = 1123,
    RequestLimitExceeded = 1130,
    ClientRequestRateLimitExceeded = 1199,
    ScriptError = 1210,
    ConcurrentRequestLimitExceeded = 1342,
    /// <summary>The request was understood and declined: too little money, a wrong price, something already owned.</summary>
    Refused = 2000,
    /// <summary>The disk that keeps what players own has no room for a change. Nothing was changed.</summary>
    StorageFull = 2001,
    /// <summary>The player has signed in on another computer, which ended this session. The game asks him where he wants to go on.</summary>
    PlayingElsewhere = 2002,
    /// <summary>The stored data of the players is damaged. The server changes nothing until its owner has restored a backup.</summary>
    StorageDamaged = 2003,
}

public class BackendError
{
    /// <summary>A key in the details: the server does not know the session at all. Its data may be an older copy, so the game has to read all anew.</summary>
    public const string UnknownSession = "unknownSession";

    [JsonPropertyName("code")] public BackendErrorCode Error;
    [JsonPropertyName("message")] public string ErrorMessage = "";
    /// <summary>For a ban: its reason, with the moment of its end. For a session that has ended: <see cref="UnknownSession"/>, or nothing.</summary>
    [JsonPropertyName("details"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public Dictionary<string, List<string>>? ErrorDetails;
    /// <summary>Which of the client's sign-ins the request was sent with, by its number.</summary>
    [JsonIgnore] public int SignIn;

    [JsonIgnore] public bool IsSessionUnknown => Error == BackendErrorCode.InvalidSessionTicket && ErrorDetails?.ContainsKey(UnknownSession) == true;
}

/// <summary>A device is known by a secret that the game made up at its first start; a platform account by a code that works once.</summary>
/// <param name="Create">Whether an unknown device or account becomes a new player. If not, it is refused.</param>
/// <param name="Country">The code of the country where a new player is at home.</param>
public record SignInRequest(string? Secret = null, string? Code = null, bool Create = true, string? Country = null);

/// <summary>Adds another way to sign in. A session alone is not enough: the player must also sign in to his own account again.</summary>
public record LinkRequest(SignInRequest Account, SignInRequest Own);

/// <summary>Makes a code from the platform account's own secret; a sign-in or a link then uses it up.</summary>
public record PlatformCodeRequest(string Secret);

public record PlatformCode(string Code);

/// <summary>Whose garage a secret opens.</summary>
/// <param name="IsPlatform">The secret stands for a platform account, and not for a device.</param>
public record KnownAccount(string PlayerId, string? DisplayName, bool IsPlatform);

/// <param name="Sells">Whether the server hands out what costs real money.</param>
/// <param name="Driving">
/// The mark of the player's older session if that one is in a room. The first request with the new session takes him out of the room.
/// </param>
public record SignInAnswer(string PlayerId, string EntityId, string Session, bool Created, bool Sells = false, string? Driving = null)
{
    /// <summary>A mark that tells sessions apart, but lets nobody in.</summary>
    public static string MarkOf(string session) => Convert.ToHexString(SHA256.HashData(Encoding.ASCII.GetBytes(session)));
}

/// <summary>One call of a server script: handler, method, and the argument as JSON text.</summary>
/// <param name="latest">Asks for the newest revision instead of the live one. A server that has only one runs it for both.</param>
public record ScriptCall(string h, string m, string a, bool latest = false);

/// <summary>One call of a function of the social services, with its argument as JSON text.</summary>
public record FunctionCall(string Name, string Argument);

/// <summary>What every script answers: success, an error or a second value, and the data as JSON text.</summary>
public class ServerResponse
{
    public bool s;
    public string? e;
    public string? d;
    /// <summary>What the script has charged the player, if anything.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public Dictionary<Currency, int>? paid;
}

/// <summary>How a script went: its answer, or the error that ended it, with the lines it logged.</summary>
public class ScriptResult
{
    public ServerResponse? Response;
    public ScriptError? Error;
    public List<ScriptLog> Logs = [];

    /// <summary>The backend failure that ended the script, if it logged one.</summary>
    [JsonIgnore] public PlayFabApiErrorDetails? ErrorDetails => Logs.Find(static line => line.Level == "Error")?.Data?.apiError;
}

public record ScriptError(string Error, string Message);

public record ScriptLog(string Level, string Message, ScriptLogData? Data = null);

public record ScriptLogData(PlayFabApiErrorDetails? apiError);

/// <summary>A backend failure inside a script.</summary>
public class PlayFabApiErrorDetails
{
    public int code;
    public string? status;
    public int retryAfterSeconds;
    public string? error;
    public int errorCode;
    public string? errorMessage;
    public object? errorHash;
    public object? errorDetails;
}

/// <summary>Something in a player's inventory.</summary>
public class ItemInstance
{
    public string ItemId = "";
    public string ItemInstanceId = "";
    public string ItemClass = "";
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public int? RemainingUses;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public Dictionary<string, string>? CustomData;
}

/// <summary>An owned car: its instance, its model, and the pack that it came in; "car" for one from the shop.</summary>
public record Character(string CharacterId, string CharacterName, string CharacterType);

public record StoreItem(string ItemId, Dictionary<Currency, int> VirtualCurrencyPrices);

/// <summary>A thing that is sold for real money, and what is in it.</summary>
public record CatalogItem(string ItemId, decimal Price, CatalogItemBundle? Bundle);

public record CatalogItemBundle(List<string> BundledItems, Dictionary<Currency, int> BundledVirtualCurrencies);

public record PurchaseRequest(string Catalog, string Store, string Item, Currency Currency, int Price);

public record StatisticValue(string StatisticName, int Value, int Version = 0);

public class PlayerStatistics
{
    public List<StatisticValue> Statistics = [];
}

public record LeaderboardRequest(string Statistic, int Count);

public record LeaderboardEntry(string PlayFabId, string? DisplayName, int Position, int StatValue);

public record PlayerLocation(string CountryCode);

public class PlayerProfile
{
    public string PlayerId = "";
    public string? DisplayName;
    public DateTime? Created;
    public List<PlayerLocation>? Locations;
    /// <summary>US cents.</summary>
    public uint TotalValueToDateInUSD;
}

public record Friend(string FriendPlayFabId, string? TitleDisplayName);

public record TestPurchase(string Product, bool AsGift = false);

public record CharacterDataRequest(string CharacterId, string[] Keys);

public record PlayerEvent(string Name, Dictionary<string, string> Body);

/// <summary>The path of each operation of the backend, below the server's address. All take JSON by POST.</summary>
public static class BackendRoutes
{
    public const string SignIn = "/backend/sign-in";
    public const string PlatformCode = "/backend/platform-code";
    /// <summary>Makes a code that brings a platform account to another computer.</summary>
    public const string Carry = "/backend/carry";
    /// <summary>Answers such a code with the account's secret.</summary>
    public const string Carried = "/backend/carried";
    /// <summary>Tells what each of several secrets opens, without signing anybody in.</summary>
    public const string Accounts = "/backend/accounts";
    /// <summary>Lets a server prove that it knows secrets, by <see cref="SecretHash"/>.</summary>
    public const string Proofs = "/backend/proofs";
    public const string Link = "/backend/link";
    public const string Unlink = "/backend/unlink";
    public const string TitleData = "/backend/title-data";
    public const string Script = "/backend/script";
    public const string Function = "/backend/function";
    /// <summary>Takes away all special points of the player, and no other currency.</summary>
    public const string ZeroCurrency = "/backend/zero-currency";
    public const string PlayerData = "/backend/player-data";
    public const string Profile = "/backend/profile";
    public const string Inventory = "/backend/inventory";
    public const string Characters = "/backend/characters";
    public const string CharacterData = "/backend/character-data";
    public const string Store = "/backend/store";
    public const string Catalog = "/backend/catalog";
    public const string Purchase = "/backend/purchase";
    public const string TestPurchase = "/backend/test-purchase";
    public const string Statistics = "/backend/statistics";
    public const string Leaderboard = "/backend/leaderboard";
    public const string Friends = "/backend/friends";
    public const string AddFriend = "/backend/add-friend";
    public const string RemoveFriend = "/backend/remove-friend";
    public const string Event = "/backend/event";

    /// <summary>A header that makes a repeated request act once: the same value means the same request.</summary>
    public const string RequestHeader = "Idempotency-Key";
}
