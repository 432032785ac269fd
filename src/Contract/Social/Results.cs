using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>Why a function of the social services refused. The numbers and names are agreed on, odd spellings too.</summary>
public enum ErrorCode
{
    UNKNOWN = 0,
    INVALID_INPUT = 1,
    COSMOS_TABLE_ERROR = 2,
    INVALID_DISPLAY_NAME = 3,
    INVALID_TAG = 4,
    CLAN_NOT_FOUND = 5,
    SEASON_TABLE_NOT_FOUND = 6,
    INVALID_CURRENCY_CODE = 7,
    /// <summary>There is too little money.</summary>
    ENOUGH_CURRENCY = 8,
    PROFILE_IS_NOT_MEMBER_OF_CLAN = 9,
    MAX_CLAN_LEVEL = 10,
    LEVEL_NOT_FOUND = 11,
    CLAN_SEASON_NOT_FOUND = 12,
    VERSUS_ALREADY_STARTED = 13,
    VERSUS_NOT_FOUND = 14,
    ALREADY_EXISTS_CLAN = 18,
    ALREADY_EXISTS_INVITE = 19,
    NOT_ENOUGHT_PERMISSION = 20,
    GROUP_NOT_FOUND = 21,
    GROUP_ID_NOT_FOUND = 22,
    MEMBER_NOT_FOUND = 23,
    NOT_FOUND = 24,
    CONFLICT = 25,
    PROFILE_NOT_FOUND = 26,
    INVALID_CONTINUATION_TOKEN = 27,
    SEARCH_ALREADY_ACTIVE = 28,
    NEED_MORE_LEVEL = 29,
    LESS_ZERO_BALANCE = 30,
    MAX_MEMBERS = 31,
    CONDITION_FAILED = 32,
    CREATE_ROLE_ERROR = 33,
    SEASON_REWARD_ALREADY_CLAIMED = 34,
    LIMIT = 35,
    NOT_FOUND_TOKEN = 36,
    RECENTLY_KICK = 37,
    VALIDATION = 404,
    SYSTEM_ERROR = 500,
    CHAT_NOT_FOUND = 1001,
    MESSAGES_NOT_FOUND = 1002,
}

public class Error
{
    /// <summary>Set when the backend itself failed, not the function.</summary>
    public BackendErrorCode PlayFabCode;
    public ErrorCode ErrorCode;
    public string? Message;
    /// <summary>The part of the input that is at fault.</summary>
    public string? InvalidField;

    /// <summary>Nobody knows whether the server has done what it was asked.</summary>
    [JsonIgnore] public bool IsUndecided => ErrorCode is ErrorCode.UNKNOWN or ErrorCode.SYSTEM_ERROR;

    public static Error FromTemplate(ErrorCode code, string? message = null) => new() { ErrorCode = code, Message = message };

    public static Error FromTemplate(BackendError error) => new() { PlayFabCode = error.Error, Message = error.ErrorMessage };

    public static Error FromTemplate(ScriptError error) => new() { PlayFabCode = BackendErrorCode.ScriptError, Message = error.Message };

    public static Error Validation(string message, string invalidField) =>
        new() { ErrorCode = ErrorCode.VALIDATION, Message = message, InvalidField = invalidField };
}

/// <summary>How a function ended. It failed exactly when there is an error, whatever else there is.</summary>
public class Result
{
    public Error? Error;
    public string? Payload;

    [JsonIgnore, MemberNotNullWhen(false, nameof(Error))] public bool IsSuccess => Error == null;
    [JsonIgnore, MemberNotNullWhen(true, nameof(Error))] public bool IsFailure => Error != null;

    public static Result Success(string? payload = null) => new() { Payload = payload };

    public static Result Failure(Error error) => new() { Error = error };
}

public class Result<T> : Result
{
    public T? Value;

    public static implicit operator Result<T>(T value) => Success(value);

    public static Result<T> Success(T? value) => new() { Value = value };

    public static new Result<T> Failure(Error error) => new() { Error = error };
}

/// <summary>A page of what was found, with the token that asks for the next one.</summary>
public class SearchingResult<T> : Result
{
    public IReadOnlyList<T>? Values;
    public string? ContinuationToken;

    public static SearchingResult<T> Success(IReadOnlyList<T> values, string? continuationToken) =>
        new() { Values = values, ContinuationToken = continuationToken };

    public static new SearchingResult<T> Failure(Error error) => new() { Error = error };
}
