namespace Orvo.Server;

internal static class SessionTokens
{
    private const string Scheme = "Bearer ";

    /// <summary>The session token of a request: in its header, or in the address, where some hub connections carry it.</summary>
    public static string? SessionToken(this HttpContext context)
    {
        var header = context.Request.Headers.Authorization.ToString();
        return header.StartsWith(Scheme, StringComparison.Ordinal) ? header[Scheme.Length..] : context.Request.Query["access_token"];
    }
}
