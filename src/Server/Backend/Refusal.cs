using Orvo.Contract;

namespace Orvo.Server.Backend;

/// <summary>A request declined for a reason that the player may read. Whatever it had begun is forgotten.</summary>
internal sealed class Refusal(string reason, BackendErrorCode code = BackendErrorCode.Refused) : Exception(reason)
{
    public BackendErrorCode Code { get; } = code;

    public Dictionary<string, List<string>>? Details { get; init; }
}
