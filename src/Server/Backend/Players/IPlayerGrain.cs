using Orvo.Contract;

namespace Orvo.Server.Backend.Players;

/// <summary>One player. Requests reach him one after another, so that no two can spend the same money.</summary>
internal interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Runs a method. The same request id acts once, however often it comes.</summary>
    Task<Answer> Run(string operation, string? argument, string? request);
}

/// <summary>How a method ended: with data, or with the reason why not.</summary>
[GenerateSerializer, Immutable]
internal sealed record Answer(
    [property: Id(0)] string? Data,
    [property: Id(1)] string? Note = null,
    [property: Id(2)] BackendErrorCode Error = BackendErrorCode.None)
{
    public static Answer Failed(BackendErrorCode code, string reason) => new(null, reason, code);
}
