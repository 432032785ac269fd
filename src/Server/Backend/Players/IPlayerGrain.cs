using Orvo.Contract;
using Orvo.Contract.Social;

namespace Orvo.Server.Backend.Players;

/// <summary>One player. Requests reach him one after another, so that no two can spend the same money.</summary>
internal interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Runs a method of the <see cref="Scripts.MethodTable"/>.</summary>
    /// <param name="operation">The method's path.</param>
    /// <param name="argument">As JSON.</param>
    /// <param name="request">The request's id. The same one acts once, however often it comes.</param>
    Task<Answer> Run(string operation, string? argument, string? request);

    /// <summary>Sends the player's gifts and other news that have not reached their receivers yet.</summary>
    Task SendNews();
}

/// <summary>How a method ended. If it went well, <paramref name="Error"/> is None.</summary>
/// <param name="Data">What the method has to tell, if anything.</param>
/// <param name="Note">After a refusal its reason; otherwise a second value beside the data.</param>
/// <param name="Social">The refusal's code for functions of the social services.</param>
/// <param name="Field">The part of the argument that is at fault.</param>
/// <param name="Paid">What the player was charged.</param>
[GenerateSerializer, Immutable]
internal sealed record Answer(
    [property: Id(0)] string? Data,
    [property: Id(1)] string? Note = null,
    [property: Id(2)] BackendErrorCode Error = BackendErrorCode.None,
    [property: Id(3)] ErrorCode Social = ErrorCode.UNKNOWN,
    [property: Id(4)] string? Field = null,
    [property: Id(5)] Dictionary<Currency, int>? Paid = null)
{
    /// <summary>The server has trouble of its own, which says nothing about what was asked. It may go well the next time.</summary>
    public bool IsUndecided => Error is BackendErrorCode.InternalServerError or BackendErrorCode.ServiceUnavailable
        or BackendErrorCode.StorageFull or BackendErrorCode.StorageDamaged;

    public static Answer Failed(Refusal refusal) => new(null, refusal.Message, refusal.Code, refusal.Social, refusal.Field);

    /// <summary>The server's own fault.</summary>
    public static readonly Answer Broken = new(null, "The server could not do this.", BackendErrorCode.InternalServerError, ErrorCode.SYSTEM_ERROR);
}
