using System.Text.RegularExpressions;

namespace Orvo.Contract.Social;

/// <summary>
/// What players may write about their clan. The server checks all of it, and alone knows which names are taken. The game checks names and tags before it
/// asks, and the tags of other players.
/// </summary>
/// <param name="field">The name under which a fault is told.</param>
public sealed partial class StringValidator(string field, int minLength, int maxLength, Regex pattern)
{
    private const string DescriptionField = "description";

    public static readonly StringValidator Tag = new("tag", 2, 4, Word());
    public static readonly StringValidator Name = new("name", 5, 17, Word());
    public static readonly StringValidator Description = new(DescriptionField, 3, 64, Sentence());

    /// <summary>The message of a failure is the key of a text.</summary>
    /// <param name="isClean">Whether a text in small letters has no banned word in it.</param>
    public Result Validate(string? value, Func<string, bool> isClean)
    {
        if (string.IsNullOrWhiteSpace(value)) return Fail("contentIsEmpty");
        if (value.Length < minLength) return Fail("contentIsShort");
        if (value.Length > maxLength) return Fail("contentIsLong");
        return pattern.IsMatch(value) && isClean(value.ToLowerInvariant()) ? Result.Success() : Fail("contentIsNotValid");
    }

    /// <summary>The first character of a text that this field doesn't allow, if any.</summary>
    public static string? FindWrongSign(string? field, string text)
    {
        var allowed = field == DescriptionField ? Sentence() : Word();
        return text.EnumerateRunes().Select(static sign => sign.ToString()).FirstOrDefault(sign => !allowed.IsMatch(sign));
    }

    private Result Fail(string message) => Result.Failure(Error.Validation(message, field));

    [GeneratedRegex(@"^[a-zA-Z0-9_.]+\z")]
    private static partial Regex Word();

    [GeneratedRegex("""^[^!@#$%^&*()<>{}\[\]\\|/?;:'"`~+=\p{Cc}]+\z""")]
    private static partial Regex Sentence();
}
