using Orvo.Contract;
using Orvo.Online.Backend;

namespace Orvo.Game.Account.Api;

/// <summary>How an operation of the server went. <c>var (success, message) = await ...</c> takes it apart.</summary>
public class Reply(BackendError? error, string? note)
{
    public bool Success => Error is null;

    /// <summary>Why it failed, for the player to read. After a success, what the server has told beside the data, if anything.</summary>
    public string Message => Error?.ErrorMessage ?? note ?? "";

    public BackendError? Error { get; } = error;

    /// <summary>The server has understood the request and said no: asking again would not help.</summary>
    public bool Declined => Error is { Error: BackendErrorCode.Refused };

    /// <summary>This reply, once the server has said yes or no. Otherwise it throws, so that the caller asks again.</summary>
    public Reply Decided() => Success || Declined ? this : throw new BackendException(Error!);

    public void Deconstruct(out bool success, out string message) => (success, message) = (Success, Message);

    /// <summary>Whether it went well: <c>if (await ServerApi.Cars.SellCar(id).Told()) ...</c></summary>
    public static implicit operator bool(Reply reply) => reply.Success;
}

public sealed class Reply<T>(BackendError? error, string? note, T data) : Reply(error, note)
{
    /// <summary>What was asked for. A failure has none.</summary>
    public T Data { get; } = data;

    /// <summary>The data. After a failure it throws, so that the caller asks again.</summary>
    public T Needed => Error is null ? Data : throw new BackendException(Error);

    internal Reply<TOther> Select<TOther>(Func<T, TOther> choose) => new(Error, Message, Success ? choose(Data) : default!);

    public void Deconstruct(out bool success, out string message, out T data) => (success, message, data) = (Success, Message, Data);
}

internal static class Replies
{
    /// <inheritdoc cref="Reply{T}.Needed"/>
    public static async Task<T> Needed<T>(this Task<Reply<T>> asked) => (await asked).Needed;
}
