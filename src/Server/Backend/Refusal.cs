using Orvo.Contract;
using Orvo.Contract.Social;

namespace Orvo.Server.Backend;

/// <summary>
/// A request declined for a reason that the player may read. Whatever it had begun is forgotten. The reason repeats nothing that came
/// with the request.
/// </summary>
internal sealed class Refusal(string reason, BackendErrorCode code = BackendErrorCode.Refused) : Exception(reason)
{
    public Refusal(ErrorCode social, string reason, string? field = null) : this(reason) => (Social, Field) = (social, field);

    /// <summary>The request may go well as soon as there is room on the disk again.</summary>
    public static Refusal NoRoom => new("The server's disk is full, so nothing was changed.", BackendErrorCode.StorageFull);

    /// <summary>Only the owner of the server can do something about it, and its log has told him.</summary>
    public static Refusal Damaged =>
        new("The server's data is damaged, so nothing was changed. Its log says how to go back to a copy.", BackendErrorCode.StorageDamaged);

    /// <summary>The database runs elsewhere, or another program has locked it. It may be back soon.</summary>
    public static Refusal Away => new("The server's database does not answer.", BackendErrorCode.ServiceUnavailable);

    public BackendErrorCode Code { get; } = code;

    /// <summary>The error code for functions of the social services, whose callers go by it.</summary>
    public ErrorCode Social { get; } = code == BackendErrorCode.InvalidRequest ? ErrorCode.INVALID_INPUT : ErrorCode.CONDITION_FAILED;

    /// <summary>The part of the input that is at fault.</summary>
    public string? Field { get; }

    /// <summary>What the game needs to know beside the code, such as the end of a ban: see <see cref="BackendError.ErrorDetails"/>.</summary>
    public Dictionary<string, List<string>>? Details { get; init; }
}
